#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

#include "platform/values/date.h"

namespace server {

// How far the server's clock is ahead, in milliseconds: tests wait for tomorrow with it.
inline std::atomic<std::int64_t> clockLead{0};

// In Unix milliseconds. Where the client's clock is stepped, as in headless runs, this one goes with it.
std::int64_t now();

constexpr std::int64_t kHour = 3'600'000, kDay = 24 * kHour;

// What limits and missions count by. Days begin at midnight in Japan, weeks on Monday.
enum class Range { Total = 1, Day, Week, Month };
constexpr Range kRanges[] = {Range::Total, Range::Day, Range::Week, Range::Month};

// The number of the day, week or month that it is; 0 for the whole time.
inline int period(Range range, std::int64_t time = now()) {
  int day = static_cast<int>((time + 9 * kHour) / kDay);
  platform::DateTime date = platform::dateTime(time);
  switch (range) {
    case Range::Day: return day;
    case Range::Week: return (day + 3) / 7;
    case Range::Month: return date.year * 12 + date.month - 1;
    default: return 0;
  }
}
// When the day or week ends; 0 for the whole time.
inline std::int64_t endOf(Range range) {
  std::int64_t day = period(Range::Day) + 1;
  if (range == Range::Week) day = period(Range::Week) * 7 + 4;
  return range == Range::Day || range == Range::Week ? day * kDay - 9 * kHour : 0;
}

}  // namespace server
