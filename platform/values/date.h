#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

enum class TimeZone { Japan, Utc, Device };

// A day and time as a calendar and a clock show them.
struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
  auto operator<=>(const DateTime&) const = default;
  int weekday() const;  // 0: Sunday
};

DateTime dateTime(std::int64_t unixMilliseconds, TimeZone zone = TimeZone::Japan);
std::int64_t unixMilliseconds(const DateTime& date, TimeZone zone = TimeZone::Japan);

// Writes a date by a pattern: y year, M month, d day, H hour, h hour of the half day, m minute, s second, f
// fraction, as many letters as digits; "tt" is 午前 or 午後, "ddd" the weekday's sign, "dddd" its name.
// Anything else stands as it is, and so do letters in quotes or behind a backslash: "yyyy/MM/dd HH:mm",
// "M月d日(ddd)". A span of time is written as a time in UTC: formatDate(dateTime(left, TimeZone::Utc),
// "m:ss").
std::string formatDate(const DateTime& date, std::string_view pattern);

}  // namespace platform
