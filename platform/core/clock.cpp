#include "platform/core/clock.h"

#include <ctime>

namespace platform {
namespace {

// Seconds since the device started, its sleep included; setting its clock doesn't move them.
double sinceBoot() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + now.tv_nsec * 1e-9;
}

}  // namespace

double Clock::real() {
  if (stepped_) return unscaledTime_;
  static const double start = sinceBoot();
  return sinceBoot() - start;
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
  time_ = 0;
  unscaledTime_ = 0;
  frame_ = 0;
  targetFrameRate_ = 30;
  stepped_ = false;
}

}  // namespace platform
