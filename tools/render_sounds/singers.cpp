#include "singers.h"

#include <numbers>
#include <random>

namespace music {
namespace {

constexpr float kTau = 2 * std::numbers::pi_v<float>;
constexpr int kHarmonics = 64;
constexpr float kStepSeconds = static_cast<float>(kStep) / kRate;

// What makes a vowel: hertz and decibels of its resonances.
struct Resonance {
  float hertz, decibels;
};
using Mouth = std::array<Resonance, 4>;
const std::map<char, Mouth> kVowels = {
    {'a', {{{880, 0}, {1400, -3}, {2950, -13}, {4100, -17}}}},
    {'i', {{{330, 0}, {2700, -9}, {3500, -10}, {4400, -18}}}},
    {'u', {{{390, 0}, {1350, -9}, {2750, -17}, {4000, -22}}}},
    {'e', {{{540, 0}, {2250, -7}, {3000, -10}, {4100, -17}}}},
    {'o', {{{520, 0}, {940, -3}, {2850, -17}, {3900, -21}}}},
    {'n', {{{280, -3}, {1100, -18}, {2500, -22}, {3800, -30}}}},
};

// What makes a consonant: its noise, how much of the voice stays on before the vowel, and the mouth that it
// begins with (0 for that of the vowel).
struct Consonant {
  float hertz = 0, seconds = 0, strength = 0;
  float voiced = 0.35f;
  char mouth = 0;
};
const std::map<std::string, Consonant, std::less<>> kConsonants = {
    {"s", {6500, .09f, .5f, .03f}},  {"sh", {4000, .09f, .5f, .03f}}, {"ch", {4000, .05f, .7f, .02f}},
    {"ts", {6500, .05f, .7f, .02f}}, {"z", {6000, .05f, .25f, .4f}},  {"j", {4000, .05f, .3f, .35f}},
    {"t", {4500, .015f, .9f, .02f}}, {"k", {2000, .02f, .9f, .02f}},  {"p", {900, .012f, .7f, .02f}},
    {"h", {1800, .06f, .22f, .05f}}, {"f", {2500, .06f, .15f, .05f}}, {"n", {0, 0, 0, .55f, 'n'}},
    {"m", {0, 0, 0, .5f, 'n'}},      {"y", {0, 0, 0, .8f, 'i'}},      {"w", {0, 0, 0, .7f, 'u'}},
    {"r", {0, 0, 0, .4f}},           {"g", {0, 0, 0, .25f}},          {"d", {0, 0, 0, .2f}},
    {"b", {0, 0, 0, .2f}},
};

struct Syllable {
  Consonant consonant;
  const Mouth* vowel;
  bool held;  // goes on with the vowel before
};
Syllable syllableOf(const std::string& word) {
  std::string consonant = word.substr(0, word.size() - 1);
  auto vowel = kVowels.find(word.back());
  if (vowel == kVowels.end()) throw std::runtime_error("nobody can sing " + word);
  Syllable syllable{{0, 0, 0, 1}, &vowel->second, consonant.empty()};
  if (consonant.empty()) return syllable;
  bool soft = consonant.size() > 1 && consonant.back() == 'y';  // kya, ryo
  if (soft) consonant.pop_back();
  auto found = kConsonants.find(consonant);
  if (found == kConsonants.end()) throw std::runtime_error("nobody can sing " + word);
  syllable.consonant = found->second;
  if (soft) syllable.consonant.mouth = 'i';
  return syllable;
}

// One voice: what its pitch, loudness and mouth do in each step, and then the sound.
class Singer {
 public:
  Singer(int number, float spread, std::size_t frames)
      : random_(17u + static_cast<unsigned>(number) * 101),
        steps_(frames / kStep + 2),
        pitch_(steps_, 60),
        loud_(steps_) {
    for (auto& track : mouth_) track.assign(steps_, 0);
    late_ = off(0.009f), detuned_ = off(spread) / 100, size_ = 1 + off(0.03f);
    vibrato_ = 5.3f + 0.13f * static_cast<float>(number % 7);
    phase_ = static_cast<float>(number);
  }

  void speakWith(float mouth) {
    late_ = detuned_ = 0, size_ = 1 / mouth;
    depth_ = scoop_ = 0, glide_ = 70;
  }

  void learn(std::span<const Note> notes) {
    for (std::size_t i = 0; i < notes.size(); ++i) {
      const Note& note = notes[i];
      Syllable syllable = syllableOf(note.syllable.empty() ? "a" : note.syllable);
      int begin = std::max(64, stepAt(note.start)),
          end = std::max(begin + 8, stepAt(note.start + note.length));
      end = std::min(end, static_cast<int>(steps_) - 1);
      if (begin >= end) continue;
      // A singer breathes before a rest, and where the next note is far away.
      bool joined = i + 1 < notes.size() && notes[i + 1].start < note.start + note.length + 0.02;
      const Consonant& consonant = syllable.consonant;
      for (int at = begin - 12; at < std::min<int>(end + 60, static_cast<int>(steps_)); ++at) {
        pitch_[at] = note.pitch + detuned_;
        setMouth(at, *syllable.vowel);
      }
      if (consonant.mouth)
        for (int at = begin - 30; at < begin + 8; ++at) setMouth(at, kVowels.at(consonant.mouth));
      float scoop = scoop_ * (1 + std::abs(off(0.5f))), drift = off(0.04f);
      for (int at = begin; at < end; ++at) {
        float time = static_cast<float>(at - begin) * kStepSeconds;
        pitch_[at] +=
            drift + depth_ * std::clamp(time * 4 - 1, 0.f, 1.f) * std::sin(kTau * vibrato_ * time + phase_);
        pitch_[at] -= scoop * std::max(0.f, 1 - time / 0.07f);
        loud_[at] =
            note.loudness * (1 - time / 6) * (joined ? 1 : std::min(1.f, static_cast<float>(end - at) / 50));
      }
      if (!syllable.held)
        for (int at = begin - 25; at < begin; ++at)
          loud_[at] = std::max(loud_[at], note.loudness * 0.3f) * consonant.voiced;
      if (consonant.strength > 0) hisses_.push_back({begin, consonant, note.loudness});
    }
  }

  void sing(std::vector<float>& out) {
    for (float& pitch : pitch_) pitch -= 69;
    pitch_ = smooth(pitch_, glide_), loud_ = smooth(loud_, 22);
    for (auto& track : mouth_) track = smooth(track, 34);
    waver();
    std::array<float, kHarmonics> before{}, now{};
    float turned = 0;
    bool silent = true;
    for (std::size_t step = 0; step + 1 < steps_ && (step + 1) * kStep <= out.size(); ++step) {
      if (loud_[step] < 0.001f && loud_[step + 1] < 0.001f) {
        silent = true;
        continue;
      }
      if (std::exchange(silent, false)) harmonics(step, before);
      harmonics(step + 1, now);
      float from = hertzAt(step) / kRate, to = hertzAt(step + 1) / kRate;
      std::array<float, kStep> last{}, wave, twice;
      for (int i = 0; i < kStep; ++i) {
        float turn =
            turned + from * static_cast<float>(i) + (to - from) * static_cast<float>(i * i) / (2 * kStep);
        wave[i] = std::sin(kTau * turn), twice[i] = 2 * std::cos(kTau * turn);
      }
      turned += (from + to) / 2 * kStep;
      turned -= std::floor(turned);
      float* to_ = out.data() + step * kStep;
      for (int k = 0; k < kHarmonics && (before[k] > 0 || now[k] > 0); ++k) {
        float level = before[k], rise = (now[k] - before[k]) / kStep;
        for (int i = 0; i < kStep; ++i) {
          to_[i] += wave[i] * (level + rise * static_cast<float>(i));
          float next = twice[i] * wave[i] - last[i];
          last[i] = wave[i], wave[i] = next;
        }
      }
      for (int i = 0; i < kStep; ++i) to_[i] += breath() * 0.02f * loud_[step];
      before = now;
    }
    for (const Hiss& hiss : hisses_) blow(hiss, out);
  }

 private:
  struct Hiss {
    int begin;
    Consonant consonant;
    float loudness;
  };

  // No throat holds a pitch quite still.
  void waver() {
    std::vector<float> unrest(steps_);
    for (float& value : unrest) value = off(0.35f);
    unrest = smooth(unrest, 60);
    for (std::size_t i = 0; i < steps_; ++i) pitch_[i] += unrest[i];
  }
  // The air that passes, without its low part.
  float breath() {
    float air = static_cast<float>(random_()) / 2147483648.f - 1;
    return air - std::exchange(lastAir_, air);
  }

  float off(float deviation) { return normal_(random_) * deviation; }
  int stepAt(double time) const { return static_cast<int>((time + late_) * kRate / kStep); }
  float hertzAt(std::size_t step) const { return 440 * std::exp2(pitch_[step] / 12); }
  void setMouth(int at, const Mouth& mouth) {
    for (int i = 0; i < 4; ++i) mouth_[2 * i][at] = mouth[i].hertz, mouth_[2 * i + 1][at] = mouth[i].decibels;
  }

  // How loud each harmonic is, as the mouth lets it be.
  void harmonics(std::size_t step, std::array<float, kHarmonics>& levels) const {
    float pitch = hertzAt(step);
    std::array<float, 4> centres, strengths, widths;
    for (int i = 0; i < 4; ++i) {
      centres[i] = mouth_[2 * i][step] * size_;
      strengths[i] = std::pow(10.f, mouth_[2 * i + 1][step] / 10),
      widths[i] = 1 / (75.f + 55 * static_cast<float>(i));
    }
    centres[0] = std::max(centres[0], pitch);  // high notes open the mouth
    for (int k = 0; k < kHarmonics; ++k) {
      float hertz = pitch * static_cast<float>(k + 1);
      float power = 1e-4f / (1 + hertz * hertz / 1.6e7f);
      for (int i = 0; i < 4; ++i) {
        float away = (hertz - centres[i]) * widths[i];
        power += strengths[i] / (1 + away * away);
      }
      levels[k] = std::sqrt(power) * std::clamp((11000 - hertz) / 3000, 0.f, 1.f) * loud_[step];
    }
  }

  // A band of noise that ends where the vowel begins.
  void blow(const Hiss& hiss, std::vector<float>& out) {
    auto length = static_cast<int>((hiss.consonant.seconds + 0.012f) * kRate);
    int first = std::max(0, hiss.begin * kStep - length + kRate / 200);
    float g = std::tan(kTau / 2 * hiss.consonant.hertz * size_ / kRate), a1 = 1 / (1 + g * (g + 0.9f)),
          band = 0, low = 0;
    for (int i = 0; i < length && first + i < static_cast<int>(out.size()); ++i) {
      float v3 = static_cast<float>(random_()) / 2147483648.f - 1 - low;
      float v1 = a1 * band + g * a1 * v3, v2 = low + g * a1 * band + g * g * a1 * v3;
      band = 2 * v1 - band, low = 2 * v2 - low;
      float part = static_cast<float>(i) / static_cast<float>(length);
      float shape =
          hiss.consonant.seconds < 0.03f ? (1 - part) * std::min(1.f, part * 20) : std::sin(kTau / 2 * part);
      out[first + i] += v1 * shape * hiss.consonant.strength * hiss.loudness * 1.2f;
    }
  }

  std::mt19937 random_;
  std::normal_distribution<float> normal_;
  std::size_t steps_;
  std::vector<float> pitch_, loud_;
  std::array<std::vector<float>, 8> mouth_;  // hertz and decibels of each resonance
  std::vector<Hiss> hisses_;
  float late_ = 0, detuned_ = 0, size_ = 1, vibrato_ = 5, phase_ = 0;
  float depth_ = 0.24f, scoop_ = 0.3f, lastAir_ = 0;
  int glide_ = 26;
};

}  // namespace

Stereo sing(std::span<const Note> notes, int singers, float spread, std::size_t frames) {
  Stereo all(frames), alone(frames);
  std::vector<float>& voice = alone.left;
  for (int i = 0; i < singers; ++i) {
    Singer singer(i, spread, frames);
    singer.learn(notes);
    std::ranges::fill(voice, 0.f);
    singer.sing(voice);
    float place = singers > 1 ? 0.9f * (static_cast<float>(i) / static_cast<float>(singers - 1) - 0.5f) : 0;
    for (std::size_t j = 0; j < frames; ++j) {
      all.left[j] += voice[j] * (1 - place);
      all.right[j] += voice[j] * (1 + place);
    }
  }
  return all;
}

Stereo speakAlone(std::span<const Note> notes, float mouth, std::size_t frames) {
  Stereo sound(frames);
  Singer singer(0, 0, frames);
  singer.speakWith(mouth);
  singer.learn(notes);
  singer.sing(sound.left);
  sound.right = sound.left;
  return sound;
}

}  // namespace music
