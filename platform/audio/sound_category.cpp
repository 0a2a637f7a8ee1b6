/*
 * Keeps volume, mute and a temporary gain per category name, and multiplies them into the one gain
 * that applies. Reading an unknown category gives the defaults without storing anything.
 */
#include "platform/audio/sound_category.h"

#include "platform/core/loop.h"

namespace platform {
namespace {

struct Setting {
  float volume = 1, pressed = 1;
  bool muted = false;
};
std::map<std::string, Setting, std::less<>> settings;
// Registers the clearing during static initialisation; the constant exists only for that.
[[maybe_unused]] const bool kReset = (Loop::atReset([] { settings.clear(); }), true);

Setting settingOf(std::string_view category) {
  auto setting = settings.find(category);
  return setting == settings.end() ? Setting{} : setting->second;
}

}  // namespace

float SoundCategory::volume(std::string_view category) { return settingOf(category).volume; }
void SoundCategory::setVolume(std::string_view category, float volume) {
  settings[std::string(category)].volume = std::clamp(volume, 0.f, 1.f);
}
bool SoundCategory::muted(std::string_view category) { return settingOf(category).muted; }
void SoundCategory::setMuted(std::string_view category, bool muted) {
  settings[std::string(category)].muted = muted;
}
void SoundCategory::press(std::string_view category, float gain) {
  settings[std::string(category)].pressed = gain;
}
float SoundCategory::gain(std::string_view category) {
  // Volume 0.5 pressed to 0.4 gives 0.2. The parts are stored apart, so unmuting or pressing with
  // 1 brings the set volume back.
  Setting setting = settingOf(category);
  return setting.muted ? 0 : setting.volume * setting.pressed;
}

}  // namespace platform
