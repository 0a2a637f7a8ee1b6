#pragma once

#include "platform/core/math.h"

namespace Vexa::Common {

// The way from one colour to another.
struct ColourFade {
  platform::Color from{0, 0, 0, 0}, to{0, 0, 0, 0};
  float seconds = 0, passed = 0;

  bool isOver() const { return passed >= seconds; }
  // Goes on by that time; the colour that it has reached.
  platform::Color advance(float delta) {
    passed += delta;
    float part = isOver() ? 1 : passed / seconds;
    auto mix = [part](float a, float b) { return a + (b - a) * part; };
    return isOver()
               ? to
               : platform::Color{mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
  }
};

}  // namespace Vexa::Common
