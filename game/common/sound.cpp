/*
 * Plays effects and music through the framework's players and lowers the music while somebody
 * speaks. The Play overloads all end in playEffect, which merges equal sounds of one frame;
 * PlayBGM compares with nowPlayBGM to leave a running piece alone. initSoundPlayer comes first: it
 * sets up the players and adds the component that adjusts the music's gain in each frame.
 */
#include "game/common/sound.h"

#include "framework/assets/manager.h"
#include "framework/sound/bgm_player.h"
#include "framework/sound/se_player.h"
#include "framework/sound/voice_player.h"
#include "game/common/cue_names.h"
#include "game/common/cues.h"
#include "platform/audio/sound_category.h"
#include "platform/core/clock.h"
#include "platform/core/enum_names.h"

namespace Vexa::Util::Sound {

namespace Middleware = QRVFW::CRI::Sound;
using MusicPlayer = Middleware::BGM::Player;
using EffectPlayer = Middleware::SE::Player;
using VoicePlayer = Middleware::Voice::Player;

namespace {

// Seconds, for the change between two pieces as well as for a stop with a fade.
constexpr float kFade = 1;
constexpr const char *kTitleMusic = "bgm_00_0001", *kHomeMusic = "bgm_03_0002";

// What began in this frame. The same sound twice at once would only be twice as loud.
struct Begun {
  std::string sheet;
  int cue, channel;
};

// Returns the channel of an equal sound begun in this frame if it still plays, so two callers can
// share a channel, and a Stop by one then ends it for both.
template <class Cue>
int playEffect(const char* label, const std::string& sheet, Cue cue) {
  platform::Log::info(
      std::string("Play SE[").append(label).append(":").append(Vexa::Sound::cueName(cue)).append("]"));
  static std::vector<Begun> begun;
  static std::int64_t frame = 0;
  // The exchange stores the current frame and gives the last one; the first effect of a new frame
  // thus empties the list.
  if (std::exchange(frame, platform::Clock::frame()) != platform::Clock::frame()) begun.clear();
  const int number = static_cast<int>(cue);
  // Cues are compared as plain numbers, so the sheet has to match too. One that has been stopped
  // within the frame is begun again.
  for (auto& same : begun)
    if (same.cue == number && same.sheet == sheet && Player::IsPlay(same.channel)) return same.channel;
  int channel = EffectPlayer::Play(sheet, number);
  if (auto source = EffectPlayer::GetSource(channel)) source->setVolume(1);
  begun.push_back({sheet, number, channel});
  return channel;
}

// Voices at no gain count as silence, so the music isn't lowered for speech that can't be heard.
bool somebodySpeaks() {
  if (platform::SoundCategory::gain("VOICE") <= 0) return false;
  for (int slot = 0; slot < VoicePlayer::PLAYER_MAX; ++slot)
    if (VoicePlayer::IsPlaying(slot)) return true;
  return false;
}

// Lowers the whole category, so that it doesn't matter which piece is fading in or out meanwhile.
class MusicBelowVoices final : public platform::Component {
 public:
  void update() override {
    constexpr float kLow = 0.5f, kDown = 0.2f, kUp = 0.7f;  // seconds
    // The step covers the range of 0.5 between low and full. A frame of 0.05 s gives 0.025, so the
    // gain falls by 0.125 and is down after 4 frames, or rises by about 0.036 and is up after 14.
    float step = platform::Clock::unscaledDelta() * (1 - kLow);
    left_ += Player::lowersMusic && somebodySpeaks() ? -step / kDown : step / kUp;
    // The clamped value is kept; otherwise it would run on past the ends and the next turn would
    // come late.
    platform::SoundCategory::press("BGM", left_ = std::clamp(left_, kLow, 1.f));
  }
  // The category outlives this component and would stay lowered.
  void destroy() override { platform::SoundCategory::press("BGM", 1); }

 private:
  float left_ = 1;
};

}  // namespace

MusicHooks& musicHooks() {
  static MusicHooks hooks;
  return hooks;
}

int BGM_List::getNum() { return static_cast<int>(BGM_ID::_total); }
std::string BGM_List::getName(BGM_ID id) {
  return id >= BGM_ID::_total ? std::string() : std::string(platform::enumName(id));
}

void Player::initSoundPlayer(const platform::Ref<platform::Node>& parent) {
  EffectPlayer::Initialize(parent);
  MusicPlayer::Initialize(parent);
  VoicePlayer::Initialize(parent, VoicePlayer::PLAYER_MAX, true);
  // A repeated call with the same parent must not add a second one.
  if (!parent->component<MusicBelowVoices>()) parent->add<MusicBelowVoices>();
}
void Player::disporseSoundPlayer() { VoicePlayer::Dispose(); }

const char* Player::getCueName(Sheet sheet) {
  // Indexed by Sheet, so the order must be that of the enumeration.
  constexpr const char* SHEET_NAMES[] = {"SE", "se_minigame", "se_drama"};
  return SHEET_NAMES[sheet];
}

// Inside the class a bare SE is the sheet; the cue's type needs its namespace.
int Player::Play(Vexa::Sound::SE cue) { return playEffect("SE", getCueName(SE), cue); }
int Player::Play(Vexa::Sound::SE_MINIGAME cue) {
  return playEffect("MINIGAME", getCueName(SE_MINIGAME), cue);
}
int Player::Play(Vexa::Sound::SE_DRAMA cue) { return playEffect("DRAMA", getCueName(SE_DRAMA), cue); }
int Player::PlayOk() { return Play(Vexa::Sound::SE::SE_00_0002); }
int Player::PlayCancel() { return Play(Vexa::Sound::SE::SE_00_0010); }
void Player::Stop(int channel) { EffectPlayer::Stop(channel); }
bool Player::IsPlay(int channel) {
  auto status = EffectPlayer::GetStatus(channel);
  // A sound still in preparation counts, or the second of two equal effects in a frame would not
  // find the first.
  return status == platform::SoundStatus::Prep || status == platform::SoundStatus::Playing;
}

void Player::PlayBGM(const std::string& name, bool reset) {
  // The name alone isn't enough, since it stays set when a piece ends by itself; asking for that
  // piece again then starts it.
  if (MusicPlayer::Playing() && nowPlaying(name)) return;
  nowPlayBGM = name;
  // The title music starts directly, even over another piece, and takes no notice of reset.
  if (name == kTitleMusic)
    MusicPlayer::Play(name, false, 0, true);
  else if (MusicPlayer::Playing())
    MusicPlayer::CrossFade(name, kFade, reset);
  else
    MusicPlayer::Play(name, reset);
}

void Player::PlayHomeBGM() {
  if (std::string file = musicHooks().homeMusic(); !file.empty()) {
    using Assets = QRVFW::Ab::Manager;
    // A piece needs both its files; if either is missing, the standard home music plays instead.
    if (Assets::Exists(file + ".acb") && Assets::Exists(file + ".awb")) return PlayBGM(file);
    platform::Log::warning("can't find bgm data:" + file);
  }
  PlayBGM(kHomeMusic);
}

void Player::BgmStop(bool fade) {
  MusicPlayer::Stop(fade, kFade);
  // With the name gone, the same piece can be asked for again while it still fades out.
  nowPlayBGM.clear();
}

}  // namespace Vexa::Util::Sound
