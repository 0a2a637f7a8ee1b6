/*
 * Pins down how the list of opened links is split, searched and erased, and how a local push is
 * replaced and removed by its id.
 */
#include "framework/device/native_plugin.h"

#include <gmock/gmock.h>

#include "platform/files/preferences.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/services/notifications.h"
#include "platform/values/date.h"

namespace QRVFW::Common::NativePlugin {
namespace {

using testing::ElementsAre;

TEST(CustomSchemeTest, KeepsLinksUntilTheyAreErased) {
  platform::ScratchData data;
  platform::Preferences::write("QrvfwCustomScheme", std::string("a://x;;plain;b://y"));
  // The empty piece between the two semicolons is dropped, so three entries remain of four.
  EXPECT_THAT(CustomScheme::GetURLSchemeList(), ElementsAre("a://x", "plain", "b://y"));
  EXPECT_EQ(CustomScheme::FindURLScheme("b"), "b://y");
  EXPECT_FALSE(CustomScheme::FindURLScheme("plain"));
  // Erasing needs the whole link; the scheme alone leaves all three entries in place.
  CustomScheme::EraseURLScheme("a");
  EXPECT_EQ(CustomScheme::GetURLSchemeNum(), 3);
  CustomScheme::EraseURLScheme("a://x");
  EXPECT_THAT(CustomScheme::GetURLSchemeList(), ElementsAre("plain", "b://y"));
}

TEST(LocalPushTest, CountsInTheDevicesTime) {
  auto& notices = platform::LocalNotificationService::get();
  constexpr std::int64_t kTime = 1'700'000'000'000;
  LocalPush::RegisterLocalPush(7, "first", {}, "");
  LocalPush::RegisterLocalPush(7, "AP", platform::dateTime(kTime, platform::TimeZone::Device), "bell");
  // Two calls with id 7 leave one notice, the second.
  ASSERT_EQ(notices.planned().size(), 1);
  EXPECT_EQ(notices.planned()[0].message, "AP");
  EXPECT_EQ(notices.planned()[0].time, kTime);
  // The service is shared, so the notice is taken out again.
  LocalPush::UnregisterLocalPush(7);
  EXPECT_TRUE(notices.planned().empty());
}

}  // namespace
}  // namespace QRVFW::Common::NativePlugin
