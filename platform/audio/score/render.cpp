/*
 * Turns a score into finished stereo samples, the whole sound in one go. render makes buffers long
 * enough for the sound and its tails, and play adds each note to the dry one and its share for the
 * room to the wet one. Room, echo and loudness then work on the whole mix, in this order, before
 * the sound is closed into a loop or trimmed. Left and right alternate, so frame n has its samples
 * at 2n and 2n + 1.
 */
#include <numbers>

#include "platform/audio/score/score.h"

namespace platform {
namespace {

constexpr int kRate = Rendered::kRate;
// Pitch and filter take exp2, pow and tan, which would be dear for each sample.
constexpr int kStep = 16;         // samples between two looks at pitch and filter
constexpr float kSilence = 6.9f;  // e to the power of minus this is -60 dB
constexpr float kTau = 2 * std::numbers::pi_v<float>;

// Left and right side by side.
using Stereo = std::vector<float>;

float sine(float turns) {
  // One value more than the 2048 steps, so that the last step has a neighbour to blend with. For
  // 1.25 turns the place is 512 and the result 1.
  static const auto table = [] {
    std::array<float, 2049> table;
    for (std::size_t i = 0; i < table.size(); ++i) table[i] = std::sin(kTau * static_cast<float>(i) / 2048);
    return table;
  }();
  float place = (turns - std::floor(turns)) * 2048;
  auto index = static_cast<int>(place);
  float part = place - static_cast<float>(index);
  return table[index] + (table[index + 1] - table[index]) * part;
}

// Rounds off a jump, which would sound harsh.
float rounded(float phase, float step) {
  // Works within one step on either side of the jump. At phase 0 a saw would be -1 and this is -1
  // too, so the difference is 0; just below phase 1 both are near 1, and the saw again nears 0.
  float before = (phase - 1) / step, after = phase / step;
  if (after < 1) return after + after - after * after - 1;
  if (before > -1) return before * before + before + before + 1;
  return 0;
}

// A state of 0 would stay 0 for ever, hence the | 1 where it is seeded. The same seed gives the
// same noise, so a note renders alike each time.
struct Noise {
  std::uint32_t state;
  float next() {
    state ^= state << 13, state ^= state >> 17, state ^= state << 5;
    return static_cast<float>(static_cast<std::int32_t>(state)) / 2147483648.f;
  }
};

// One oscillator while it plays a note.
class Oscillation {
 public:
  using Shape = Score::Oscillator::Shape;
  // Detune is in cents: 1200 of them double the frequency. osc is kept by reference and must
  // outlive this object.
  Oscillation(const Score::Oscillator& osc, float frequency, std::uint32_t seed)
      : osc_(osc), noise_{seed * 2654435761u | 1}, tuning_(osc.ratio * std::exp2(osc.detune / 1200)) {
    for (int i = 0; i < 8; ++i) noise_.next();
    if (osc.fall > 0) fallStep_ = std::exp(-kSilence / (osc.fall * kRate));
    if (osc.fmFall > 0) bendStep_ = std::exp(-kSilence / (osc.fmFall * kRate));
    if (osc.shape == Shape::string) pluck(frequency * tuning_);
  }

  // The limit stays below half the sample rate, keeps the two sides of rounded from overlapping
  // and lets a single subtraction wrap the phase.
  void setFrequency(float frequency) { step_ = std::min(0.45f, frequency * tuning_ / kRate); }

  float next() {
    float value = osc_.level * level_ * wave();
    phase_ += step_;
    if (phase_ >= 1) phase_ -= 1;
    level_ *= fallStep_;
    return value;
  }

 private:
  float wave() {
    switch (osc_.shape) {
      case Shape::sine: {
        if (osc_.fmDepth == 0) return sine(phase_);
        bender_ += step_ * osc_.fmRatio;
        bend_ *= bendStep_;
        return sine(phase_ + osc_.fmDepth * bend_ / kTau * sine(bender_));
      }
      case Shape::triangle: return 4 * std::abs(phase_ - 0.5f) - 1;
      case Shape::saw: return 2 * phase_ - 1 - rounded(phase_, step_);
      case Shape::square: {
        float half = phase_ < 0.5f ? phase_ + 0.5f : phase_ - 0.5f;
        return (phase_ < 0.5f ? 1.f : -1.f) + rounded(phase_, step_) - rounded(half, step_);
      }
      case Shape::noise: return noise_.next();
      case Shape::string: return swing();
    }
    return 0;
  }

  // A burst of noise that runs round a loop as long as the note's wave, and loses its edge on the way.
  void pluck(float frequency) {
    // At 44100 samples a second, 440 Hz give a length of 100.73: a loop of 100 samples and an
    // all-pass that delays by the other 0.73. The length is fixed here, so setFrequency doesn't
    // retune a string.
    float length = kRate / frequency + 0.5f;  // smoothing takes half a sample
    string_.resize(std::max(2, static_cast<int>(length)));
    allpass_ = length - std::floor(length);
    allpass_ = (1 - allpass_) / (1 + allpass_);
    float smooth = 0, mean = 0;
    for (float& value : string_) mean += value = smooth += 0.45f * (noise_.next() - smooth);
    // The averaging in swing hardly damps a constant offset, so the mean is taken out beforehand.
    for (float& value : string_) value = 2 * (value - mean / static_cast<float>(string_.size()));
  }
  float swing() {
    std::size_t next = place_ + 1 < string_.size() ? place_ + 1 : 0;
    float value = string_[place_];
    // The mean of two neighbours takes more from high tones than from low ones; the 0.998 makes
    // the low ones die away as well.
    float damped = 0.5f * (value + string_[next]) * 0.998f;
    float tuned = allpass_ * (damped - tunedBefore_) + dampedBefore_;
    dampedBefore_ = damped, tunedBefore_ = tuned;
    string_[place_] = tuned;
    place_ = next;
    return value;
  }

  const Score::Oscillator& osc_;
  Noise noise_;
  float tuning_, step_ = 0, phase_ = 0, level_ = 1, fallStep_ = 1;
  float bender_ = 0, bend_ = 1, bendStep_ = 1;
  std::vector<float> string_;
  std::size_t place_ = 0;
  float allpass_ = 0, dampedBefore_ = 0, tunedBefore_ = 0;
};

// A state-variable filter. Its state is in low_ and band_, apart from the coefficients, so the cut
// can move in mid-note. setCut must come before the first next, or low and band give silence; play
// sees to it at sample 0.
class Filter {
 public:
  using Kind = Score::Instrument::Filter;
  Filter(Kind kind, float sharp) : kind_(kind), damping_(1 / std::max(0.3f, sharp)) {}
  void setCut(float frequency) {
    float g = std::tan(kTau / 2 * std::clamp(frequency, 20.f, 18000.f) / kRate);
    a1_ = 1 / (1 + g * (g + damping_)), a2_ = g * a1_, a3_ = g * a2_;
  }
  float next(float value) {
    if (kind_ == Kind::none) return value;
    float v3 = value - low_, v1 = a1_ * band_ + a2_ * v3, v2 = low_ + a2_ * band_ + a3_ * v3;
    band_ = 2 * v1 - band_, low_ = 2 * v2 - low_;
    return kind_ == Kind::low ? v2 : kind_ == Kind::band ? v1 * damping_ : value - damping_ * v1 - v2;
  }

 private:
  Kind kind_;
  float damping_, a1_ = 0, a2_ = 0, a3_ = 0, band_ = 0, low_ = 0;
};

void play(const Score::Note& note, double start, Stereo& dry, Stereo& wet) {
  const Score::Instrument& it = *note.instrument;
  auto frequencyOf = [](float pitch) { return 440 * std::exp2((pitch - 69) / 12); };
  std::vector<Oscillation> oscillations;
  for (std::size_t i = 0; i < it.oscillators.size(); ++i)
    oscillations.emplace_back(it.oscillators[i], frequencyOf(note.pitch),
                              note.seed + static_cast<std::uint32_t>(i) * 31);
  Filter filter(it.filter, it.sharp);

  auto first = static_cast<std::int64_t>(start * kRate);
  // At least a millisecond, since the glide divides by it.
  auto held = static_cast<std::int64_t>(std::max(note.length, 0.001) * kRate);
  auto frames = held + static_cast<std::int64_t>(it.release * kRate);
  // Cut at the end of the buffer. A note that would begin behind it gets a negative count and adds
  // nothing.
  frames = std::min(frames, static_cast<std::int64_t>(dry.size() / 2) - first);
  float decay = it.decay > 0 ? std::exp(-kSilence / (it.decay * kRate)) : 0;
  float release = std::exp(-kSilence / std::max(1.f, it.release * kRate));
  // sustain + fading goes from 1 down to the sustain level: with 0.6 it starts as 0.6 + 0.4.
  // Without a decay it stays 1.
  float fading = it.decay > 0 ? 1 - it.sustain : 0, sustain = it.decay > 0 ? it.sustain : 1, released = 1;
  float attack = std::max(1.f, it.attack * kRate);
  // Equal power: the middle gives about 1 on both sides, the far left 1.414 and 0, and the squares
  // add up to 2.
  float angle = (std::clamp(note.pan, -1.f, 1.f) + 1) * kTau / 8;
  float left = std::cos(angle) * 1.414f, right = std::sin(angle) * 1.414f;
  float loudness = it.gain * note.loudness, trembling = 1;

  for (std::int64_t i = 0; i < frames; ++i) {
    if (i % kStep == 0) {
      float seconds = static_cast<float>(i) / kRate;
      float glide = std::min(1.f, static_cast<float>(i) / static_cast<float>(held));
      float pitch = note.pitch + (note.glideTo - note.pitch) * glide;
      if (it.bendSeconds > 0) pitch += it.bend * std::exp(-3 * seconds / it.bendSeconds);
      if (it.vibrato > 0) {
        float depth = std::clamp((seconds - it.vibratoDelay) * 4, 0.f, 1.f);
        pitch += depth * it.vibratoCents / 100 * sine(seconds * it.vibrato);
      }
      for (auto& oscillation : oscillations) oscillation.setFrequency(frequencyOf(pitch));
      if (it.filter != Filter::Kind::none) {
        float way = it.cutSeconds > 0 ? std::min(1.f, seconds / it.cutSeconds) : 0;
        // Moves by ratio, as pitch is heard: from 200 to 3200 it stands at 800 halfway.
        filter.setCut(it.cutFrom * std::pow(it.cutTo / it.cutFrom, way));
      }
      trembling = 1 - it.tremoloDepth * (0.5f + 0.5f * sine(seconds * it.tremolo));
    }
    float value = 0;
    for (auto& oscillation : oscillations) value += oscillation.next();
    value = filter.next(value);

    // Half a cosine: sine gets a quarter turn at the start, which gives 0, and three quarters at
    // the end, which gives 1.
    float rise =
        static_cast<float>(i) < attack ? 0.5f - 0.5f * sine(static_cast<float>(i) / attack / 2 + 0.25f) : 1;
    if (static_cast<float>(i) >= attack) fading *= decay;
    if (i >= held) released *= release;
    // Leads the last 200 samples towards nothing, also where the buffer cuts the note short, so
    // that it doesn't click.
    float ending = std::min(1.f, static_cast<float>(frames - i) / 200);
    value *= rise * (sustain + fading) * released * ending * trembling * loudness;
    float* at = &dry[2 * (first + i)];
    at[0] += value * left, at[1] += value * right;
    if (it.room > 0) {
      float* sent = &wet[2 * (first + i)];
      sent[0] += value * left * it.room, sent[1] += value * right * it.room;
    }
  }
}

// The room around the sound: combs that ring side by side, then all-passes that blur them.
void addRoom(const Stereo& sent, float seconds, float damp, Stereo& to) {
  constexpr std::array kCombs = {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617};
  constexpr std::array kBlurs = {556, 441, 341, 225};
  constexpr std::size_t kBefore = 2 * (kRate / 90);
  struct Line {
    std::vector<float> values;
    std::size_t place = 0;
    float gain = 0, smooth = 0;
    void advance() { place = place + 1 < values.size() ? place + 1 : 0; }
  };
  for (std::size_t side = 0; side < 2; ++side) {
    std::vector<Line> combs, blurs;
    auto makeLine = [&](int length, float gain) {
      // Lines of the right side are 23 samples longer, so the two sides ring differently.
      return Line{std::vector<float>(length + side * 23), 0, gain, 0};
    };
    // Falls by 60 dB in the given seconds whatever the length: at 44100 samples a second, 1116
    // samples and 2 seconds give 0.916 a round.
    for (int length : kCombs)
      combs.push_back(makeLine(length, std::exp(-kSilence * static_cast<float>(length) / (seconds * kRate))));
    for (int length : kBlurs) blurs.push_back(makeLine(length, 0.5f));
    float low = 0;
    for (std::size_t i = side; i + kBefore < to.size(); i += 2) {
      low += 0.03f * (sent[i] - low);  // basses would boom
      float in = sent[i] - low, out = 0;
      for (Line& comb : combs) {
        float& value = comb.values[comb.place];
        out += value;
        // Takes some of the highs away on each round, more with a higher damp and none with 0.
        comb.smooth += (1 - damp) * (value - comb.smooth);
        value = in + comb.smooth * comb.gain;
        comb.advance();
      }
      for (Line& blur : blurs) {
        float& value = blur.values[blur.place];
        float before = value;
        value = out + before * blur.gain;
        out = before - out;
        blur.advance();
      }
      // A single tone excites the two sides unequally.
      to[i + kBefore] += out * 0.085f;
      to[(i + kBefore) ^ 1] += out * 0.045f;
    }
  }
}

void addEcho(float seconds, float level, Stereo& to) {
  auto delay = static_cast<std::size_t>(seconds * kRate) * 2;
  if (delay == 0 || level <= 0) return;
  // The earlier place already holds its own echoes, so they repeat: a level of 0.5 gives 0.5,
  // 0.25, 0.125. As delay is even, ^ 1 lands on the other side.
  for (std::size_t i = delay; i < to.size(); ++i) to[i] += level * to[(i - delay) ^ 1];  // from side to side
}

// Brings the loudest moment to the wished level and rounds off what would clip.
void level(Stereo& sound, float decibels) {
  float loudest = 0;
  std::array<float, 2> low{}, subsonic{};
  double sum = 0;
  // Loudness is that of the loudest twentieth of a second, so long quiet stretches don't count
  // against it. A shorter last moment is still divided by the full length.
  constexpr std::size_t kMoment = 2 * (kRate / 20);
  for (std::size_t i = 0; i < sound.size(); ++i) {
    std::size_t side = i & 1;
    subsonic[side] += 0.004f * (sound[i] - subsonic[side]);
    sound[i] -= subsonic[side];
    low[side] += 0.03f * (sound[i] - low[side]);  // ears are less keen on basses
    float heard = sound[i] - 0.7f * low[side];
    sum += heard * heard;
    if ((i + 1) % kMoment == 0 || i + 1 == sound.size()) {
      loudest = std::max(loudest, static_cast<float>(std::sqrt(sum / kMoment)));
      sum = 0;
    }
  }
  // Silence can't be raised to a level; the gain would divide by 0.
  if (loudest <= 0) return;
  float gain = std::pow(10.f, decibels / 20) / loudest;
  for (float& value : sound) {
    value *= gain;
    constexpr float kKnee = 0.6f, kAbove = 0.3f;
    float size = std::abs(value);
    // Nothing changes up to 0.6, and above it the curve nears 0.9: a value of 0.9 becomes 0.6 +
    // 0.3 * tanh(1), about 0.83.
    if (size > kKnee) value = std::copysign(kKnee + kAbove * std::tanh((size - kKnee) / kAbove), value);
  }
}

}  // namespace

void Rendered::closeLoop(std::int64_t frames) {
  loopEnd = static_cast<std::int64_t>(samples.size() / 2);
  loopBegin = loopEnd - frames;
  // No longer than what lies before loopBegin, since the blend reads from there.
  std::int64_t blend = std::min<std::int64_t>(kRate / 20, loopBegin);
  for (std::int64_t i = 0; i < 2 * blend; ++i) {
    // Reaches 1 on the last frame, which then equals the one just before loopBegin, so the jump
    // back is smooth.
    float part = static_cast<float>(i / 2 + 1) / static_cast<float>(blend);
    float& value = samples[2 * (loopEnd - blend) + i];
    value += (samples[2 * (loopBegin - blend) + i] - value) * part;
  }
}

void Rendered::cutSilence() {
  std::size_t end = samples.size();
  while (end > 2 && std::abs(samples[end - 1]) < 0.0003f) --end;
  // Rounds up to a whole frame, so that left and right stay paired: 1001 samples become 1002.
  end = std::min(samples.size(), (end + 1) / 2 * 2);
  samples.resize(end);
  std::size_t fade = std::min<std::size_t>(end, kRate / 50 * 2);
  for (std::size_t i = 0; i < fade; ++i)
    samples[end - 1 - i] *= static_cast<float>(i / 2) / static_cast<float>(fade / 2);
}

Rendered render(const Score::Sound& sound) {
  bool loops = sound.loopStart >= 0 && sound.loopStart < sound.end;
  double body = sound.end - sound.loopStart;
  // A loop is left and entered a little after its start, once the tails from before it have gone: so the
  // tails of its own end are heard in its beginning.
  double after = sound.roomSeconds + 0.5;
  if (!loops)
    for (auto& note : sound.notes)
      after = std::max(after, sound.roomSeconds + note.instrument->release + 0.1);
  // With a loop from 2 to 10 seconds and a room of 1.5, after is 2: 12 seconds are rendered, and
  // closeLoop sets the loop from 4 to 12.
  auto frames = static_cast<std::size_t>((sound.end + after) * kRate);

  Stereo dry(2 * frames), wet(2 * frames);
  for (auto& note : sound.notes) {
    play(note, note.start, dry, wet);
    // Notes inside the loop sound again one body later, as in a next round, until the buffer ends;
    // those before it sound once. The 1e-6 allows for rounding in the start.
    if (loops && note.start >= sound.loopStart - 1e-6)
      for (double again = note.start + body; again < sound.end + after; again += body)
        play(note, again, dry, wet);
  }
  addRoom(wet, sound.roomSeconds, sound.roomDamp, dry);
  addEcho(sound.echoSeconds, sound.echoLevel, dry);
  // Comes after room and echo, since they add loudness, and before closeLoop, since its filters
  // and gain would otherwise alter the matched ends.
  level(dry, sound.loudness);

  Rendered rendered;
  rendered.samples = std::move(dry);
  if (loops)
    rendered.closeLoop(std::llround(body * kRate));
  else
    rendered.cutSilence();
  return rendered;
}

}  // namespace platform
