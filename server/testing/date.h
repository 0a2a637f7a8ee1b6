#pragma once

#include "server/clock.h"

namespace server {

extern std::atomic<std::int64_t> dayLead;  // of clock.cpp

// Tests live through the same day whenever they run: events, weeks and birthdays change what a player sees.
inline void beginOnTestDay() {
  clockLead = dayLead = 0;
  dayLead = platform::unixMilliseconds({2026, 12, 24, 9}) - now();
}

}  // namespace server
