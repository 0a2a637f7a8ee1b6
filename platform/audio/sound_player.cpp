/*
 * Turns a request for a cue, a file or a wave into a Voice and steers it until it ends. The ways
 * to play meet in start(), which builds the voice from a stream and from mix(); after that step()
 * feeds it once a frame, applies the mix again and moves the status on. What is set while there is
 * no voice is stored and reaches the next one through mix(). A stopped voice goes to the shared
 * list fading, which the next step empties.
 */
#include "platform/audio/sound_player.h"

#include "platform/audio/output.h"
#include "platform/audio/sound_category.h"
#include "platform/audio/voice.h"
#include "platform/core/log.h"
#include "platform/core/loop.h"

namespace platform {
namespace {

std::vector<SoundPlayer*>& players() {
  static std::vector<SoundPlayer*>& players = *new std::vector<SoundPlayer*>;  // statics may hold players
  return players;
}

// Stopped sounds fade out within a frame: a sudden end clicks.
std::vector<std::unique_ptr<Voice>> fading;

const LoopStep kStep(Phase::Outside, -20, SoundPlayer::step);
[[maybe_unused]] const bool kReset = (Loop::atReset([] { fading.clear(); }), true);

std::string nameOf(int cue) { return std::to_string(cue); }
std::string nameOf(std::string_view cue) { return std::string(cue); }

}  // namespace

SoundPlayer::SoundPlayer() { players().push_back(this); }

// The voice dies with its player, without the detour through fading.
SoundPlayer::~SoundPlayer() { std::erase(players(), this); }

void SoundPlayer::step() {
  Output::step();
  // Comes after Output::step(), so that a voice stopped since the last frame stays for one more
  // step of the output at volume 0.
  fading.clear();
  for (SoundPlayer* player : players()) {
    if (!player->voice_) continue;
    player->voice_->feed();
    player->apply();
    player->status_ = SoundStatus::Playing;
    if (!player->voice_->ended()) continue;
    player->voice_.reset();
    player->status_ = SoundStatus::PlayEnd;
  }
}

bool SoundPlayer::play(std::string_view sheet, int cue) { return playCue(sheet, cue); }
bool SoundPlayer::play(std::string_view sheet, std::string_view cue) { return playCue(sheet, cue); }

template <class Key>
bool SoundPlayer::playCue(std::string_view sheet, Key key) {
  stop();
  if (sheet.empty()) return false;
  sheet_ = CueSheets::find(sheet);
  cue_ = sheet_ ? sheet_->find(key) : nullptr;
  if (!cue_) {
    Log::warning("No cue " + nameOf(key) + " in the cue sheet " + std::string(sheet) +
                 (sheet_ ? "" : ", which isn't loaded"));
    return false;
  }
  Wave* wave = cue_->wave.get();
  // The last choice that matches wins; without a match the cue's own wave stays.
  for (auto& choice : cue_->choices) {
    auto selected = selectors_.find(choice.selector);
    if (selected != selectors_.end() && selected->second == choice.label) wave = choice.wave.get();
  }
  // Has to be set before start(), where mix() asks for the gain of this category.
  category_ = cue_->category;
  return start(*wave, cue_->loop);
}

bool SoundPlayer::playFile(const std::string& file, std::string_view category) {
  stop();
  auto bytes = Bytes::ofFile(file);
  if (!bytes) {
    Log::warning("No sound file " + file);
    return false;
  }
  // The Wave lives only as long as this call. The stream holds on to the samples or bytes that it
  // needs.
  return playWave(*std::make_unique<Wave>(std::filesystem::path(file).filename().string(), *bytes), category);
}

bool SoundPlayer::playWave(Wave& wave, std::string_view category) {
  stop();
  category_ = category;
  return start(wave, {});
}

bool SoundPlayer::start(Wave& wave, std::optional<LoopPoints> loop) {
  // Loop points of the cue win over the player's own flag.
  if (!loop && loop_) loop = LoopPoints{};
  auto stream = wave.stream(loop);
  if (!stream) return false;
  voice_ = std::make_unique<Voice>(std::move(stream), mix().volume, mix().pitch, paused_ || asleep_);
  status_ = SoundStatus::Prep;
  return true;
}

void SoundPlayer::stop() {
  if (voice_) {
    voice_->setVolume(0);
    fading.push_back(std::move(voice_));
  }
  voice_.reset();
  cue_ = nullptr;
  sheet_.reset();
  status_ = SoundStatus::Stop;
}

double SoundPlayer::position() const { return voice_ ? voice_->position() : 0; }

void SoundPlayer::setPosition(double seconds) {
  if (voice_) voice_->setPosition(seconds);
}

void SoundPlayer::setPaused(bool paused) {
  paused_ = paused;
  if (voice_) voice_->setPaused(paused_ || asleep_);
}

// Kept apart from paused_, so that waking up doesn't start a sound that was paused on purpose.
void SoundPlayer::setAsleep(bool asleep) {
  asleep_ = asleep;
  setPaused(paused_);
}

void SoundPlayer::setVolume(float volume) {
  volume_ = volume;
  if (voice_) apply();
}

void SoundPlayer::setControl(const std::string& name, float value) {
  controls_[name] = value;
  if (voice_) apply();
}

// Volumes and the controls that have been set multiply. With all volumes at 1, a volume control
// from 0 to 1 set to 0.25 gives 0.25; a pitch control from 1 to 4 set to 0.5 gives 2.5.
SoundPlayer::Mix SoundPlayer::mix() const {
  Mix mix{volume_ * SoundCategory::gain(category_), 1};
  if (cue_) {
    mix.volume *= cue_->volume;
    for (auto& control : cue_->controls) {
      auto set = controls_.find(control.name);
      if (set == controls_.end()) continue;
      float value = std::lerp(control.from, control.to, std::clamp(set->second, 0.f, 1.f));
      (control.moves == Cue::Control::Moves::pitch ? mix.pitch : mix.volume) *= value;
    }
  }
  return {std::clamp(mix.volume, 0.f, 1.f), std::clamp(mix.pitch, 0.25f, 4.f)};
}

void SoundPlayer::apply() {
  auto [volume, pitch] = mix();
  voice_->setVolume(volume);
  voice_->setPitch(pitch);
}

int SoundPlayer::recent(int channel, std::span<float> to) const {
  std::ranges::fill(to, 0.f);
  if (!voice_ || status_ != SoundStatus::Playing) return 0;
  voice_->recent(channel, to);
  float volume = volume_ * (cue_ ? cue_->volume : 1);
  for (float& value : to) value *= volume;
  return voice_->rate();
}

}  // namespace platform
