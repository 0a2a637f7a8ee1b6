#pragma once

#include <vector>

#include "platform/audio/sound_player.h"

namespace platform {

// Measures what a player plays: how loud it is, for lips that move with a voice, or its spectrum.
class SoundAnalyser {
 public:
  // Refused while the player sounds.
  bool attach(SoundPlayer& player);
  void detach() { player_ = nullptr; }
  bool attached() const { return static_cast<bool>(player_); }

  // The level of a channel over the last moment (its root mean square, from 0 to 1); 0 without a sound.
  float level(int channel = 0) const;
  // How strong each band is, from 0 to 1. They share the range from 0 to 22050 Hz equally.
  std::vector<float> spectrum(int bands) const;

 private:
  Ref<SoundPlayer> player_;
};

}  // namespace platform
