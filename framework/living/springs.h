#pragma once

#include <array>
#include <string_view>

namespace QRVFW::Living {

// Hair and cloth follow the head like pendulums, many side by side so that strands don't move as one.
class Springs {
 public:
  static constexpr int kCount = 10;
  enum Kind { Short, Long, Cloth, kKinds };
  static int kindOf(std::string_view name);  // -1: doesn't swing

  // Where the head and the hips are, in units of the figure.
  void step(float head, float hips, float height, float seconds);
  // As if nothing had moved, after a jump to another place.
  void rest() { *this = {}; }

  // How far each has swung to the right; one more than there are, for looking at two neighbours.
  const std::array<float, kCount + 1>& of(int kind) const { return places_[kind]; }
  float lift(int kind) const { return lifts_[kind]; }

 private:
  std::array<std::array<float, kCount + 1>, kKinds> places_{}, speeds_{};
  std::array<float, kKinds> lifts_{}, liftSpeeds_{};
  float head_ = 0, hips_ = 0, height_ = 0, time_ = 0;
  bool knows_ = false;
};

}  // namespace QRVFW::Living
