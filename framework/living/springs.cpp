/*
 * Makes strands lag behind head and hips and swing back. A step takes how far these moved since
 * the last call, shifts the strands the other way and lets damped springs pull them home in small
 * substeps.
 */
#include "framework/living/springs.h"

#include <algorithm>
#include <cmath>

namespace QRVFW::Living {
namespace {

// How stiff, how soon at rest, how heavy, how different from one to the next, how much air moves it.
struct Make {
  float stiff, damping, weight, differ, air;
};
constexpr Make kMakes[Springs::kKinds] = {
    {240, 9, 0.55f, 0.3f, 0.25f}, {58, 3.8f, 1.35f, 0.1f, 1.6f}, {110, 7, 0.8f, 0.08f, 0.5f}};
constexpr float kStep = 1 / 60.f;

}  // namespace

int Springs::kindOf(std::string_view name) {
  return name == "short" ? Short : name == "long" ? Long : name == "cloth" ? Cloth : -1;
}

void Springs::step(float head, float hips, float height, float seconds) {
  // On the first call, or after rest, there is no earlier place, so nothing counts as movement.
  float moved = knows_ ? head - head_ : 0, hipsMoved = knows_ ? hips - hips_ : 0,
        rose = knows_ ? height - height_ : 0;
  head_ = head, hips_ = hips, height_ = height, knows_ = true;
  seconds = std::min(seconds, 0.1f);
  // The 0.01 absorbs rounding: a frame of 1/60 stays one substep and 1/30 gives two. With the
  // limit above there are at most six.
  int steps = std::max(1, static_cast<int>(std::ceil(seconds / kStep - 0.01f)));
  float step = seconds / static_cast<float>(steps);
  for (int kind = 0; kind < kKinds; ++kind) {
    const Make& make = kMakes[kind];
    auto &places = places_[kind], &speeds = speeds_[kind];
    float root = (kind == Cloth ? hipsMoved : moved) * make.weight;
    for (int i = 0; i <= kCount; ++i) {
      auto at = static_cast<float>(i);
      float stiff = make.stiff * (1 + make.differ * std::sin(at * 2.4f));
      float air = make.air * std::sin(time_ * 1.15f + at * 0.5f);
      places[i] -= root;
      for (int j = 0; j < steps; ++j) {
        // Speed first, then place with the new speed; the other way round, a stiff spring would
        // gain energy and swing ever wider.
        speeds[i] -= (stiff * (places[i] - air) + make.damping * speeds[i]) * step;
        places[i] += speeds[i] * step;
      }
    }
    lifts_[kind] -= rose * make.weight * 0.6f;
    for (int j = 0; j < steps; ++j) {
      liftSpeeds_[kind] -= (make.stiff * lifts_[kind] + make.damping * 1.6f * liftSpeeds_[kind]) * step;
      lifts_[kind] += liftSpeeds_[kind] * step;
    }
  }
  time_ += seconds;
}

}  // namespace QRVFW::Living
