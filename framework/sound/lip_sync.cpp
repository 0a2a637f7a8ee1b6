/*
 * Drives lips from sound, frame by frame. LipSync and CriVoiceAnalyzer turn a measured loudness
 * into a level from 0 to 1 and pass it to a Mouth, which filters it over the last steps and eases
 * its value towards the result. CriVowelAnalizer instead reads a spectrum and sorts its two lowest
 * peaks into a vowel. The last two stay idle until StartAnalizer finds a source.
 */
#include "framework/sound/lip_sync.h"

KNOWN(QRVFW::CRI::Sound::Voice::LipSync)
KNOWN(CriVoiceAnalyzer)
KNOWN(CriVowelAnalizer)

namespace QRVFW::CRI::Sound::Voice {

void Mouth::step(float level, float seconds, float bias) {
  float fade = seconds <= 0.1f ? 1 : 0.1f / seconds;  // the past counts less after a long frame
  float out = 1.2f * level + fade * (0.6f * rms + 0.2f * rms1 - 0.2f * lipout1 - 0.1f * lipout2);
  rms1 = std::exchange(rms, level);
  lipout2 = std::exchange(lipout1, std::exchange(lipout, out));

  float target = std::clamp(out * bias, 0.f, 1.f), speed;
  if (target >= value) {
    open = 0.5f;
    // Reaches 1 from a hundredth of a second on, so a usual frame jumps straight to the target.
    speed = seconds * 100;
  } else {
    open = std::max(open - seconds, 0.f);
    // Just after opening, a frame of 0.02 seconds leaves `open` at 0.48 and covers 0.02 / 0.0536,
    // about 37% of the way. Once `open` is 0 the same frame closes fully; the 0.02 also keeps the
    // divisor above zero.
    speed = seconds / (open * 0.07f + 0.02f);
  }
  value = std::lerp(value, target, std::clamp(speed, 0.f, 1.f));
}

void LipSync::update() {
  if (!analyzer) return;
  float level = std::clamp((analyzer->GetRms() - rmsOffset) * rmsAmp, 0.f, 1.f);
  // A voice that has ended feeds in 0, so the mouth closes instead of freezing.
  mouth.step(analyzer->IsPlaying() ? level : 0, platform::Clock::unscaledDelta(), bias);
}

}  // namespace QRVFW::CRI::Sound::Voice

using platform::SoundStatus;

// ---------------------------------------------------------------- lips

void CriVoiceAnalyzer::StartAnalizer() {
  if (voice_source) {
    if (!voice_analyzer.attached()) voice_analyzer.attach(voice_source->player());
    isAnalizing = true;
  }
  mouth.restart();
}

void CriVoiceAnalyzer::EndAnalizer() {
  isAnalizing = false;
  voice_analyzer.detach();
}

void CriVoiceAnalyzer::Dispose() {
  EndAnalizer();
  voice_source = {};
}

void CriVoiceAnalyzer::update() {
  if (!isAnalizing) return;
  bool plays = voice_source && voice_source->status() == SoundStatus::Playing;
  // Loudness up to 0.06 counts as silence; 0.2 gives (0.2 - 0.06) * 3 = 0.42.
  float level = std::clamp((voice_analyzer.level() - rms_offset) * rms_amp, 0.f, 1.f);
  mouth.step(plays ? level : 0, platform::Clock::delta(), lipSyncBias);
  lipSyncValue = mouth.value;
}

// ---------------------------------------------------------------- vowels

void CriVowelAnalizer::StartAnalizer() {
  if (!voice_source) return;
  if (!vowel_analyzer.attached()) vowel_analyzer.attach(voice_source->player());
  isAnalizing = true;
}

void CriVowelAnalizer::EndAnalizer() {
  isAnalizing = false;
  vowel_analyzer.detach();
}

void CriVowelAnalizer::Dispose() {
  EndAnalizer();
  voice_source = {};
}

void CriVowelAnalizer::update() {
  if (isAnalizing) lipSyncVowel = vowelOf(vowel_analyzer.spectrum(spectrum_analyzer_bands));
}

char16_t CriVowelAnalizer::vowelOf(const std::vector<float>& levels) {
  std::array<float, 2> peaks{};  // Hz
  std::size_t found = 0;
  // A peak needs a neighbour on both sides, so the outermost bands are left out. A band is about
  // 43 Hz wide: peaks at 20 and 28 mean some 861 and 1206 Hz.
  for (std::size_t i = 1; i + 1 < levels.size() && found < peaks.size(); ++i)
    if (levels[i] > levels[i - 1] && levels[i] > levels[i + 1])
      peaks[found++] = 22050.f / spectrum_analyzer_bands * static_cast<float>(i);
  auto [first, second] = peaks;
  // The ranges overlap and the first match wins: 861 and 1206 Hz would also pass for 'o'. A
  // missing second peak stays 0, fails each test and gives a blank.
  if (second < 2000 && first > 600 && first < 1400 && second > 900) return u'a';
  if (first > 100 && second < 3500 && first < 410 && second > 1900) return u'i';
  if (first > 100 && second < 2000 && first < 700 && second > 1100) return u'u';
  if (second < 3000 && first > 400 && first < 800 && second > 1700) return u'e';
  if (second > 500 && second < 1300 && first > 300 && first < 900) return u'o';
  return u' ';
}
