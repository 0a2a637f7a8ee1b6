#pragma once

#include <vector>

#include "framework/living/acting.h"
#include "framework/living/figure.h"
#include "framework/living/springs.h"

namespace QRVFW::Living {

// How head and body stand at a moment: points are turned in space and seen from the front again.
class Stance {
 public:
  explicit Stance(const Values& values);

  // From a place on the figure at rest, y downwards, to where it is now.
  platform::Vec2 onHead(float x, float y, float depth, float ball = 0) const {
    float ahead = x * (turn_.x + ball * (1 - turn_.x)) + depth * turn_.y,
          near = depth * turn_.x - x * turn_.y;
    float down = kEyes + (y - kEyes) * nod_.x + near * nod_.y;
    float dx = ahead, dy = down - kNeck;
    return headShift_ + platform::Vec2(dx * tilt_.x - dy * tilt_.y, dx * tilt_.y + dy * tilt_.x);
  }
  platform::Vec2 onBody(const Figure::Point& point, float x, float y, float depth) const {
    x = (x * bodyTurn_.x + depth * bodyTurn_.y) * (1 + 0.006f * breath_ * point.chest);
    y -= rise_ * point.chest;
    return lean(x, y, point.shoulders, point.weight);
  }

 private:
  static constexpr float kEyes = 8, kNeck = 96;
  static constexpr float kWaist = 375, kFeet = 700;
  platform::Vec2 lean(float x, float y, float shoulders, float weight) const {
    // The shoulders tilt against the hips, the weight rests on one leg, all leans from below.
    float tilt = shoulders * shoulderTilt_;
    float dx = x - (y - kWaist) * tilt + weight * hipShift_ + sway_, dy = y + x * tilt - kFeet;
    return {dx * lean_.x - dy * lean_.y, kFeet + dx * lean_.y + dy * lean_.x};
  }

  platform::Vec2 turn_, nod_, tilt_, bodyTurn_, lean_;  // cosine and sine
  float breath_, rise_, shoulderTilt_, hipShift_, sway_;
  platform::Vec2 headShift_;
};

// All points of a figure at a moment, kColumns numbers for each: x and y, upwards; the room above and below
// that lids and lips leave; the opacity.
struct Points {
  static constexpr int kColumns = 5;
  static void move(const Figure& figure, const Values& values, const Springs& springs,
                   std::vector<float>& into);
};

}  // namespace QRVFW::Living
