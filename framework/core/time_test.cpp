/*
 * Checks the choice of the middle sample, dates in their zones, and the manager's clock after one
 * reply. Times are given outright or stepped by frames, so the results are exact milliseconds.
 */
#include "framework/core/time.h"

#include <gmock/gmock.h>

namespace QRVFW::Common::Time {
namespace {

TEST(NetworkTimeTest, TheMiddleSampleCounts) {
  NetworkTime time;
  EXPECT_FALSE(time.available());
  // Before the first sample the lead is all zeros, so the seconds since the launch come back as
  // milliseconds.
  EXPECT_EQ(time.clientTime(1.5f), 1500);
  // Each sample says what the time is at 10 s; the last column is what counts then.
  const std::pair<int, int> samples[] = {{700, 700}, {100, 700}, {300, 300}, {200, 300},
                                         {600, 300}, {400, 400}, {500, 400}, {450, 450}};
  for (auto [sample, lead] : samples) {
    time.AddResponseTime(1'000'000 + sample, 0, 10);
    EXPECT_EQ(time.clientTime(10), 1'000'000 + lead) << sample;
  }
}

TEST(UnixTimeTest, DatesAreJapanese) {
  // One second after the epoch is nine hours later in Japan, hence 09:00:01.
  EXPECT_EQ(UnixTime::ConvertDateTimeString(1000, "yyyy/MM/dd  HH:mm:ss dddd"),
            "1970/01/01  09:00:01 木曜日");
  EXPECT_EQ(UnixTime::ConvertDateTimeString(1000, "HH:mm", TimeLocale::GMT), "00:00");
  EXPECT_EQ(UnixTime::ConvertDateTimeString(0, "HH:mm"), "");
  // ConvertUnixTime assumes the device's zone, so the date has to be made with Local to come back
  // as 1500.
  EXPECT_EQ(UnixTime::ConvertUnixTime(UnixTime::ConvertDateTime(1500, TimeLocale::Local)), 1500);
}

TEST(TimeManagerTest, FollowsTheServerFromItsReplies) {
  platform::Clock::stepReal(true);
  platform::Loop::frame(3);
  platform::Node::create("time")->add<Manager>();
  platform::Loop::frame(10);
  Manager::AddResponseTime(1'000'000, 0.4f);
  platform::Loop::frame(2);
  // Half of the 0.4 s round trip adds 200 ms and the frame since then 2000 ms.
  EXPECT_EQ(Manager::clientTime(), 1'002'200);
  EXPECT_EQ(Manager::clientUnixTime(), 1'002);
  platform::Loop::reset();
}

}  // namespace
}  // namespace QRVFW::Common::Time
