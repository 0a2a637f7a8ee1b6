#pragma once

#include <span>
#include <vector>

// What a mixing desk does with sound.
namespace music {

constexpr int kRate = 44100;
constexpr int kStep = 64;  // samples between two looks at what changes slowly

// Begins silent. Fresh memory would cost more time than all filters, so what ends leaves it to the next.
struct Stereo {
  explicit Stereo(std::size_t frames);
  Stereo(Stereo&&) = default;
  Stereo& operator=(Stereo&& other) noexcept;
  ~Stereo();
  std::size_t frames() const { return left.size(); }
  // Adds another, which may be shorter.
  void add(const Stereo& other, float gain);
  void scale(float gainLeft, float gainRight);

  std::vector<float> left, right;
};

inline float gainOf(float decibels) { return std::pow(10.f, decibels / 20); }

// A curve of gains: hertz, decibels, hertz, decibels ...
void equalise(Stereo& sound, std::span<const float> points);
// The tail of a hall, `seconds` long, of what was sent to it.
Stereo reverberate(const Stereo& sent, float seconds);
// LUFS, as EBU R 128 measures them; -70 is silence.
float loudness(const Stereo& sound);
// Holds back what is more than `above` decibels louder than the mean.
void squeeze(Stereo& sound, float above, float ratio, float attack, float release);
// Lets nothing through above `most`.
void limit(Stereo& sound, float most);
// Brings the spectrum nearer to that of produced pop, which falls by 4.5 dB an octave.
void tilt(Stereo& sound);
// One gain for each step, smoothly between them.
void along(Stereo& sound, std::span<const float> gains);
// A running mean with soft edges over `size` values.
std::vector<float> smooth(std::span<const float> values, int size);

}  // namespace music
