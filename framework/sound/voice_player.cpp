/*
 * Plays voices on two separate static sets of slots: Player takes cues from loaded sheets, while
 * HcaPlayer hands a file straight to a slot's source. Both put their sound in the category VOICE,
 * so one volume governs them together. Levels are read from a slot's analyzer, and a slot without
 * one reads as 0.
 */
#include "framework/sound/voice_player.h"

#include "framework/sound/sheets.h"
#include "platform/audio/sound_category.h"
#include "platform/files/folders.h"

namespace QRVFW::CRI::Sound::Voice {

using platform::SoundStatus;

void Player::AddCueSheet(const std::string& name, bool builtIn) {
  if (Sheets::loaded(name)) return;
  builtIn ? Sheets::loadBuiltIn(name) : Sheets::load(name);
  cueSheetList.add(name);
}

void Player::RemoveCueSheet(const std::string& name) {
  if (!Sheets::loaded(name)) return;
  slots.stopSheet(name);
  cueSheetList.remove(name);
}

int Player::Play(const std::string& sheet, int id, int idx, bool) {
  if (id < 0 || !Sheets::loaded(sheet)) return -1;
  // Only -1 looks for a free slot. Another number goes on as it is, and when there is no such slot
  // the answer is -1.
  return slots.play(idx == -1 ? slots.idle() : idx, sheet, id);
}

int Player::Play(const std::string& sheet, const std::string& cue, int idx, bool) {
  if (cue.empty() || !Sheets::loaded(sheet)) return -1;
  return slots.play(idx == -1 ? slots.idle() : idx, sheet, cue);
}

bool Player::IsPlaying(int idx) {
  // Prep counts too, so a voice that has been asked for but doesn't sound yet is already playing
  // to the caller.
  return slots.status(idx) == SoundStatus::Playing || slots.status(idx) == SoundStatus::Prep;
}

void Player::SetVolume(float volume) { platform::SoundCategory::setVolume("VOICE", volume); }
float Player::GetVolume() { return platform::SoundCategory::volume("VOICE"); }

float Player::GetRms(int idx, int channel) {
  auto analyzer = GetAnalyzer(idx);
  return analyzer ? analyzer->GetRms(channel) : 0;
}

void HcaPlayer::Initialize(const platform::Ref<platform::Node>& parent, int, int, int, int playerMax,
                           bool isAnalyzer) {
  slots.make("voice_hca_player", parent, playerMax, isAnalyzer);
}

void HcaPlayer::Dispose() {
  slots.stop();
  slots.forget();
}

int HcaPlayer::Play(const std::string& hca, const std::string& binder, int idx, bool builtIn) {
  if (!Ready() || hca.empty()) return -1;
  std::string name = hca + ".hca";
  // The game's own sounds win over a binder, and a binder over the downloads. With false, the
  // lookup doesn't first check the state of a downloaded file.
  auto file = builtIn           ? platform::Folders::sound() / name
              : !binder.empty() ? std::filesystem::path(binder) / name
                                : Sheets::downloaded(name, false);
  // The slot that was found is kept in idx, since that is what the caller gets back. There is no
  // source when no slot is free or the number doesn't exist.
  auto source = GetPlayer(idx = idx == -1 ? slots.idle() : idx);
  if (!source || file.empty()) return -1;
  source->player().playFile(file, "VOICE");
  return idx;
}

float HcaPlayer::GetRms(int idx, int channel) {
  auto analyzer = GetAnalyzer(idx);
  return analyzer ? analyzer->GetRms(channel) : 0;
}

}  // namespace QRVFW::CRI::Sound::Voice
