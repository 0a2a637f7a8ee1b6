/*
 * Filters, measures and levels stereo sound held as two rows of samples. Long filters run through
 * Kernel, which convolves in blocks by Fourier transform; equalise builds its taps from a curve,
 * reverberate from shaped noise, and tilt measures the spectrum and hands a correcting curve to
 * equalise. squeeze and limit work out one gain for each kStep samples and leave it to along to
 * apply them without jumps. The buffers of ended Stereos wait in a pool of their thread, from
 * which new ones are filled.
 */
#include "signal.h"

#include <numbers>
#include <random>

#include "fourier.h"

namespace music {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// Each thread has its own pool, so no lock is needed. A buffer goes to the pool of the thread on
// which its Stereo ends.
thread_local std::vector<std::vector<float>> spare;

// Convolution, piece by piece. The two sides go through the transform as one complex signal.
class Kernel {
 public:
  // Keeps half the sum and half the difference of the two responses, because multiply needs them
  // in that form. Passing the same vector twice is noticed by its address and saves the second
  // transform. The taps must fit into `size`, and dividing by it here makes up for the growth in a
  // run there and back.
  Kernel(const std::vector<float>& left, const std::vector<float>& right, std::size_t size, std::size_t late)
      : fourier_(size), taps_(left.size()), late_(late), same_(&left == &right) {
    auto part = [&](float sign, std::vector<float>& real, std::vector<float>& imaginary) {
      real.assign(size, 0), imaginary.assign(size, 0);
      for (std::size_t i = 0; i < taps_; ++i)
        real[i] = (left[i] + sign * right[i]) / 2 / static_cast<float>(size);
      fourier_.run(real, imaginary);
    };
    part(1, bothR_, bothI_);
    if (!same_) part(-1, differR_, differI_);
  }

  Stereo run(const Stereo& sound) {
    // A block and its tail must fill no more than the transform, or the end would wrap onto the
    // start. With size 16384 and 4095 taps a step is 12290, and 12290 + 4094 = 16384. The tails
    // overlap and are added up.
    const std::size_t size = fourier_.size(), step = size - taps_ + 1, frames = sound.frames();
    Stereo out(frames);
    std::vector<float> real(size), imaginary(size);
    for (std::size_t at = 0; at < frames; at += step) {
      std::size_t count = std::min(step, frames - at);
      auto silent = [&](const std::vector<float>& side) {
        return std::all_of(&side[at], &side[at] + count, [](float value) { return value == 0; });
      };
      if (silent(sound.left) && silent(sound.right)) continue;
      std::fill(std::copy_n(&sound.left[at], count, real.begin()), real.end(), 0.f);
      std::fill(std::copy_n(&sound.right[at], count, imaginary.begin()), imaginary.end(), 0.f);
      fourier_.run(real, imaginary);
      multiply(real, imaginary);
      fourier_.back(real, imaginary);
      // The output is moved forward by late_ samples. These bounds drop what would land before the
      // first frame or behind the last.
      std::size_t from = at < late_ ? late_ - at : 0, to = std::min(count + taps_ - 1, frames + late_ - at);
      float *left = out.left.data(), *right = out.right.data();
      for (std::size_t i = from; i < to; ++i) {
        left[at + i - late_] += real[i];
        right[at + i - late_] += imaginary[i];
      }
    }
    return out;
  }

 private:
  void multiply(std::vector<float>& real, std::vector<float>& imaginary) const {
    const std::size_t size = real.size();
    if (same_) {
      for (std::size_t i = 0; i < size; ++i) {
        float r = real[i], m = imaginary[i];
        real[i] = r * bothR_[i] - m * bothI_[i], imaginary[i] = r * bothI_[i] + m * bothR_[i];
      }
      return;
    }
    // The mirrored spectrum is that of left minus right.
    auto mixed = [&](std::size_t i, float r, float m, float mirrorR, float mirrorI) {
      real[i] = r * bothR_[i] - m * bothI_[i] + mirrorR * differR_[i] + mirrorI * differI_[i];
      imaginary[i] = r * bothI_[i] + m * bothR_[i] + mirrorR * differI_[i] - mirrorI * differR_[i];
    };
    // Two mirrored bins need each other's old values, so both are read before either is written.
    // Bins 0 and size / 2 are their own mirrors and must be mixed once.
    for (std::size_t i = 0; i <= size / 2; ++i) {
      std::size_t mirror = (size - i) % size;
      float r = real[i], m = imaginary[i], mirrorR = real[mirror], mirrorI = imaginary[mirror];
      mixed(i, r, m, mirrorR, mirrorI);
      if (mirror != i) mixed(mirror, mirrorR, mirrorI, r, m);
    }
  }

  Fourier fourier_;
  std::size_t taps_, late_;
  bool same_;
  std::vector<float> bothR_, bothI_, differR_, differI_;
};

float curveAt(std::span<const float> points, float hertz) {
  std::size_t i = 0;
  while (i + 2 < points.size() && points[i + 2] < hertz) i += 2;
  // Outside its points the curve stays flat. The frequencies have to rise from pair to pair.
  if (hertz <= points[i] || i + 2 >= points.size()) return points[i + 1];
  // The way between two points is measured in octaves, not hertz: from 100 Hz at -24 dB to 250 Hz
  // at 0 dB, 158 Hz is halfway and gets about -12 dB.
  float way = std::log(hertz / points[i]) / std::log(points[i + 2] / points[i]);
  return std::lerp(points[i + 1], points[i + 3], std::min(way, 1.f));
}

// Impulse response of a curve, the same before and after its middle.
std::vector<float> response(std::span<const float> points) {
  constexpr std::size_t kSize = 4096;
  Fourier fourier(kSize);
  std::vector<float> real(kSize), imaginary(kSize), taps(kSize - 1);
  for (std::size_t i = 0; i <= kSize / 2; ++i) {
    float hertz = std::max(5.f, static_cast<float>(i) * kRate / kSize);
    // Equal values in mirrored bins and no imaginary part make the response real and symmetric, so
    // it shifts no phases.
    real[i] = real[(kSize - i) % kSize] = gainOf(curveAt(points, hertz)) / kSize;
  }
  fourier.run(real, imaginary);
  // Turns the response so that its peak, found at index 0, comes to tap 2047, and fades both ends
  // to avoid a hard cut.
  for (std::size_t i = 0; i < taps.size(); ++i)
    taps[i] = real[(i + kSize / 2 + 1) % kSize] *
              (0.5f - 0.5f * std::cos(2 * kPi * static_cast<float>(i + 1) / kSize));
  return taps;
}

// The mean power of each step, both sides together.
std::vector<float> powers(const Stereo& sound) {
  // A last step that is not full is left out.
  std::vector<float> powers(sound.frames() / kStep);
  for (std::size_t i = 0; i < powers.size(); ++i) {
    float sum = 0;
    for (std::size_t j = i * kStep; j < (i + 1) * kStep; ++j)
      sum += sound.left[j] * sound.left[j] + sound.right[j] * sound.right[j];
    powers[i] = sum / (2 * kStep);
  }
  return powers;
}

}  // namespace

Stereo::Stereo(std::size_t frames) {
  for (auto* side : {&left, &right}) {
    if (!spare.empty()) {
      side->swap(spare.back());
      spare.pop_back();
    }
    side->assign(frames, 0);
  }
}

Stereo& Stereo::operator=(Stereo&& other) noexcept {
  // The old buffers go to `other`, whose destructor gives them back to the pool.
  left.swap(other.left), right.swap(other.right);
  return *this;
}

Stereo::~Stereo() {
  for (auto* side : {&left, &right})
    if (side->capacity() > 0) spare.push_back(std::move(*side));
}

void Stereo::add(const Stereo& other, float gain) {
  const std::size_t count = std::min(frames(), other.frames());
  for (auto side : {&Stereo::left, &Stereo::right}) {
    // The compiler is promised that the two buffers do not overlap, so a sound must not be added
    // to itself.
    float* __restrict to = (this->*side).data();
    const float* from = (other.*side).data();
    for (std::size_t i = 0; i < count; ++i) to[i] += from[i] * gain;
  }
}

void Stereo::scale(float gainLeft, float gainRight) {
  for (float& value : left) value *= gainLeft;
  for (float& value : right) value *= gainRight;
}

void equalise(Stereo& sound, std::span<const float> points) {
  auto taps = response(points);
  // Half the taps is the middle of the symmetric response. Taking it off as lateness keeps the
  // sound in time.
  sound = Kernel(taps, taps, 16384, taps.size() / 2).run(sound);
}

Stereo reverberate(const Stereo& sent, float seconds) {
  // The fixed seed gives the same hall each time.
  std::mt19937 random(7);
  auto frames = static_cast<std::size_t>(seconds * kRate);
  Stereo tail(frames);
  for (std::size_t i = 0; i < frames; ++i) {
    float time = static_cast<float>(i) / kRate;
    // The level falls to e^-6.9, about a thousandth or -60 dB, by the end of `seconds`, after a
    // rise of 20 ms.
    float level = std::exp(-6.9f * time / seconds) * std::min(1.f, time / 0.02f);
    auto noise = [&] { return static_cast<float>(random()) / 2147483648.f - 1; };
    tail.left[i] = level * noise(), tail.right[i] = level * noise();
  }
  equalise(tail, std::array<float, 8>{100, -24, 250, 0, 3000, 0, 9000, -14});
  float power = 0;
  for (std::size_t i = 0; i < frames; ++i)
    power += (tail.left[i] * tail.left[i] + tail.right[i] * tail.right[i]) / 2;
  // Done after the equaliser, which changes the power. It makes the strength of the hall
  // independent of its length.
  tail.scale(1 / std::sqrt(power), 1 / std::sqrt(power));
  // The tail must fit into 262144 samples, a little under 6 seconds. The result is as long as
  // `sent`, so what would ring on behind it is cut.
  return Kernel(tail.left, tail.right, 1 << 18, 0).run(sent);
}

float loudness(const Stereo& sound) {
  // The two filters of ITU-R BS.1770: the head, then the ear's dislike of basses.
  struct Biquad {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0;
    double next(double value) {
      double out = b0 * value + x1;
      x1 = b1 * value - a1 * out + x2;
      x2 = b2 * value - a2 * out;
      return out;
    }
  };
  auto head = [] {
    double k = std::tan(std::numbers::pi * 1681.974 / kRate), high = std::pow(10, 3.99984 / 20);
    double band = std::pow(high, 0.4996668), a0 = 1 + k / 0.7071752 + k * k;
    return Biquad{(high + band * k / 0.7071752 + k * k) / a0, 2 * (k * k - high) / a0,
                  (high - band * k / 0.7071752 + k * k) / a0, 2 * (k * k - 1) / a0,
                  (1 - k / 0.7071752 + k * k) / a0};
  };
  auto ear = [] {
    double k = std::tan(std::numbers::pi * 38.13547 / kRate), a0 = 1 + k / 0.5003270 + k * k;
    return Biquad{1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / 0.5003270 + k * k) / a0};
  };
  constexpr std::size_t kMoment = kRate / 10;
  std::vector<double> moments(sound.frames() / kMoment);
  for (auto* side : {&sound.left, &sound.right}) {
    Biquad first = head(), second = ear();
    for (std::size_t i = 0; i < moments.size(); ++i) {
      std::span moment = std::span(*side).subspan(i * kMoment, kMoment);
      if (std::ranges::count(moment, 0.f) == kMoment)
        continue;  // what fades to nothing slows processors down
      for (float value : moment) {
        double heard = second.next(first.next(value));
        moments[i] += heard * heard / kMoment;
      }
    }
  }
  std::vector<double> blocks;  // 0.4 s each
  // Blocks start 0.1 s apart and overlap by three quarters. A sound shorter than 0.4 s yields none
  // and counts as silence.
  for (std::size_t i = 0; i + 4 <= moments.size(); ++i)
    blocks.push_back((moments[i] + moments[i + 1] + moments[i + 2] + moments[i + 3]) / 4);
  auto meanAbove = [&](double least) {
    double sum = 0, count = 0;
    for (double power : blocks)
      if (power > least) sum += power, ++count;
    return count > 0 ? sum / count : 0;
  };
  // Two gates: 10^-6.9309 is -70 LUFS, as -0.691 - 69.309 = -70. The mean of what passes, less 10
  // dB, is the border for the second mean, so pauses do not pull the result down.
  double power = meanAbove(meanAbove(std::pow(10, -6.9309)) / 10);
  return power > 0 ? static_cast<float>(-0.691 + 10 * std::log10(power)) : -70;
}

void squeeze(Stereo& sound, float above, float ratio, float attack, float release) {
  auto levels = powers(sound);
  float loudest = -90;
  for (float& level : levels) loudest = std::max(loudest, level = 10 * std::log10(level + 1e-9f));
  double sum = 0, count = 0;
  // Steps more than 30 dB below the loudest are left out, or rests would lower the mean and with
  // it the border.
  for (float level : levels)
    if (level > loudest - 30) sum += level, ++count;
  if (count == 0) return;
  float border = static_cast<float>(sum / count) + above, now = 0;
  for (float& level : levels) {
    // With a ratio of 4, a step 8 dB over the border is to lose 6 dB and keep 2.
    float wish = std::max(0.f, level - border) * (1 - 1 / ratio);
    // Goes a part of the way in each step of about 1.45 ms. The limit of 1 keeps it from
    // overshooting when the time is shorter than a step.
    now += (wish - now) * std::min(1.f, kStep / (kRate * (wish > now ? attack : release)));
    level = gainOf(-now);
  }
  along(sound, levels);
}

void limit(Stereo& sound, float most) {
  constexpr std::size_t kAround = 8;  // steps that a peak is seen ahead
  std::vector<float> needs(sound.frames() / kStep + 1, 1.f), least(needs.size());
  for (std::size_t i = 0; i < sound.frames(); ++i) {
    float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
    if (peak * needs[i / kStep] > most) needs[i / kStep] = most / peak;
  }
  for (std::size_t i = 0; i < needs.size(); ++i) {
    // The lowest gain spreads 8 steps back and 9 ahead. The smoothing reaches 7 steps each way, so
    // the mean at either end of a step still covers that step's own need and cannot rise above it.
    std::size_t first = i < kAround ? 0 : i - kAround, last = std::min(needs.size(), i + kAround + 2);
    least[i] = *std::min_element(needs.begin() + first, needs.begin() + last);
  }
  along(sound, smooth(least, 2 * kAround - 1));
  // Catches what rounding lets through.
  for (auto* side : {&sound.left, &sound.right})
    for (float& value : *side) value = std::clamp(value, -most, most);
}

void tilt(Stereo& sound) {
  constexpr std::size_t kSize = 8192, kBands = 17;
  Fourier fourier(kSize);
  std::vector<float> real(kSize), imaginary(kSize), power(kSize / 2);
  for (std::size_t at = 0; at + kSize <= sound.frames(); at += kSize) {
    for (std::size_t i = 0; i < kSize; ++i) {
      float window = 0.5f - 0.5f * std::cos(2 * kPi * static_cast<float>(i) / kSize);
      real[i] = (sound.left[at + i] + sound.right[at + i]) * window, imaginary[i] = 0;
    }
    fourier.run(real, imaginary);
    for (std::size_t i = 0; i < power.size(); ++i)
      power[i] += real[i] * real[i] + imaginary[i] * imaginary[i];
  }
  std::array<float, kBands> centres, off;
  for (std::size_t band = 0; band < kBands; ++band) {
    // Bands lie half an octave apart, from 50 Hz to 12800 Hz. The factor 1.19 is about a quarter
    // of an octave, so neighbours just meet.
    float centre = centres[band] = 50 * std::exp2(static_cast<float>(band) / 2), sum = 1e-9f, count = 0;
    for (std::size_t i = 1; i < power.size(); ++i) {
      float hertz = static_cast<float>(i) * kRate / kSize;
      if (hertz > centre / 1.19f && hertz < centre * 1.19f) sum += power[i], ++count;
    }
    // Adding 4.5 dB for each octave above 80 Hz makes a spectrum with the wanted fall come out
    // level. Just differences between bands count, so the power needs no scaling.
    off[band] = 10 * std::log10(sum / std::max(count, 1.f)) + 4.5f * std::log2(std::max(centre, 80.f) / 80);
  }
  // The mean takes bands 1 to 13, about 71 to 4525 Hz, so that the extremes do not shift the
  // whole.
  float mean = std::accumulate(off.begin() + 1, off.begin() + 14, 0.f) / 13;
  std::vector<float> points;
  for (std::size_t band = 0; band < kBands; ++band) {
    points.push_back(centres[band]);
    // Mends 60 percent of the error, by 5 dB at the utmost: 5 dB too loud gives -3 dB, 10 dB too
    // loud gives -5 instead of -6.
    points.push_back(std::clamp(-0.6f * (off[band] - mean), -5.f, 5.f));
  }
  equalise(sound, points);
}

void along(Stereo& sound, std::span<const float> gains) {
  if (gains.empty()) return;
  for (auto* side : {&sound.left, &sound.right})
    for (std::size_t i = 0; i * kStep < side->size(); ++i) {
      // Each step runs from its own gain to the next one, where the following step takes over. If
      // the gains run out, the last one holds.
      float from = gains[std::min(i, gains.size() - 1)], to = gains[std::min(i + 1, gains.size() - 1)];
      float* values = side->data() + i * kStep;
      auto count = static_cast<int>(std::min<std::size_t>(kStep, side->size() - i * kStep));
      for (int j = 0; j < count; ++j) values[j] *= from + (to - from) * static_cast<float>(j) / kStep;
    }
}

std::vector<float> smooth(std::span<const float> values, int size) {
  std::vector<float> weights(size), result(values.size());
  float sum = 0;
  for (int i = 0; i < size; ++i)
    sum += weights[i] =
        0.5f - 0.5f * std::cos(2 * kPi * static_cast<float>(i + 1) / static_cast<float>(size + 1));
  auto count = static_cast<int>(values.size());
  for (int i = 0; i < count; ++i) {
    float value = 0;
    // Beyond the ends the first and last values are repeated, so a constant row stays as it is.
    // `size` must be at least 1.
    for (int j = 0; j < size; ++j) value += weights[j] * values[std::clamp(i + j - size / 2, 0, count - 1)];
    result[i] = value / sum;
  }
  return result;
}

}  // namespace music
