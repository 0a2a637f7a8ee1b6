/*
 * `awake()` looks for the nearest canvas if none is set, and `start()` then scales the object by
 * its size.
 */
#include "framework/ui/screen_adjuster.h"

KNOWN(QRVFW::uGUI::ScreenAdjuster)

namespace QRVFW::uGUI {

void ScreenAdjuster::awake() {
  if (!canvas) canvas = platform::Canvas::nearest(node());
  if (!canvas) remove();
}

void ScreenAdjuster::start() {
  platform::Vec2 factors = canvas->size() / platform::Vec2(baseWidth, baseHeight);
  // The larger factor covers both sides: 1280 by 1136 gives 2 and 1, so 2.
  float factor = std::max(factors.x, factors.y);
  node().setLocalScale(node().localScale() * platform::Vec3(factor, factor, 1));
}

}  // namespace QRVFW::uGUI
