#pragma once

#include <functional>

#include "platform/core/component.h"

namespace Vexa::Util::UserSetting {

// Settings that take effect together.
enum class Group : std::int32_t { Volume, SoundEnv, LocalNotif, Environment, Other, _total };

// Reads and writes like the value itself; a new one takes effect in the next frame.
template <class T>
class Setting {
 public:
  Setting(Group group, const char* key, T standard)
      : group(group), key(key), standard(standard), value_(standard) {}
  Setting(const Setting&) = delete;
  operator T() const { return value_; }
  T operator=(T value);

  const Group group;
  const char* const key;
  const T standard;

 private:
  T value_;
};

// What settings reach beyond this module.
struct Hooks {
  // Takes back the notices of full stamina.
  std::function<void()> clearNotices = [] {};
  std::function<void(bool high)> setCameraPerformance = [](bool) {};
};
Hooks& hooks();

// What the player has chosen on the options window:
//
//   Manager::VolumeBGM = 0.5f;  // heard in the next frame
//   Manager::Save();            // and still there at the next start
class Manager final : public platform::Component {
 public:
  enum class TextSpeedType : std::int32_t { SLOW = 1, NORMAL, FAST, IMMEDIATE };

  static inline Setting<float> VolumeSE{Group::Volume, "SoundVolumeSE", 1},
      VolumeVoice{Group::Volume, "SoundVolumeVoice", 1}, VolumeBGM{Group::Volume, "SoundVolumeBGM", 1};
  static inline Setting<bool> MuteSE{Group::Volume, "SoundMuteSE", false},
      MuteVoice{Group::Volume, "SoundMuteVoice", false}, MuteBGM{Group::Volume, "SoundMuteBGM", false};
  static inline Setting<bool> AutoVoiceClear{Group::SoundEnv, "AutoVoiceClear", false};
  static inline Setting<bool> LocalNotifAP{Group::LocalNotif, "LocalNotifAP", true},
      LocalNotifSP{Group::LocalNotif, "LocalNotifSP", true};
  // 30 frames a second and full resolution; whether backgrounds move.
  static inline Setting<bool> EnvPerformance{Group::Environment, "EnvPerformance", true},
      EnvBackground{Group::Environment, "EnvBackground", true};
  static inline Setting<TextSpeedType> OtherTextSpeed{Group::Other, "OtherTextSpeed", TextSpeedType::NORMAL};

  // Seconds a character; with a speed, that one slowed down or sped up as the player wants it.
  static float GetTextAnimSpeed();
  static float GetTextAnimSpeed(float speed);

  // Back to what was saved last.
  static void Load();
  static void Save();
  static void SetDefaultVolume() { setDefault(Group::Volume); }
  static void SetDefaultSoundEnv() { setDefault(Group::SoundEnv); }
  static void SetDefaultNotif() { setDefault(Group::LocalNotif); }
  static void SetDefaultEnvironment() { setDefault(Group::Environment); }
  static void SetDefaultOther() { setDefault(Group::Other); }

  void awake() override { Load(); }
  void update() override;

 private:
  template <class T>
  friend class Setting;
  static void setDefault(Group group);
  // False when it can't take effect yet.
  static bool apply(Group group);
  static inline std::array<bool, static_cast<std::size_t>(Group::_total)> changed{};
};

template <class T>
T Setting<T>::operator=(T value) {
  Manager::changed[static_cast<std::size_t>(group)] = true;
  return value_ = value;
}

}  // namespace Vexa::Util::UserSetting
