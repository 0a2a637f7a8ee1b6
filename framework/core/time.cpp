/*
 * Turns Unix milliseconds into dates of a chosen zone, and estimates the server's clock as the
 * middle one of its sorted samples.
 */
#include "framework/core/time.h"

KNOWN(QRVFW::Common::Time::Manager)

namespace QRVFW::Common::Time {

platform::DateTime UnixTime::ConvertDateTime(std::int64_t time, TimeLocale locale) {
  if (locale == TimeLocale::Default) locale = defaultLocale;
  return platform::dateTime(time, locale == TimeLocale::GMT     ? platform::TimeZone::Utc
                                  : locale == TimeLocale::Local ? platform::TimeZone::Device
                                                                : platform::TimeZone::Japan);
}

std::string UnixTime::ConvertDateTimeString(std::int64_t time, std::string_view format, TimeLocale locale) {
  return time < 1 ? "" : platform::formatDate(ConvertDateTime(time, locale), format);
}

void NetworkTime::AddResponseTime(std::int64_t serverTime, float responseInterval, float access) {
  infos_.push_back({serverTime, responseInterval, access});
  // Samples taken at different times are compared by what each says of the same moment, that of
  // the new one.
  std::ranges::stable_sort(infos_, {}, [access](const ResponseTimeInfo& info) { return info.at(access); });
  // The seventh sample brings the list back to five by dropping the highest and lowest estimates,
  // whatever their age. The middle is then index 2; with six samples it is index 3, the upper of
  // the two.
  if (infos_.size() >= NUM_INFOS + 2) {
    infos_.pop_back();
    infos_.erase(infos_.begin());
  }
  lead_ = infos_[infos_.size() / 2];
}

}  // namespace QRVFW::Common::Time
