/*
 * Hooks a platform analyser to a sound player, which must be stopped at that moment; a refused
 * call changes nothing, so the earlier hookup, and for music the band count, stay in use.
 */
#include "framework/sound/analyzer.h"

namespace QRVFW::CRI::Sound {

using platform::SoundStatus;

void BGM::Analyzer::Initialize(platform::SoundPlayer& player, int count) {
  if (player.status() != SoundStatus::Stop) return;
  bands = count;
  analyzer.attach(player);
}

std::vector<float> BGM::Analyzer::GetSpectrum() const {
  return analyzer.attached() ? analyzer.spectrum(bands) : std::vector<float>();
}

void Voice::Analyzer::Initialize(const platform::Ref<platform::SoundPlayer>& measured) {
  if (!measured || measured->status() != SoundStatus::Stop) return;
  player = measured;
  analyzer.attach(*player);
}

}  // namespace QRVFW::CRI::Sound
