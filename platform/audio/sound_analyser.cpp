/*
 * Takes the latest samples from the attached player on each call and reduces them to one loudness
 * value or to the strengths of equal frequency bands. Nothing is kept between calls but the
 * player, and without one or without samples the results are zeros.
 */
#include "platform/audio/sound_analyser.h"

#include <bit>
#include <complex>
#include <numbers>

namespace platform {
namespace {

constexpr std::size_t kMoment = 1024;  // samples
constexpr float kHighest = 22050;      // Hz

// A fast Fourier transform in place, without scaling; the size must be a power of two. The first
// loop swaps each value with the one at its bit-reversed index (of 8, 1 with 4), so that the
// second can join ever larger halves.
void transform(std::vector<std::complex<float>>& values) {
  std::size_t size = values.size();
  for (std::size_t i = 1, j = 0; i < size; ++i) {
    std::size_t bit = size >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) std::swap(values[i], values[j]);
  }
  for (std::size_t half = 1; half < size; half *= 2) {
    auto turn = std::polar(1.f, -std::numbers::pi_v<float> / static_cast<float>(half));
    for (std::size_t start = 0; start < size; start += 2 * half) {
      std::complex<float> factor = 1;
      for (std::size_t i = start; i < start + half; ++i, factor *= turn) {
        auto odd = values[i + half] * factor;
        values[i + half] = values[i] - odd;
        values[i] += odd;
      }
    }
  }
}

}  // namespace

bool SoundAnalyser::attach(SoundPlayer& player) {
  if (player.status() != SoundStatus::Stop && player.status() != SoundStatus::PlayEnd) return false;
  player_ = &player;
  return true;
}

float SoundAnalyser::level(int channel) const {
  std::array<float, kMoment> values;
  if (!player_ || !player_->recent(channel, values)) return 0;
  float sum = 0;
  for (float value : values) sum += value * value;
  return std::sqrt(sum / kMoment);
}

std::vector<float> SoundAnalyser::spectrum(int bands) const {
  std::vector<float> levels(std::max(bands, 0));
  // Only half of the results are usable, hence two samples per band: 600 bands take 2048 samples.
  std::vector<float> samples(std::bit_ceil(std::max<std::size_t>(kMoment, 2 * levels.size())));
  int rate = player_ ? player_->recent(0, samples) : 0;
  if (rate == 0) return levels;

  std::vector<std::complex<float>> values(samples.size());
  auto size = static_cast<float>(samples.size());
  for (std::size_t i = 0; i < samples.size(); ++i)
    values[i] =
        samples[i] * (0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * static_cast<float>(i) / size));
  transform(values);
  // The strongest tone of a band stands for it. The window halves each amplitude, and so does the mirror
  // image.
  float toBand = static_cast<float>(rate) / size / kHighest * static_cast<float>(bands);
  for (std::size_t i = 0; i < values.size() / 2; ++i) {
    auto band = static_cast<std::size_t>(std::lround(static_cast<float>(i) * toBand));
    // Rounding can lead one past the last band. A full sine reaches a quarter of the size, 256 of
    // 1024, which the factor brings to 1.
    if (band < levels.size())
      levels[band] = std::max(levels[band], std::min(1.f, std::abs(values[i]) * 4 / size));
  }
  return levels;
}

}  // namespace platform
