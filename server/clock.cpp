#include "server/clock.h"

#include "platform/core/clock.h"

namespace server {
namespace {

std::int64_t deviceTime() {
  auto time = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
}

}  // namespace

std::int64_t now() {
  static const std::int64_t start = deviceTime();
  if (!platform::Clock::stepped()) return deviceTime() + clockLead;
  return start + static_cast<std::int64_t>(platform::Clock::real() * 1000) + clockLead;
}

}  // namespace server
