#include "framework/debug/tapper.h"

#include "framework/ui/testing/screen_test.h"
#include "platform/ui/canvas.h"

namespace QRVFW::uGUI {

class TapperTest : public ScreenTest {
 protected:
  // A button in the lower left corner, covered by its text.
  TapperTest() {
    using platform::Node;
    platform::Clock::stepReal(true);
    auto screen = Node::create("screen", Manager::Root());
    screen->add<platform::Canvas>();
    auto button = Node::create("button", screen);
    place(*button, {0, 0});
    button->add<platform::Button>()->onClick().add({button.get(), [this] { ++clicks; }});
    place(*Node::create("text", button), {0.5f, 0.5f});
    tapper = Node::create("tapper")->add<MonkeyTest>();
    tapper->onClick.add({tapper.get(), [this](int x, int y) { taps.emplace_back(x, y); }});
    frames(2);
  }

  static void place(platform::Node& node, platform::Vec2 anchor) {
    auto rect = node.add<platform::Rect>();
    rect->setAnchors(anchor, anchor);
    rect->setPivot(anchor);
    rect->setSizeDelta({200, 100});
    node.add<platform::TouchArea>();
  }

  int clicks = 0;
  std::vector<std::pair<int, int>> taps;
  platform::Ref<MonkeyTest> tapper;
};

TEST_F(TapperTest, ClicksWhatAFingerWouldReach) {
  MonkeyTest::Play(100, 50);
  EXPECT_EQ(clicks, 1);
  MonkeyTest::Play(600, 400);
  frames(1);
  EXPECT_TRUE(platform::Input::pointerDown()) << "a screen may wait for a press anywhere";
  frames(2);
  platform::InputModule::current()->setEnabled(false);
  MonkeyTest::Play(100, 50);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(taps.size(), 3u);
}

TEST_F(TapperTest, TapsAllOverTheScreenAtItsPace) {
  frames(30);
  EXPECT_TRUE(taps.empty());
  MonkeyTest::Setup(true, 0.2f);
  frames(300, 0.05f);  // fifteen seconds
  EXPECT_NEAR(taps.size(), 75, 16);
  for (auto [x, y] : taps) EXPECT_TRUE(x >= 0 && x < 1334 && y >= 0 && y < 750) << x << ' ' << y;
  auto [left, right] = std::ranges::minmax(taps);
  EXPECT_TRUE(left.first < 200 && right.first > 1134);
  MonkeyTest::Setup(true, 0.01f);
  taps.clear();
  frames(10);
  EXPECT_EQ(taps.size(), 10u) << "once a frame at most";
  MonkeyTest::Setup(false, 0.2f);
  frames(10);
  EXPECT_EQ(taps.size(), 10u);
}

}  // namespace QRVFW::uGUI
