#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

namespace platform {

// The lower 32 bits of a result that was computed in 64: wrapped(std::int64_t{hash} * 31 + value).
constexpr std::int32_t wrapped(std::int64_t value) { return static_cast<std::int32_t>(value); }

// Rounds to so many decimals, halves to the even neighbour, in the precision of the value.
template <std::floating_point T>
T roundEven(T value, int decimals = 0) {
  T scale = 1;
  while (decimals-- > 0) scale *= 10;
  return std::nearbyint(value * scale) / scale;
}

// The whole part; the nearest possible number when it is too large, 0 for no number.
template <std::floating_point T>
constexpr int truncated(T value) {
  using Limits = std::numeric_limits<int>;
  if (value != value) return 0;
  if (value >= -static_cast<T>(Limits::min())) return Limits::max();
  if (value <= static_cast<T>(Limits::min())) return Limits::min();
  return static_cast<int>(value);
}
// The nearest whole number, halves to the even one.
template <std::floating_point T>
int nearest(T value) {
  return truncated(roundEven(value));
}

}  // namespace platform
