/*
 * Sets up the developers' panel with a real menu and tapper, and checks what two of its toggles do
 * to the screen.
 */
#include "game/debug/menu_util.h"

#include "framework/debug/menu.h"
#include "framework/debug/tapper.h"
#include "framework/ui/testing/screen_test.h"
#include "game/debug/touch_outline.h"
#include "platform/ui/canvas.h"

using QRVFW::DebugMenu::Manager;
using QRVFW::uGUI::MonkeyTest;

class DebugMenuUtilTest : public QRVFW::uGUI::ScreenTest {};

TEST_F(DebugMenuUtilTest, TogglesTapTheScreenAndShowWhatCanBeTouched) {
  DebugMenuUtil::Setup();  // there is no menu yet
  platform::Node::create("menu")->add<Manager>();
  platform::Node::create("tapper")->add<MonkeyTest>();
  // The second call must not double anything: three toggles and two buttons make the five children
  // expected below.
  for (int i = 0; i < 2; ++i) DebugMenuUtil::Setup();
  auto panel = Manager::RootPanel()->findChildPanel("ツール");
  ASSERT_TRUE(panel);
  EXPECT_EQ(panel->children().size(), 5u);
  auto toggle = [&](const char* title, bool on) {
    std::dynamic_pointer_cast<QRVFW::DebugMenu::Toggle>(panel->findChildControl(title))->Value(on);
    frames(2);
  };

  toggle("でたらめにタップする", true);
  EXPECT_TRUE(MonkeyTest::playing());
  toggle("でたらめにタップする", false);
  EXPECT_FALSE(MonkeyTest::playing());

  auto area = platform::Node::create("area", QRVFW::uGUI::Manager::Root());
  area->add<platform::Canvas>()->setCamera(QRVFW::uGUI::Manager::CameraUI());
  area->add<platform::TouchArea>();
  toggle("タッチできる場所を表示する", true);
  auto lines = QRVFW::uGUI::Manager::Root()->componentBelow<DebugUILine>();
  ASSERT_TRUE(lines);
  // Six vertices for each edge, so 24 here; an area more or less would change the number.
  EXPECT_EQ(lines->mesh().vertices.size(), 4u * 6) << "four edges of one area";
  toggle("タッチできる場所を表示する", false);
  // The reference empties itself when its node is removed, which is what shows that the outlines
  // are gone.
  EXPECT_FALSE(lines);
}
