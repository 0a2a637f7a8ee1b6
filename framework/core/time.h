#pragma once

#include "framework/core/singleton.h"
#include "platform/values/date.h"

namespace QRVFW::Common::Time {

enum class TimeLocale { Default = -1, JST = 0, GMT = 1, Local = 2 };

// Unix milliseconds as dates and back.
struct UnixTime {
  static inline TimeLocale defaultLocale = TimeLocale::JST;
  static platform::DateTime ConvertDateTime(std::int64_t time, TimeLocale locale = TimeLocale::Default);
  // Empty for a time that isn't set. The patterns are those of platform::formatDate.
  static std::string ConvertDateTimeString(std::int64_t time, std::string_view format,
                                           TimeLocale locale = TimeLocale::Default);
  static std::int64_t ConvertUnixTime(const platform::DateTime& date,
                                      platform::TimeZone zone = platform::TimeZone::Device) {
    return platform::unixMilliseconds(date, zone);
  }
};

// The server's clock as replies have told it. Of the last samples the middle one counts, so that a slow
// reply doesn't move the time.
class NetworkTime {
 public:
  // `access` is when the sample is taken, in seconds since the launch; the server's time was read half a
  // round trip earlier.
  void AddResponseTime(std::int64_t serverTime, float responseInterval, float access);
  std::int64_t clientTime(float now) const { return lead_.at(now); }
  bool available() const { return !infos_.empty(); }

 private:
  static constexpr std::size_t NUM_INFOS = 5;  // left after the two extremes have gone
  struct ResponseTimeInfo {
    std::int64_t serverTime = 0;  // Unix milliseconds
    float responseInterval = 0, access = 0;
    std::int64_t at(float now) const {
      return serverTime + static_cast<std::int64_t>((responseInterval * 0.5f + (now - access)) * 1000);
    }
  };
  std::vector<ResponseTimeInfo> infos_;  // by their estimates
  ResponseTimeInfo lead_;
};

// The clock that every countdown and date on screen follows. Replies that carry "server_time" correct it:
//   float asked = Manager::realtimeSinceLaunch();
//   ... Manager::AddResponseTime(reply->server_time, Manager::realtimeSinceLaunch() - asked);
class Manager : public Singleton<Manager> {
 public:
  // Goes on while the device sleeps, and isn't moved by setting the device's clock.
  static float realtimeSinceLaunch() {
    return static_cast<float>(platform::Clock::real() - Instance()->start_);
  }
  static std::int64_t frameCountSinceStartup() { return Instance()->frames_; }
  // The server's time now, in Unix milliseconds.
  static std::int64_t clientTime() { return Instance()->networkTime_.clientTime(realtimeSinceLaunch()); }
  static std::int64_t clientUnixTime() { return clientTime() / 1000; }
  static platform::DateTime GetDateTime() { return UnixTime::ConvertDateTime(clientTime()); }
  static void AddResponseTime(std::int64_t serverTime, float responseInterval) {
    AddResponseTime(serverTime, responseInterval, realtimeSinceLaunch());
  }
  // For a reply that came earlier, at `access` seconds since the launch.
  static void AddResponseTime(std::int64_t serverTime, float responseInterval, float access) {
    Instance()->networkTime_.AddResponseTime(serverTime, responseInterval, access);
  }

  void update() override { ++frames_; }

 private:
  NetworkTime networkTime_;
  double start_ = platform::Clock::real();
  std::int64_t frames_ = 0;
};

}  // namespace QRVFW::Common::Time
