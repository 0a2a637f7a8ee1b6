#include "server/clock.h"

#include "platform/core/clock.h"

namespace server {

// How far the day that tests live through is ahead of the device's, in milliseconds.
std::atomic<std::int64_t> dayLead{0};

namespace {

std::int64_t deviceTime() {
  auto time = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
}

}  // namespace

std::int64_t now() {
  static const std::int64_t start = deviceTime();
  std::int64_t lead = dayLead + clockLead;
  if (!platform::Clock::stepped()) return deviceTime() + lead;
  return start + static_cast<std::int64_t>(platform::Clock::real() * 1000) + lead;
}

}  // namespace server
