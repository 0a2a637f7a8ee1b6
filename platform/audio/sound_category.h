#pragma once

#include <string>
#include <string_view>

namespace platform {

// What the player sets the volume of: "BGM", "SE" or "VOICE". Each cue belongs to one. Changes reach at once
// what sounds already.
class SoundCategory {
 public:
  static float volume(std::string_view category);
  static void setVolume(std::string_view category, float volume);  // from 0 to 1
  static bool muted(std::string_view category);
  static void setMuted(std::string_view category, bool muted);
  // How much of it is heard while something else matters more, whatever the player has set.
  static void press(std::string_view category, float gain);
  // What is left of a sound of this category.
  static float gain(std::string_view category);
};

}  // namespace platform
