#pragma once

#include "framework/living/acting.h"
#include "framework/living/figure.h"

namespace QRVFW::Living {

// A face at a moment: lids and lips are curves, and what lies between them is cut off beyond.
class Face {
 public:
  static constexpr float kFree = 1000;  // room that nothing takes away
  struct Point {
    platform::Vec2 place;
    float above, below, opacity;
  };

  Face(const Figure::Lids& lids, const Values& values);
  // A point of a feature, seen from the middle of it as on the right side.
  Point bend(const Figure::Layer& layer, const Figure::Point& point) const;

 private:
  static constexpr int kLipSamples = 25;
  using Lips = std::array<float, kLipSamples>;
  Point bendEye(const Figure::Layer& layer, float x, float y) const;
  Point bendMouth(Figure::Bend bend, float x, float y) const;

  const Figure::Lids& lids_;
  const Values& values_;
  struct Eye {
    Figure::Lid upper, lower;
    float there;   // what only an open eye shows
    float lashes;  // how far they stand up
  } eyes_[2];      // left, right
  Lips upperLip_, lowerLip_;
  float wide_;
  platform::Vec2 brow_;  // cosine and sine of their turn
};

}  // namespace QRVFW::Living
