#pragma once

#include <vector>

#include "platform/audio/sound_analyser.h"
#include "platform/core/component.h"

namespace QRVFW::CRI::Sound {

namespace BGM {

// Measures the spectrum of the music.
class Analyzer : public platform::Component {
 public:
  // Refused while the source plays.
  void Initialize(platform::SoundPlayer& player, int bands);
  // Empty without something to measure.
  std::vector<float> GetSpectrum() const;
  void Dispose() { analyzer.detach(); }
  void destroy() override { Dispose(); }

 private:
  platform::SoundAnalyser analyzer;
  int bands = 0;
};

}  // namespace BGM

namespace Voice {

// Measures how loud a voice is.
class Analyzer : public platform::Component {
 public:
  // Refused while the player plays.
  void Initialize(const platform::Ref<platform::SoundPlayer>& player);
  bool IsPlaying() const { return player && player->status() == platform::SoundStatus::Playing; }
  float GetRms(int channel = 0) const { return IsPlaying() ? analyzer.level(channel) : 0; }
  void Dispose() { analyzer.detach(); }
  void destroy() override { Dispose(); }

 private:
  platform::Ref<platform::SoundPlayer> player;
  platform::SoundAnalyser analyzer;
};

}  // namespace Voice

}  // namespace QRVFW::CRI::Sound
