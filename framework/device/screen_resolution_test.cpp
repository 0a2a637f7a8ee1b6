/*
 * Asks for half the resolution before the first size is recorded and expects both sizes to be
 * reported in order.
 */
#include "framework/device/screen_resolution.h"

#include <gmock/gmock.h>

#include "platform/render/window.h"

namespace QRVFW::Common::ScreenResolution {
namespace {

using namespace platform;
using testing::ElementsAre;

TEST(ScreenResolutionTest, IsLoweredOnceTheFirstSizeIsKnown) {
  Loop::reset();
  auto screen = Node::create("screen")->add<Manager>();
  std::vector<std::string> sizes;
  screen->onScreenResolutionChanged.add(Callback<int, int>::always(
      [&](int width, int height) { sizes.push_back(std::to_string(width) + "x" + std::to_string(height)); }));
  screen->SetResolutionScale(0.5f);
  EXPECT_EQ(screen->CurrentWidthScale(), 0);
  // Ten frames make 0.5 seconds, enough to pass the wait of 0.2 seconds before the size is
  // recorded.
  for (int i = 0; i < 10; ++i) Loop::frame(0.05f);
  EXPECT_THAT(sizes, ElementsAre("1334x750", "667x375"));
  EXPECT_EQ(screen->SafeArea(), (Box{0, 0, 667, 375}));
  // Restores the window that all tests share.
  Window::setDrawnSize({1334, 750});
  Loop::reset();
}

}  // namespace
}  // namespace QRVFW::Common::ScreenResolution
