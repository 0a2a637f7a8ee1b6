/*
 * Converts between Unix milliseconds and calendar fields, and writes such fields by a pattern. To
 * get the fields of a zone, the point in time is shifted and then read as if it were UTC; Japan
 * has a fixed shift of nine hours, while the device's zone is asked of the C library. formatDate()
 * cuts the pattern into quoted text, escaped characters and runs of one letter, and part() writes
 * each run.
 */
#include "platform/values/date.h"

#include <chrono>
#include <ctime>

namespace platform {
namespace {
using namespace std::chrono;

constexpr milliseconds kJapan = 9h;

sys_time<milliseconds> pointOf(const DateTime& date) {
  return sys_days(year(date.year) / date.month / date.day) + hours(date.hour) + minutes(date.minute) +
         seconds(date.second) + milliseconds(date.millisecond);
}

// Flooring instead of truncating keeps the clock positive before 1970: -1 ms is 23:59:59.999 on
// 1969-12-31.
DateTime atPoint(sys_time<milliseconds> time) {
  auto midnight = floor<days>(time);
  year_month_day day(midnight);
  hh_mm_ss clock(time - midnight);
  return {int(day.year()),
          static_cast<int>(unsigned(day.month())),
          static_cast<int>(unsigned(day.day())),
          static_cast<int>(clock.hours().count()),
          static_cast<int>(clock.minutes().count()),
          static_cast<int>(clock.seconds().count()),
          static_cast<int>(clock.subseconds().count())};
}

std::string digits(int value, std::size_t least) {
  std::string text = std::to_string(value);
  return text.size() < least ? text.insert(0, least - text.size(), '0') : text;
}

std::string part(const DateTime& date, char letter, std::size_t count) {
  constexpr const char* kWeekdays[] = {"日", "月", "火", "水", "木", "金", "土"};
  switch (letter) {
    case 'y': return count > 2 ? digits(date.year, count) : digits(date.year % 100, count);
    case 'M': return count < 3 ? digits(date.month, count) : std::to_string(date.month) + "月";
    case 'd':
      if (count < 3) return digits(date.day, count);
      return std::string(kWeekdays[date.weekday()]) + (count > 3 ? "曜日" : "");
    case 'H': return digits(date.hour, count);
    // Hours 0 and 12 both give 12, and 13 gives 1.
    case 'h': return digits((date.hour + 11) % 12 + 1, count);
    case 'm': return digits(date.minute, count);
    case 's': return digits(date.second, count);
    // Cut, not rounded: 45 ms is "045", so "ff" gives 04; beyond three letters zeros follow.
    case 'f': return digits(date.millisecond, 3).append(count, '0').substr(0, count);
    case 't': return date.hour < 12 ? "午前" : "午後";
  }
  return std::string(count, letter);
}

}  // namespace

int DateTime::weekday() const {
  return static_cast<int>(std::chrono::weekday(sys_days(std::chrono::year(year) / month / day)).c_encoding());
}

DateTime dateTime(std::int64_t unixMilliseconds, TimeZone zone) {
  sys_time<milliseconds> time{milliseconds(unixMilliseconds)};
  if (zone == TimeZone::Japan) return atPoint(time + kJapan);
  if (zone == TimeZone::Utc) return atPoint(time);
  std::time_t whole = floor<seconds>(time).time_since_epoch().count();
  std::tm local{};
  localtime_r(&whole, &local);
  // This is the offset in force at that very moment, so summer time counts.
  return atPoint(time + seconds(local.tm_gmtoff));
}

std::int64_t unixMilliseconds(const DateTime& date, TimeZone zone) {
  auto time = pointOf(date).time_since_epoch();
  if (zone == TimeZone::Japan) return (time - kJapan).count();
  if (zone == TimeZone::Utc) return time.count();
  std::tm local{};
  local.tm_year = date.year - 1900, local.tm_mon = date.month - 1, local.tm_mday = date.day;
  // -1 lets mktime() find out whether summer time applies. It counts whole seconds, so the
  // milliseconds are added afterwards.
  local.tm_hour = date.hour, local.tm_min = date.minute, local.tm_sec = date.second, local.tm_isdst = -1;
  return std::int64_t{std::mktime(&local)} * 1000 + date.millisecond;
}

std::string formatDate(const DateTime& date, std::string_view pattern) {
  std::string text;
  for (std::size_t at = 0; at < pattern.size();) {
    char c = pattern[at];
    if (c == '\'' || c == '"') {
      // A quote that isn't closed runs to the end of the pattern.
      std::size_t end = std::min(pattern.find(c, at + 1), pattern.size());
      text += pattern.substr(at + 1, end - at - 1);
      at = end + 1;
    } else if (c == '\\' && at + 1 < pattern.size()) {
      text += pattern[at + 1];
      at += 2;
    } else {
      // A backslash at the very end lands here too and is written as itself.
      std::size_t end = std::min(pattern.find_first_not_of(c, at), pattern.size());
      text += part(date, c, end - at);
      at = end;
    }
  }
  return text;
}

}  // namespace platform
