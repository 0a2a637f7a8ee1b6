/*
 * Keeps the player's settings in the preferences and brings changes into effect. Assigning to a
 * setting marks its group; the component's update then applies each marked group once a frame
 * until that succeeds. Loading and restoring defaults assign in the same way, so they take effect
 * by the same path.
 */
#include "game/common/settings.h"

#include "framework/sound/bgm_player.h"
#include "framework/sound/se_player.h"
#include "framework/sound/voice_player.h"
#include "game/data/hooks.h"
#include "platform/audio/sound_category.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Util::UserSetting::Manager)

namespace Vexa::Util::UserSetting {

using platform::Preferences;

Hooks& hooks() {
  static Hooks hooks;
  return hooks;
}

namespace {

// The one list of settings that loading, saving and defaults go through: a setting left out here
// is never stored or reset. The visitor must accept float, bool and enumeration settings.
template <class Visit>
void eachSetting(Visit visit) {
  using M = Manager;
  auto all = [&](auto&... settings) { (visit(settings), ...); };
  all(M::VolumeSE, M::VolumeVoice, M::VolumeBGM, M::MuteSE, M::MuteVoice, M::MuteBGM, M::AutoVoiceClear,
      M::LocalNotifAP, M::LocalNotifSP, M::EnvPerformance, M::EnvBackground, M::OtherTextSpeed);
}

// Gives "UserSetting_SoundVolumeBGM" for "SoundVolumeBGM"; changing either part loses what players
// have stored.
template <class T>
std::string keyOf(const Setting<T>& setting) {
  return std::string("UserSetting_") + setting.key;
}

// A missing key gives the standard value. Only a stored 1 is true for a bool. A number outside an
// enumeration is kept as it is, and the text speeds then treat it as normal.
template <class T>
void load(Setting<T>& setting) {
  if constexpr (std::is_same_v<T, float>)
    setting = Preferences::read(keyOf(setting), setting.standard);
  else if constexpr (std::is_same_v<T, bool>)
    setting = Preferences::read(keyOf(setting), setting.standard ? 1 : 0) == 1;
  else
    setting = static_cast<T>(Preferences::read(keyOf(setting), static_cast<int>(setting.standard)));
}

template <class T>
void save(const Setting<T>& setting) {
  using Stored = std::conditional_t<std::is_same_v<T, float>, float, int>;
  // The inner cast takes the value out of the setting, the outer one turns a bool or an
  // enumeration into the int that load expects.
  Preferences::write(keyOf(setting), static_cast<Stored>(static_cast<T>(setting)));
}

}  // namespace

void Manager::Load() {
  eachSetting([](auto& setting) { load(setting); });
}

void Manager::Save() {
  eachSetting([](auto& setting) { save(setting); });
  Preferences::flush();
}

// Changes only the values in memory; they are stored at the next Save.
void Manager::setDefault(Group group) {
  eachSetting([group](auto& setting) {
    if (setting.group == group) setting = setting.standard;
  });
}

float Manager::GetTextAnimSpeed() {
  switch (OtherTextSpeed) {
    case TextSpeedType::SLOW: return 0.15f;
    case TextSpeedType::FAST: return 0.02f;
    case TextSpeedType::IMMEDIATE: return 0;
    default: return 0.05f;
  }
}

// The factors are the ratios of the fixed speeds above: 0.15 / 0.05 is 3 and 0.02 / 0.05 is 0.4. A
// speed of 0.1 becomes 0.3 when slow and about 0.04 when fast.
float Manager::GetTextAnimSpeed(float speed) {
  switch (OtherTextSpeed) {
    case TextSpeedType::SLOW: return speed * 3;
    case TextSpeedType::FAST: return speed * 0.39999998f;
    case TextSpeedType::IMMEDIATE: return 0;
    default: return speed;
  }
}

void Manager::update() {
  // A group that can't take effect yet stays marked and is tried again in the next frame.
  for (std::size_t i = 0; i < changed.size(); ++i)
    if (changed[i]) changed[i] = !apply(static_cast<Group>(i));
}

bool Manager::apply(Group group) {
  namespace Sound = QRVFW::CRI::Sound;
  using platform::SoundCategory;
  switch (group) {
    case Group::Volume:
      // All three players must be ready, so that the group is applied as a whole or not at all.
      if (!Sound::SE::Player::Ready() || !Sound::Voice::Player::Ready() || !Sound::BGM::Player::Ready())
        return false;
      Sound::SE::Player::SetVolume(VolumeSE);
      Sound::Voice::Player::SetVolume(VolumeVoice);
      Sound::BGM::Player::SetVolume(VolumeBGM);
      SoundCategory::setMuted("SE", MuteSE);
      SoundCategory::setMuted("VOICE", MuteVoice);
      SoundCategory::setMuted("BGM", MuteBGM);
      return true;
    case Group::LocalNotif:
      // Notices are planned if either kind is on, and cleared only when both are off.
      LocalNotifAP || LocalNotifSP ? dataHooks().planNotifications() : hooks().clearNotices();
      return true;
    case Group::Environment:
      platform::Clock::setTargetFrameRate(EnvPerformance ? 30 : 20);
      hooks().setCameraPerformance(EnvPerformance);
      return true;
    default: return true;  // read on demand
  }
}

}  // namespace Vexa::Util::UserSetting
