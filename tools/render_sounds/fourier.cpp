/*
 * Computes the transform in rounds of radix 4, followed by one of radix 2 if the size is twice a
 * power of four. Each round reads the caller's vectors, writes the object's own buffers and swaps
 * the two, which leaves the values in order without a reordering step at the end. Both vectors
 * must hold `size` values, and because of the shared buffers one Fourier serves one thread at a
 * time.
 */
#include "fourier.h"

#include <numbers>

namespace music {
namespace {

// One round of radix 4: `count` butterflies, each on `stride` neighbours, from x to y in their final order.
struct Round {
  // `count` times `stride` is always a quarter of the size: 16 values take a round of 4 and 1,
  // then one of 1 and 4.
  std::size_t count, stride, turn;  // turn: steps of the table for one butterfly
  const float *cosines, *sines;
  const float *xr, *xi;
  float *yr, *yi;

  // With a fixed stride the compiler knows how much it can do at once.
  template <std::size_t kStride = 0>
  void runAll() const {
    for (std::size_t p = 0; p < count; ++p) run(p, kStride ? kStride : stride);
  }
  [[gnu::always_inline]] void run(std::size_t p, const std::size_t s) const {
    // The minus makes the transform run forwards. As p * turn stays below a quarter of the size,
    // even three times that stays within the table.
    const float c1 = cosines[p * turn], s1 = -sines[p * turn];
    const float c2 = cosines[2 * p * turn], s2 = -sines[2 * p * turn];
    const float c3 = cosines[3 * p * turn], s3 = -sines[3 * p * turn];
    // The four inputs lie a quarter of the size apart, but the outputs side by side in blocks of
    // `s`. That is why x and y must not overlap, as __restrict promises.
    const float *ar = xr + s * p, *ai = xi + s * p;
    const float *br = ar + s * count, *bi = ai + s * count, *cr = br + s * count, *ci = bi + s * count;
    const float *dr = cr + s * count, *di = ci + s * count;
    float* __restrict to = yr + 4 * s * p;
    float* __restrict ti = yi + 4 * s * p;
    for (std::size_t q = 0; q < s; ++q) {
      float sumR = ar[q] + cr[q], sumI = ai[q] + ci[q], offR = ar[q] - cr[q], offI = ai[q] - ci[q];
      float addR = br[q] + dr[q], addI = bi[q] + di[q], subR = br[q] - dr[q], subI = bi[q] - di[q];
      to[q] = sumR + addR, ti[q] = sumI + addI;
      // Adds b - d times -i, which needs no multiplication: the parts change places and one
      // changes its sign. The fourth output uses +i in the same way.
      float r = offR + subI, i = offI - subR;
      to[q + s] = r * c1 - i * s1, ti[q + s] = r * s1 + i * c1;
      r = sumR - addR, i = sumI - addI;
      to[q + 2 * s] = r * c2 - i * s2, ti[q + 2 * s] = r * s2 + i * c2;
      r = offR - subI, i = offI + subR;
      to[q + 3 * s] = r * c3 - i * s3, ti[q + 3 * s] = r * s3 + i * c3;
    }
  }
};

}  // namespace

Fourier::Fourier(std::size_t size)
    : size_(size), cosines_(size), sines_(size), real_(size), imaginary_(size) {
  // One full turn in `size` steps, computed in double so that errors don't grow with i. With 8
  // steps, entry 2 stands for 90 degrees.
  for (std::size_t i = 0; i < size; ++i) {
    double angle = 2 * std::numbers::pi * static_cast<double>(i) / static_cast<double>(size);
    cosines_[i] = static_cast<float>(std::cos(angle)), sines_[i] = static_cast<float>(std::sin(angle));
  }
}

void Fourier::run(std::vector<float>& real, std::vector<float>& imaginary) {
  std::size_t left = size_, stride = 1;
  for (; left >= 4; left /= 4, stride *= 4) {
    // `turn` equals the stride, because a round over `left` points needs angles of 1/left of a
    // turn, and size / left is `stride` steps of the table.
    Round round{left / 4,    stride,           stride,       cosines_.data(),  sines_.data(),
                real.data(), imaginary.data(), real_.data(), imaginary_.data()};
    stride == 1 ? round.runAll<1>() : stride == 4 ? round.runAll<4>() : round.runAll();
    // Puts the result back into the caller's vectors, however many rounds there are. Only the
    // storage changes hands, so pointers into the vectors taken before the call no longer lead to
    // the result.
    real.swap(real_), imaginary.swap(imaginary_);
  }
  if (left < 2) return;
  // Two are left, and no turning is needed. For size 8 one round has run and the stride is 4, so
  // this joins 0 with 4, 1 with 5 and so on. `r` and `i` keep the first value, which is
  // overwritten before its last use.
  for (std::size_t q = 0; q < stride; ++q) {
    float r = real[q], i = imaginary[q];
    real[q] = r + real[q + stride], imaginary[q] = i + imaginary[q + stride];
    real[q + stride] = r - real[q + stride], imaginary[q + stride] = i - imaginary[q + stride];
  }
}

}  // namespace music
