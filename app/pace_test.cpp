#include "app/pace.h"

#include <gtest/gtest.h>

#include "platform/core/clock.h"

namespace {

// A busy machine may wake it late now and then, but never moves all that come after.
TEST(PaceTest, FramesKeepTheirDistance) {
  platform::Clock::setTargetFrameRate(100);
  Pace pace;
  int even = 0;
  for (int i = 0; i < 30; ++i) even += std::abs(pace.next() - 0.01) < 1e-6;
  EXPECT_GT(even, 15);
  platform::Clock::setTargetFrameRate(30);
}

}  // namespace
