#pragma once

#include <cstdint>
#include <utility>

namespace platform {

// The game's dice: one generator for all, which a test can seed. For the main thread, and for nothing that
// has to be secret.
class Random {
 public:
  static void seed(std::uint32_t seed);
  // From `from` up to, but without, `end`; `from` when nothing lies between.
  static int range(int from, int end);
  // Both ends can come.
  static float range(float from, float to) { return from + (to - from) * value(); }
  // From 0 to 1, both included.
  static float value();
  template <class List>
  static void shuffle(List& list) {
    for (int i = static_cast<int>(list.size()); i > 1; --i) std::swap(list[i - 1], list[range(0, i)]);
  }
};

}  // namespace platform
