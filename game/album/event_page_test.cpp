/*
 * Checks how termText writes a term across two years and one within a single year.
 */
#include "game/album/event_page.h"

#include <gtest/gtest.h>

#include "framework/core/time.h"

namespace Vexa::Scenes::EpisodeChapter::UI {
namespace {

TEST(EventPage, WritesTheYearOnceWhereOneIsEnough) {
  auto term = [](platform::DateTime first, platform::DateTime last) {
    return EventEpisodeChapter::termText(platform::unixMilliseconds(first), platform::unixMilliseconds(last));
  };
  // At noon, a time zone shift of less than twelve hours leaves the dates as they are.
  EXPECT_EQ(term({2019, 12, 20, 12}, {2020, 1, 10, 12}), "2019/12/20～2020/01/10");
  EXPECT_EQ(term({2020, 1, 1, 12}, {2020, 1, 10, 12}), "2020/01/01～01/10");
}

}  // namespace
}  // namespace Vexa::Scenes::EpisodeChapter::UI
