#pragma once

#include "framework/sound/voice_player.h"

namespace QRVFW::CRI::Sound::Voice {

// Turns the level of a voice into how far a mouth is open, from 0 to 1: it opens at once and closes softly,
// more slowly the more recently it opened.
class Mouth {
 public:
  // `level` from 0 to 1; `seconds` since the last step.
  void step(float level, float seconds, float bias);
  // As before the first sound, ready to open. The value stays.
  void restart() { rms = rms1 = lipout = lipout1 = lipout2 = 0, open = 0.5f; }
  float value = 0;

 private:
  float rms = 0, rms1 = 0, lipout = 0, lipout1 = 0, lipout2 = 0;  // of the last steps
  float open = 0;
};

// Moves lips with the voice of a slot. Stopped, it keeps its value.
class LipSync : public platform::Component {
 public:
  FIELDS(rmsOffset, rmsAmp, bias)
  float rmsOffset = 0, rmsAmp = 2, bias = 1;

  void Play(int idx, bool isHca = false) {
    analyzer = isHca ? HcaPlayer::GetAnalyzer(idx) : Player::GetAnalyzer(idx);
  }
  void Stop() { analyzer = {}; }
  float Value() const { return mouth.value; }
  bool IsPlaying() const { return analyzer && analyzer->IsPlaying(); }

  void update() override;

 private:
  platform::Ref<Analyzer> analyzer;
  Mouth mouth;
};

}  // namespace QRVFW::CRI::Sound::Voice

// The same for any sound source. Begin before the source plays.
class CriVoiceAnalyzer : public platform::Component {
 public:
  FIELDS(voice_source, lipSyncBias)
  static constexpr float rms_offset = 0.06f, rms_amp = 3;
  platform::Ref<platform::SoundSource> voice_source;
  float lipSyncBias = 1;
  float lipSyncValue = 0;

  void StartAnalizer();
  void EndAnalizer();
  void Dispose();
  void update() override;
  void destroy() override { Dispose(); }

 private:
  platform::SoundAnalyser voice_analyzer;
  bool isAnalizing = false;
  QRVFW::CRI::Sound::Voice::Mouth mouth;
};

// Guesses from the first two peaks of the spectrum which vowel a sound source speaks or sings.
class CriVowelAnalizer : public platform::Component {
 public:
  FIELDS(voice_source)
  static constexpr int spectrum_analyzer_bands = 512;
  platform::Ref<platform::SoundSource> voice_source;
  char16_t lipSyncVowel = ' ';  // a, i, u, e, o

  void StartAnalizer();
  void EndAnalizer();
  void Dispose();
  void update() override;
  void destroy() override { Dispose(); }

  static char16_t vowelOf(const std::vector<float>& spectrum_levels);

 private:
  platform::SoundAnalyser vowel_analyzer;
  bool isAnalizing = false;
};
