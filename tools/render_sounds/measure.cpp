/*
 * Prints figures about a mixed song and writes sound to WAV files. `measure` mixes the song once:
 * the callback measures each instrument while the mix is being made, and the finished samples are
 * then split into two sides for the parts, the peak, the stereo width and the spectrum. The ranges
 * printed in brackets are there to compare with.
 */
#include "measure.h"

#include <sndfile.h>

#include <cstdio>

#include "fourier.h"
#include "mix.h"

namespace music {
namespace {

// Mean power of each of the bands, in decibels.
std::vector<float> bandsOf(const Stereo& sound, std::span<const float> edges) {
  constexpr std::size_t kSize = 8192;
  Fourier fourier(kSize);
  // The tiny start keeps the logarithm finite for silence: 1e-9 reads as -90 dB.
  std::vector<float> real(kSize), imaginary(kSize), bands(edges.size() - 1, 1e-9f);
  // Blocks don't overlap, and a rest shorter than a block isn't counted. The sine fades each block
  // at both ends, so that its edges don't smear over the spectrum.
  for (std::size_t at = 0; at + kSize <= sound.frames(); at += kSize) {
    for (std::size_t i = 0; i < kSize; ++i)
      real[i] =
          (sound.left[at + i] + sound.right[at + i]) * std::sin(3.14159f * static_cast<float>(i) / kSize);
    std::ranges::fill(imaginary, 0.f);
    fourier.run(real, imaginary);
    for (std::size_t i = 1; i < kSize / 2; ++i) {
      // The number of edges at or below the frequency: with edges 800 and 2000, 1000 Hz gives 1
      // and goes to band 0, while 500 Hz gives 0 and 3000 Hz gives 2, and both are left out.
      auto band = std::ranges::upper_bound(edges, static_cast<float>(i) * kRate / kSize) - edges.begin();
      if (band > 0 && band < static_cast<std::ptrdiff_t>(edges.size()))
        bands[band - 1] += real[i] * real[i] + imaginary[i] * imaginary[i];
    }
  }
  for (float& band : bands) band = 10 * std::log10(band);
  return bands;
}

Stereo cut(const Stereo& sound, double from, double to) {
  auto first = std::min(sound.frames(), static_cast<std::size_t>(from * kRate));
  // Held between `first` and the end of the sound, so a part that begins behind the end comes out
  // empty.
  auto last = std::clamp(static_cast<std::size_t>(to * kRate), first, sound.frames());
  Stereo part(0);
  part.left.assign(sound.left.begin() + first, sound.left.begin() + last);
  part.right.assign(sound.right.begin() + first, sound.right.begin() + last);
  return part;
}

void tellSpectrum(const Stereo& sound) {
  std::vector<float> edges;
  for (int i = 0; i <= 8; ++i) edges.push_back(62.5f * std::exp2(static_cast<float>(i)));
  auto bands = bandsOf(sound, edges);
  std::printf("octaves from 62 Hz, dB     ");
  for (float band : bands) std::printf("%6.1f", band - *std::ranges::max_element(bands));
  // Bands 1 and 7 are six octaves apart. Each band is twice as wide as the one before and so
  // gathers 3 dB more from even noise, which is added back: a difference of 9 dB gives 1.5 + 3 =
  // 4.5.
  std::printf("\nfall per octave, dB        %6.1f   (4.5)\n", (bands[1] - bands[7]) / 6 + 3);
}

}  // namespace

void measure(const Song& song, const std::string& file) {
  std::vector<float> edges = {800, 2000};
  float voices = 0, band = 0;
  std::printf("instrument    LUFS\n");
  auto rendered = mix(song, [&](const std::string& name, const Stereo& sound) {
    // Decibels can't be added, so each instrument's level between 800 and 2000 Hz goes back to
    // power before it joins the sum of the voices or of the band.
    std::printf("%-12s %5.1f\n", name.c_str(), loudness(sound));
    (song.instruments.at(name).voices > 0 ? voices : band) += std::pow(10.f, bandsOf(sound, edges)[0] / 10);
  });
  Stereo sound(rendered.samples.size() / 2);
  double both = 0, left = 0, right = 0;
  float peak = 0;
  for (std::size_t i = 0; i < sound.frames(); ++i) {
    float l = sound.left[i] = rendered.samples[2 * i], r = sound.right[i] = rendered.samples[2 * i + 1];
    // For the likeness of the sides: the same signal on both gives 1, unrelated ones about 0,
    // opposite ones -1.
    both += l * r, left += l * l, right += r * r;
    peak = std::max({peak, std::abs(l), std::abs(r)});
  }
  std::printf("\npart          from    LUFS\n");
  for (std::size_t i = 0; i < song.parts.size(); ++i) {
    // A part lasts until the next one starts, the last until the end of the song.
    double end = i + 1 < song.parts.size() ? song.parts[i + 1].start : song.end;
    std::printf("%-12s %6.2f  %5.1f\n", song.parts[i].name.c_str(), song.parts[i].start,
                loudness(cut(sound, song.parts[i].start, end)));
  }
  float heard = loudness(sound), decibels = 20 * std::log10(peak);
  std::printf("end          %6.2f\n\n", song.end);
  std::printf("loudness, LUFS             %6.1f\npeak, dB                   %6.1f\n", heard, decibels);
  std::printf("peak over loudness, dB     %6.1f   (8 to 11)\n", decibels - heard);
  std::printf("left and right alike       %6.2f   (0.3 to 0.8)\n", both / std::sqrt(left * right + 1e-9));
  if (voices > 0)
    std::printf("voices over band at 1 kHz  %6.1f   (0 to 5)\n", 10 * std::log10(voices / band));
  tellSpectrum(sound);

  if (!file.empty()) writeWave(rendered, file);
}

void writeWave(const platform::Rendered& rendered, const std::string& file) {
  SF_INFO info{};
  info.channels = 2, info.samplerate = kRate, info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
  SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
  if (!out) throw std::runtime_error("can't write " + file);
  // The library counts frames here, and a frame is two samples.
  sf_writef_float(out, rendered.samples.data(), static_cast<sf_count_t>(rendered.samples.size() / 2));
  sf_close(out);
}

}  // namespace music
