/*
 * Small components for test templates that log or turn their object every frame.
 */
#include "game/debug/turning.h"

#include <cstdio>

#include "platform/core/clock.h"
#include "platform/core/node.h"

KNOWN(TransformLogger)
KNOWN(RotateTest)
KNOWN(ScrollTest)

void TransformLogger::update() {
  auto text = [](platform::Vec3 v) {
    char written[96];
    std::snprintf(written, sizeof written, "(%.1f, %.1f, %.1f)", v.x, v.y, v.z);
    return std::string(written);
  };
  platform::Log::info("Transform:" + text(node().localPosition()) + text(node().localScale()));
}

void RotateTest::update() {
  m_time += platform::Clock::delta();
  // Computed from the total time, not added to the last angle: 90 after two seconds gives 180.
  node().setLocalEuler({0, 0, m_val * m_time});
}

void ScrollTest::update() {
  m_time += platform::Clock::delta();
  node().setLocalEuler({0, m_val * m_time, 0});
}
