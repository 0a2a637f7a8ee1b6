/*
 * Plays one voice sheet at a time: play asks for the download, begin takes a channel for it, and
 * update polls that channel and calls stop at the end. channel_, sheet_ and playing_ are set
 * together in begin and given back together in stop.
 */
#include "game/common/voice_line.h"

#include "framework/sound/voice_player.h"
#include "game/common/loader.h"

namespace Vexa::Util::Sound {

using Voice = QRVFW::CRI::Sound::Voice::Player;

void VoiceLine::press(const std::string& sheet, Playing playing) {
  if (isPlaying()) return stop();
  if (!isLoading()) play(sheet, std::move(playing));
}

void VoiceLine::play(const std::string& sheet, Playing playing) {
  stop();
  if (sheet.empty()) return;
  awaited_ = sheet;
  Loader::Manager::DownloadSound(sheet,
                                 {this,
                                  [this, sheet, playing = std::move(playing)] {
                                    // After play("a") and then play("b"), awaited_ is "b", so a
                                    // late end of "a" is passed over.
                                    if (awaited_ == sheet) begin(sheet, playing);
                                  }},
                                 {this, [this, sheet] {
                                    if (awaited_ == sheet) awaited_.clear();
                                  }});
}

void VoiceLine::begin(const std::string& sheet, Playing playing) {
  awaited_.clear();
  Voice::AddCueSheet(sheet);
  channel_ = Voice::Play(sheet, 0);
  if (channel_ < 0) return Voice::RemoveCueSheet(sheet);  // both slots are taken, or it is empty
  sheet_ = sheet;
  playing_ = std::move(playing);
  playing_(true);
}

void VoiceLine::stop() {
  awaited_.clear();
  if (!isPlaying()) return;
  Voice::Stop(std::exchange(channel_, -1));
  Voice::RemoveCueSheet(std::exchange(sheet_, {}));
  // The members are emptied before the listener is called, so it finds the component idle and can
  // start another line.
  std::exchange(playing_, {})(false);
}

void VoiceLine::update() {
  if (isPlaying() && !Voice::IsPlaying(channel_)) stop();
}

}  // namespace Vexa::Util::Sound
