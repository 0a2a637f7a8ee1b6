#pragma once

#include <vector>

namespace music {

// A discrete Fourier transform of a power of two. Real and imaginary parts stand apart, so that the compiler
// can work on several values at once.
class Fourier {
 public:
  explicit Fourier(std::size_t size);
  std::size_t size() const { return size_; }
  // In place. Backwards is the same with the parts swapped, and `size` times too loud.
  void run(std::vector<float>& real, std::vector<float>& imaginary);
  void back(std::vector<float>& real, std::vector<float>& imaginary) { run(imaginary, real); }

 private:
  std::size_t size_;
  std::vector<float> cosines_, sines_, real_, imaginary_;
};

}  // namespace music
