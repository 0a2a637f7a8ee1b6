/*
 * Sings and speaks notes by building each voice from harmonics and filtered noise. A Singer first
 * turns notes into tracks of pitch, loudness and mouth, with one value for each kStep samples, and
 * a list of hisses for breaths and consonants; then its sing smooths the tracks and adds the sound
 * to a buffer. Learning has to come before singing, and speak before both. Random numbers seeded
 * by the singer's number make voices differ from one another yet repeat exactly from run to run.
 * The free functions at the end spread a choir from left to right or put one speaker in the
 * middle.
 */
#include "singers.h"

#include <numbers>
#include <random>

#include "syllable.h"

namespace music {
namespace {

constexpr float kTau = 2 * std::numbers::pi_v<float>;
constexpr int kHarmonics = 64;
constexpr float kStepSeconds = static_cast<float>(kStep) / kRate;

// A filter that lets one band through.
struct Band {
  float band = 0, low = 0;
  // `g` comes from bandAt, and `band` and `low` carry the state from sample to sample. A smaller
  // damping gives a narrower and stronger band.
  float next(float value, float g, float damping) {
    float a1 = 1 / (1 + g * (g + damping)), v3 = value - low;
    float v1 = a1 * band + g * a1 * v3, v2 = low + g * a1 * band + g * g * a1 * v3;
    band = 2 * v1 - band, low = 2 * v2 - low;
    return v1;
  }
};
float bandAt(float hertz) { return std::tan(kTau / 2 * hertz / kRate); }

// One voice: what its pitch, loudness and mouth do in each step, and then the sound.
class Singer {
 public:
  // Two steps more than the sound has, because each step is drawn towards the values of the one
  // after it.
  Singer(int number, const Speaker& who, float spread, std::size_t frames)
      : random_(17u + static_cast<unsigned>(number) * 101),
        steps_(frames / kStep + 2),
        pitch_(steps_, 60),
        loud_(steps_) {
    for (auto& track : mouth_) track.assign(steps_, 0);
    // These hold for the whole performance: a lateness of some 9 ms either way, a detuning with
    // `spread` in hundredths of a semitone, and the size of the mouth, which scales the
    // resonances.
    late_ = off(0.009f), detuned_ = off(spread) / 100, size_ = (1 + off(0.008f)) / who.mouth;
    vibrato_ = 5.3f + 0.13f * static_cast<float>(number % 7);
    phase_ = static_cast<float>(number);
    air_ = who.air;
    octave_ = who.pitch < kDeep ? -12 : 0;
    // Whoever is livelier swings wider and slides further into a note.
    depth_ = 0.16f + 0.02f * who.lively, scoop_ = 0.15f + 0.035f * who.lively;
  }

  // Takes the singing out of the voice: no vibrato, no scoop, no octave shift, and slower glides
  // of about 0.1 s. learn bakes these values into the tracks, so this must be called before it.
  void speak() {
    late_ = detuned_ = octave_ = 0;
    depth_ = scoop_ = 0, glide_ = 70;
  }

  void learn(std::span<const Note> notes) {
    // A phrase lasts from one breath to the next.
    for (std::size_t first = 0, last = 0; first < notes.size(); first = last) {
      // A phrase ends at a rest of more than 0.35 s. Once 2.4 s have passed since its start, a
      // marked breath or a rest of more than 0.1 s is enough. The notes must be in order of time.
      for (last = first + 1; last < notes.size(); ++last) {
        double since = notes[last].start - notes[first].start,
               rest = notes[last].start - notes[last - 1].start - notes[last - 1].length;
        if (rest > 0.35 || (since > kBreath && (notes[last].breath || rest > 0.1))) break;
      }
      const Note& end = notes[last - 1];
      double length = end.start + end.length - notes[first].start;
      double before = first > 0 ? notes[first - 1].start + notes[first - 1].length : -1;
      if (length > 0.9) inhale(notes[first], before);
      for (std::size_t i = first; i < last; ++i) {
        // swell starts the phrase at -4.5 dB, reaches 0 dB at about 0.59 of the way and sinks
        // again.
        auto way = static_cast<float>((notes[i].start - notes[first].start) / length);
        // The last note of a phrase leaves 0.17 s for the breath: if the next phrase starts 1 s
        // after it, it lasts 0.83 s at the utmost. It keeps at least 0.12 s.
        double most = i + 1 == last && last < notes.size() ? notes[last].start - notes[i].start - kGasp : 1e3;
        learnNote(notes[i], i + 1 < last ? &notes[i + 1] : nullptr, swell(way), std::max(0.12, most));
      }
    }
  }

  void sing(std::vector<float>& out) {
    // From here on pitch counts semitones from 440 Hz, as hertzAt expects. This changes the track
    // itself, so a Singer can sing just once.
    for (float& pitch : pitch_) pitch -= 69;
    pitch_ = smooth(pitch_, glide_), loud_ = smooth(loud_, 22);
    for (auto& track : mouth_) track = smooth(track, 34);
    // Comes after the smoothing, which would otherwise flatten the unrest.
    waver();
    std::array<float, kHarmonics> before{}, now{};
    Band hiss;
    const float hissAt = bandAt(6500);
    float turned = 0;
    bool silent = true;
    for (std::size_t step = 0; step + 1 < steps_ && (step + 1) * kStep <= out.size(); ++step) {
      if (loud_[step] < 0.001f && loud_[step + 1] < 0.001f) {
        silent = true;
        continue;
      }
      // After a silence `before` is out of date and is worked out anew. Otherwise it is what the
      // last step ended with.
      if (std::exchange(silent, false)) harmonics(step, before);
      const float air = harmonics(step + 1, now) * air_;
      float from = hertzAt(step) / kRate, to = hertzAt(step + 1) / kRate;
      std::array<float, kStep> last{}, wave, twice;
      for (int i = 0; i < kStep; ++i) {
        // The phase of a pitch that moves evenly from one step to the next. At i = kStep it meets
        // what is added to `turned` below, so the wave has no jump.
        float turn =
            turned + from * static_cast<float>(i) + (to - from) * static_cast<float>(i * i) / (2 * kStep);
        wave[i] = std::sin(kTau * turn), twice[i] = 2 * std::cos(kTau * turn);
      }
      float* to_ = out.data() + step * kStep;
      // The air comes in puffs, one each time the throat opens.
      for (int i = 0; i < kStep; ++i) {
        float puff = 1 + 0.4f * twice[i];
        to_[i] += breath() * 0.02f * air_ * loud_[step] + hiss.next(noise(), hissAt, 1.2f) * air * puff;
      }
      turned += (from + to) / 2 * kStep;
      // Whole turns change no harmonic, and a small number keeps its precision.
      turned -= std::floor(turned);
      // The harmonics rise in frequency and are zero from 11000 Hz on, so the loop can stop at the
      // first that is silent at both ends of the step.
      for (int k = 0; k < kHarmonics && (before[k] > 0 || now[k] > 0); ++k) {
        float level = before[k], rise = (now[k] - before[k]) / kStep;
        for (int i = 0; i < kStep; ++i) {
          to_[i] += wave[i] * (level + rise * static_cast<float>(i));
          // sin((k+1)x) = 2 cos(x) sin(kx) - sin((k-1)x): each harmonic follows from the two
          // before it, without another sine.
          float next = twice[i] * wave[i] - last[i];
          last[i] = wave[i], wave[i] = next;
        }
      }
      before = now;
    }
    for (const Hiss& hiss : hisses_) blow(hiss, out);
  }

 private:
  static constexpr float kDeep = 54;      // semitones
  static constexpr double kBreath = 2.4;  // seconds that a breath lasts at least
  static constexpr double kGasp = 0.17;   // seconds that a quick one takes

  struct Hiss {
    int end;  // step
    float hertz, seconds, strength;
    bool inhaled = false;
  };

  // What a phrase does to loudness: it grows, and sinks before the next breath.
  static float swell(float way) { return gainOf(4.5f * (std::sin(kTau / 2 * std::pow(way, 1.3f)) - 1)); }

  // In the silence before a phrase, which ends what is sung before a little early.
  void inhale(const Note& note, double before) {
    // With no phrase before it, a breath counts on 0.4 s of room. A gap of 0.3 s gives a breath of
    // 0.24 s.
    double room = before < 0 ? 0.4 : std::max(kGasp, note.start - before);
    auto seconds = static_cast<float>(std::clamp(room * 0.8, 0.12, 0.38));
    // The breath is over 32 steps, about 46 ms, before the phrase. One that would have to begin
    // before the sound does is left out.
    int end = stepAt(note.start) - 32;
    if (end * kStepSeconds > seconds)
      hisses_.push_back({end, 2300 * size_, seconds, 0.05f * air_ * note.loudness, true});
  }

  void learnNote(const Note& note, const Note* next, float swell, double most) {
    Syllable syllable = syllableOf(note.syllable.empty() ? "a" : note.syllable);
    double length = std::min(note.length, most);
    // Steps before the note are written too, 30 of them for the mouth, so it cannot begin before
    // step 64, about 93 ms.
    int begin = std::max(64, stepAt(note.start)), end = std::max(begin + 8, stepAt(note.start + length));
    end = std::min(end, static_cast<int>(steps_) - 1);
    if (begin >= end) return;
    bool joined = next && next->start < note.start + note.length + 0.02;
    const Consonant& consonant = syllable.consonant;
    // Pitch and mouth reach beyond both ends of the note, so that smoothing and fading do not drag
    // in foreign values. The next note overwrites its share, which is why notes are learned in
    // order.
    for (int at = begin - 12; at < std::min<int>(end + 60, static_cast<int>(steps_)); ++at) {
      pitch_[at] = note.pitch + octave_ + detuned_;
      setMouth(at, *syllable.vowel);
    }
    // Overwrites the vowel around the start with the place of the consonant. The later smoothing
    // turns this into a movement from one to the other.
    if (syllable.place)
      for (int at = begin - 30; at < begin + 8; ++at) setMouth(at, *syllable.place);
    float scoop = scoop_ * (1 + std::abs(off(0.5f))), drift = off(0.04f), loudness = note.loudness * swell;
    for (int at = begin; at < end; ++at) {
      float time = static_cast<float>(at - begin) * kStepSeconds,
            left = static_cast<float>(end - at) * kStepSeconds;
      // Vibrato sets in after 0.25 s and is full at 0.5 s, so short notes stay straight. The scoop
      // below starts the note too low and is gone after 70 ms.
      pitch_[at] +=
          drift + depth_ * std::clamp(time * 4 - 1, 0.f, 1.f) * std::sin(kTau * vibrato_ * time + phase_);
      pitch_[at] -= scoop * std::max(0.f, 1 - time / 0.07f);
      // A long note opens and closes.
      float opens = 0.8f + 0.3f * std::min(1.f, time / 0.5f) * std::min(1.f, 0.3f + left / 0.6f);
      // A note that leads straight into another keeps its loudness; others fade over their last 70
      // ms. A whispered syllable has no tone, just its hiss.
      loud_[at] = syllable.whispered ? 0 : loudness * opens * (joined ? 1 : std::min(1.f, left / 0.07f));
    }
    if (!syllable.held) {
      // The mouth closes before the vowel, which also cuts into the end of the note before. A
      // voiceless consonant of 0.08 s closes for 55 - 8 = 47 steps, and a voiced one for 25 steps.
      int closed =
          consonant.voiced > 0.1f ? 25 : std::max(25, static_cast<int>(consonant.seconds / kStepSeconds) - 8);
      for (int at = begin - closed; at < begin; ++at)
        loud_[at] = std::max(loud_[at], loudness * 0.3f) * consonant.voiced;
    }
    if (consonant.strength <= 0) return;
    // Without its vowel the noise lasts as long as the note.
    auto whole = static_cast<float>(end - begin) * kStepSeconds * 0.9f;
    if (syllable.whispered && consonant.seconds > 0.03f)
      hisses_.push_back(
          {end - 8, consonant.hertz, std::max(consonant.seconds, whole), consonant.strength * loudness});
    else
      hisses_.push_back({begin, consonant.hertz, consonant.seconds, consonant.strength * loudness});
  }

  // No throat holds a pitch quite still, nor its strength.
  void waver() {
    std::vector<float> unrest(steps_);
    for (float& value : unrest) value = off(0.35f);
    unrest = smooth(unrest, 60);
    // Loudness reads the same unrest from its other end, so that it does not move in step with
    // pitch.
    for (std::size_t i = 0; i < steps_; ++i)
      pitch_[i] += unrest[i], loud_[i] *= 1 + 0.6f * unrest[steps_ - 1 - i];
  }
  float noise() { return static_cast<float>(random_()) / 2147483648.f - 1; }
  // The air that passes, without its low part.
  float breath() {
    // The difference between neighbouring samples of noise weakens the low frequencies.
    float air = noise();
    return air - std::exchange(lastAir_, air);
  }

  float off(float deviation) { return normal_(random_) * deviation; }
  int stepAt(double time) const { return static_cast<int>((time + late_) * kRate / kStep); }
  float hertzAt(std::size_t step) const { return 440 * std::exp2(pitch_[step] / 12); }
  void setMouth(int at, const Mouth& mouth) {
    for (int i = 0; i < 4; ++i) mouth_[2 * i][at] = mouth[i].hertz, mouth_[2 * i + 1][at] = mouth[i].decibels;
  }

  // How loud each harmonic is, as the mouth lets it be. High up there is more air than tone; returns how
  // much.
  float harmonics(std::size_t step, std::array<float, kHarmonics>& levels) const {
    constexpr float kAirFrom = 4200;
    float pitch = hertzAt(step), air = 0;
    std::array<float, 4> centres, strengths, widths;
    for (int i = 0; i < 4; ++i) {
      centres[i] = mouth_[2 * i][step] * size_;
      strengths[i] = std::pow(10.f, mouth_[2 * i + 1][step] / 10);
      widths[i] = 1 / (75.f + 55 * static_cast<float>(i));
      if (i > 0) strengths[i] *= 0.3f + loud_[step];  // who sings louder sounds brighter
    }
    // If the sung pitch lies above the first resonance, the resonance moves up to it, or the
    // fundamental would lose its strength.
    centres[0] = std::max(centres[0], pitch);  // high notes open the mouth
    for (int k = 0; k < kHarmonics; ++k) {
      float hertz = pitch * static_cast<float>(k + 1);
      float power = 1e-4f / (1 + hertz * hertz / 1.6e7f);
      for (int i = 0; i < 4; ++i) {
        float away = (hertz - centres[i]) * widths[i];
        power += strengths[i] / (1 + away * away);
      }
      // Harmonics fade out between 8000 and 11000 Hz, well below half the sample rate.
      float level = std::sqrt(power) * std::clamp((11000 - hertz) / 3000, 0.f, 1.f) * loud_[step];
      // Shares out the power of a harmonic: at 4200 Hz half stays tone and half goes to the air,
      // and higher up the air takes more.
      float high = hertz / kAirFrom, tone = 1 / (1 + high * high * high * high);
      levels[k] = level * std::sqrt(tone);
      air += level * level * (1 - tone);
    }
    return std::sqrt(air * 1.5f);
  }

  // A band of noise that ends where the vowel begins.
  void blow(const Hiss& hiss, std::vector<float>& out) {
    auto length = static_cast<int>((hiss.seconds + 0.012f) * kRate);
    // The noise runs 5 ms past the step at which it is to end, so that it overlaps the vowel.
    int first = std::max(0, hiss.end * kStep - length + kRate / 200);
    // A breath was already scaled by size_ when it was noted down. The limit keeps the tangent in
    // bandAt well away from half the sample rate, where it has no bound.
    const float g = bandAt(std::min(hiss.hertz * (hiss.inhaled ? 1 : size_), 15000.f));
    Band band, again;
    for (int i = 0; i < length && first + i < static_cast<int>(out.size()); ++i) {
      float part = static_cast<float>(i) / static_cast<float>(length);
      // A breath swells and stops quickly, a burst under 0.03 s strikes at once and dies away, and
      // longer noises rise and fall evenly.
      float shape = hiss.inhaled           ? part * part * std::min(1.f, (1 - part) * 8)
                    : hiss.seconds < 0.03f ? (1 - part) * std::min(1.f, part * 20)
                                           : std::sin(kTau / 2 * part);
      float air = band.next(noise(), g, hiss.inhaled ? 1.6f : 0.8f);
      out[first + i] += (hiss.inhaled ? air : again.next(air, g, 0.8f) * 1.1f) * shape * hiss.strength * 1.2f;
    }
  }

  std::mt19937 random_;
  std::normal_distribution<float> normal_;
  std::size_t steps_;
  std::vector<float> pitch_, loud_;
  std::array<std::vector<float>, 8> mouth_;  // hertz and decibels of each resonance
  std::vector<Hiss> hisses_;
  float late_ = 0, detuned_ = 0, octave_ = 0, size_ = 1, air_ = 1, vibrato_ = 5, phase_ = 0;
  float depth_ = 0.24f, scoop_ = 0.3f, lastAir_ = 0;
  int glide_ = 26;
};

}  // namespace

Stereo sing(std::span<const Note> notes, std::span<const Speaker> cast, int singers, float spread,
            std::size_t frames) {
  Stereo all(frames), alone(frames);
  std::vector<float>& voice = alone.left;
  for (int i = 0; i < singers; ++i) {
    Singer singer(i, cast[static_cast<std::size_t>(i) % cast.size()], spread, frames);
    singer.learn(notes);
    // Singers add to the buffer, so the voice before must be wiped out.
    std::ranges::fill(voice, 0.f);
    singer.sing(voice);
    // Places run from -0.45 to 0.45: the first of several singers gets 1.45 on the left and 0.55
    // on the right. One alone stands in the middle.
    float place = singers > 1 ? 0.9f * (static_cast<float>(i) / static_cast<float>(singers - 1) - 0.5f) : 0;
    for (std::size_t j = 0; j < frames; ++j) {
      all.left[j] += voice[j] * (1 - place);
      all.right[j] += voice[j] * (1 + place);
    }
  }
  return all;
}

Stereo speakAlone(std::span<const Note> notes, const Speaker& speaker, std::size_t frames) {
  Stereo sound(frames);
  Singer singer(0, speaker, 0, frames);
  singer.speak();
  singer.learn(notes);
  singer.sing(sound.left);
  sound.right = sound.left;
  return sound;
}

}  // namespace music
