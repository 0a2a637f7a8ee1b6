#include "platform/core/clock.h"

#include <chrono>

namespace platform {

double Clock::real() {
  if (stepped_) return unscaledTime_;
  static const auto start = std::chrono::steady_clock::now();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Clock::advance(float seconds) {
  unscaledDelta_ = seconds;
  delta_ = seconds * scale_;
  unscaledTime_ += seconds;
  time_ += delta_;
  ++frame_;
}

void Clock::reset() {
  delta_ = unscaledDelta_ = 0;
  scale_ = 1;
  time_ = unscaledTime_ = 0;
  frame_ = 0;
  targetFrameRate_ = 30;
  stepped_ = false;
}

}  // namespace platform
