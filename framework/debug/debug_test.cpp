/*
 * Drives the debug menu as a user would and checks what it shows and reports. Most tests put a
 * ScriptedGui in place of the widgets: it presses, types or pulls what its fields say during the
 * next frame and records what was drawn. The last test uses the true widgets, with touches at
 * screen positions. FitGUI's sizes and the menu's callbacks are static, so tests set or clear them
 * themselves.
 */
#include <gtest/gtest.h>

#include "framework/debug/fit_gui.h"
#include "framework/debug/menu.h"
#include "framework/debug/testing/scripted_gui.h"
#include "framework/ui/testing/screen_test.h"

namespace QRVFW::DebugMenu {

using Common::FitGUI;

// An open menu on a screen as large as its reference.
class DebugMenuTest : public uGUI::ScreenTest {
 protected:
  DebugMenuTest() {
    menu = platform::Node::create("menu")->add<Manager>();
    FitGUI::Initialize(1334, 750, 20, 16, 24, 0, 0);
    Manager::Show(true);
  }
  // onShow is static and would outlive the test, with whatever its handler captured.
  ~DebugMenuTest() override { Manager::onShow = {}; }
  void press(const std::string& text) {
    gui.pressed = text;
    frames(1);
    EXPECT_EQ(gui.pressed, "") << "nothing says " << text;
    frames(1);
  }

  Common::ScriptedGui gui;
  platform::Ref<Manager> menu;
};

TEST(FitGui, FontsNeverShrink) {
  struct Case {
    int width, height;
    float ratio, ratioWidth, ratioHeight;
  };
  // The common ratio is the smaller of the two, but not below 1: 2160 by 2880 against 1080 by 1920
  // gives 2 and 1.5, hence 1.5, while half the size gives 1.
  for (Case screen :
       {Case{1080, 2400, 1, 1, 1.25f}, {540, 960, 1, 0.5f, 0.5f}, {2160, 2880, 1.5f, 2, 1.5f}}) {
    FitGUI::Initialize(1080, 1920, 15, 15, 32, 0, 0);
    FitGUI::CalcScreenFitRatio(screen.width, screen.height);
    EXPECT_FLOAT_EQ(FitGUI::ratio, screen.ratio);
    EXPECT_FLOAT_EQ(FitGUI::ratioWidth, screen.ratioWidth);
    EXPECT_FLOAT_EQ(FitGUI::ratioHeight, screen.ratioHeight);
  }
  // The last case's ratio still holds here: 15 times 1.5, with the fraction cut off.
  EXPECT_EQ(FitGUI::LabelStyle().fontSize, 22);  // of 22.5
  Common::ScriptedGui gui;
  FitGUI::CalcScreenFitRatio(540, 960);
  FitGUI::LabelFit("abc");
  // Three letters at size 15 need 45, which the width ratio of 0.5 must not halve.
  EXPECT_EQ(gui.widgets[0].size.width, 45) << "a label is cut on a small screen";
}

TEST(FitGui, PickersChoose) {
  Common::ScriptedGui gui;
  FitGUI::Items items{{7, "a"}, {3, "b"}, {5, "c"}, {1, "d"}};
  gui.pressed = "＜";
  // The pickers take and give positions in the list, not the numbers stored with the items. Going
  // left from the first wraps round to the last, and right from the last to the first.
  EXPECT_EQ(FitGUI::SelectLR("", 0, items, 100), 3);
  gui.pressed = "＞";
  EXPECT_EQ(FitGUI::SelectLR("", 3, items, 100), 0);
  bool pressed = false;
  gui.pressed = "b";
  // Pressing the name itself leaves the choice alone and sets the flag.
  EXPECT_EQ(FitGUI::SelectLRPush("", 1, items, pressed, 100), 1);
  EXPECT_TRUE(pressed);
  gui.pressed = "c";
  EXPECT_EQ(FitGUI::SelectionGrid(0, {"a", "b", "c"}, 2), 2);

  std::vector<bool> flags(4);
  gui.shown.clear();
  gui.pressed = "d";
  FitGUI::SelecMulitList("of", flags, items, -1, 3);
  EXPECT_EQ(flags, std::vector<bool>({false, false, false, true}));
  // "d" is still drawn as off, since its flag changes only through the press in this same pass.
  EXPECT_EQ(gui.shown, "[[label of|button AllON|button AllOFF|off a][off b|off c|off d]]");
}

TEST_F(DebugMenuTest, PanelsAreWalked) {
  press("System");
  press("パフォーマンス");
  EXPECT_TRUE(gui.find(" / Root / System / パフォーマンス"));
  press("パフォーマンス表示無効化");
  EXPECT_TRUE(menu->flag().GetFlag(FlagType::PerformanceMeter));
  // Back goes up one panel, to System, where the log's entry stands.
  press("Back");
  EXPECT_TRUE(gui.find("デバッグログ"));
  press("Top");
  press("Back");  // goes no further
  EXPECT_TRUE(gui.find(" / Root"));

  press("Debug Log [Log]");
  EXPECT_EQ(menu->TabIndex(), 2);
  menu->removeTab("Debug Log [Log]");
  // Removing the tab that is shown moves the choice to the one before it.
  EXPECT_EQ(menu->TabIndex(), 1);

  menu->CurrentTabPanel(Manager::RootPanel());
  press("System");
  for (bool shown : {true, false}) {  // to the tab's own panel, then out
    platform::InputFeed::escape(true);
    frames(1);
    // Let go for a frame, so that the next round counts as a new press.
    platform::InputFeed::escape(false);
    frames(1);
    EXPECT_EQ(Manager::Show(), shown);
  }
}

TEST_F(DebugMenuTest, ControlsReportWhatChanged) {
  std::string told;
  auto tell = [&](auto&, auto value) { told += std::to_string(static_cast<int>(value)) + " "; };
  auto& root = *Manager::RootPanel();
  root.addToggle("toggle", {menu.get(), tell}, true);  // as it begins
  EXPECT_EQ(told, "");
  // Adding a known name gives back the existing toggle with its handler. Its value goes from true
  // to false, and that first handler reports the 0.
  root.addToggle("toggle", {}, false);  // the same one
  auto slider = root.addSlider("slider", {menu.get(), tell}, 9, 5, 1);
  auto grid = root.addSelectionGrid("grid", {"x", "y", "z"}, {menu.get(), tell}, 7);
  // The slider's 9 comes down to 5, although its range is given as 5 to 1, and the grid's 7 among
  // three choices is reported as 3. Both differ from what was asked for, so both are told.
  EXPECT_EQ(told, "0 5 3 ");
  told.clear();
  root.addText("text", {menu.get(), [&](Text& text) { told += text.Value() + " "; }});
  gui.typed = "汐見", gui.pulled = 2;
  frames(1);
  press("y");
  // Slider and text report in the order in which they were added, both in the first frame; the
  // press on "y", position 1, comes after.
  EXPECT_EQ(told, "2 汐見 1 ");
  slider->setMinMax(2, 2);
  // Equal bounds are moved apart, so the range is never empty.
  EXPECT_GT(slider->maxValue(), slider->minValue());
}

TEST_F(DebugMenuTest, ButtonsMayRemoveWhatIsShown) {
  auto panel = Manager::RootPanel()->addPanel("own");
  int clicks = 0;
  panel->addButton("end", {menu.get(), [&](Button&) {
                             ++clicks;
                             Manager::RootPanel()->remove("own");
                           }});
  panel->addButton("after", {menu.get(), [&](Button&) { ++clicks; }});
  // Gives up the test's own hold, so it doesn't keep the panel alive once its button has removed
  // it in the middle of being drawn.
  panel.reset();
  press("own");
  press("end");
  EXPECT_EQ(clicks, 1);
  // With its panel gone, the menu is back at the root, and the entry that led there has vanished
  // too.
  EXPECT_TRUE(gui.find(" / Root"));
  EXPECT_FALSE(gui.find("own"));
}

TEST_F(DebugMenuTest, ErrorsOpenTheirLog) {
  Manager::Show(false);
  platform::Log::info("普通の行 " + std::string(300, 'x'));
  EXPECT_FALSE(Manager::Show());
  // The message has 305 characters and is cut to 256: five before the x's, of which four take
  // three bytes each, and 251 x's.
  EXPECT_EQ(menu->log().info(Log::DebugLogType::Log).GetLog().size(),
            std::string("--\n普通の行 \n").size() + 256 - 5);  // characters, not bytes
  menu->flag().SetFlag(FlagType::DisableLogAutoDisp);
  platform::Log::warning("音が見つかりません");
  EXPECT_FALSE(Manager::Show());
  menu->flag().ResetFlag(FlagType::DisableLogAutoDisp);
  platform::Log::error("絵が見つかりません");
  EXPECT_TRUE(Manager::Show());
  // A reference, so the checks further down see the log as it grows. Warnings share this log with
  // errors, and the newest entry stands first.
  const std::string& log = menu->log().info(Log::DebugLogType::Error).GetLog();
  EXPECT_TRUE(log.starts_with("--[[Error]]--\n絵が見つかりません\n--\n")) << log;  // and where it happened
  EXPECT_TRUE(log.ends_with("--[[Warning]]--\n音が見つかりません\n")) << log;
  frames(1);
  EXPECT_TRUE(gui.find(log));
  // What is typed goes into the search field, which then leaves only the matching entries.
  gui.typed = "音が";
  frames(2);
  EXPECT_TRUE(gui.find("音が見つかりません\n"));
  menu->log().cbLog_(std::string(9000, 'y'), "", Log::Kind::Warning);
  // The long message alone would overfill the log, which is cut to its limit.
  EXPECT_EQ(log.size(), Log::MaxLength);
}

TEST(DebugMenu, IsntThereByItself) {
  // Clears away what earlier tests left, so that there is no manager to find.
  platform::Loop::reset();
  Manager::Show(true);
  EXPECT_FALSE(Manager::Show());
  EXPECT_FALSE(Manager::RootPanel());
}

// The true widgets: a finger presses what the picture shows.
TEST_F(DebugMenuTest, IsDrawnAndTouched) {
  Common::Gui::standIn = nullptr;
  openWindow();
  menu->_verticalSlider = true;
  auto& root = *Manager::RootPanel();
  int clicks = 0;
  root.addButton("ライブを終える", {menu.get(), [&](Button&) { ++clicks; }});
  root.addSlider("速さ", {}, 1, 0, 2);
  root.addText("名前", {}, "汐見 渚");
  root.addSelectionGrid("曲", {"夏", "秋", "冬"}, {}, 1);
  frames(2);
  picture("debug_menu");
  // This and the later positions depend on the layout above. Adding, removing or resizing a
  // control moves what they hit.
  platform::InputFeed::tap({600, 480});
  frames(4);
  EXPECT_EQ(clicks, 1);

  // Thirty entries make the log taller than its view; otherwise the drag would have nothing to
  // scroll.
  for (int i = 0; i < 15; ++i) {
    platform::Log::info("曲が始まりました……♪ 繋がらない訝しげな蛾★");  // rare signs as well
    platform::Log::info("曲が終わりました");
  }
  auto& log = menu->log().info(Log::DebugLogType::Log);
  platform::InputFeed::tap({1100, 720});  // its tab
  frames(4);
  platform::InputFeed::drag({600, 100}, {600, 400}, 6);
  frames(8);
  EXPECT_GT(log.scrollPosition.y, 200);
  platform::InputFeed::tap({300, 570});
  frames(4);
  platform::InputFeed::text("始まり");
  frames(4);
  picture("debug_log");
  EXPECT_EQ(log.search, "始まり");
  platform::InputFeed::key({.key = platform::EditKey::Key::Backspace});
  frames(2);
  // Backspace takes away one whole character, here three bytes, and the search follows.
  EXPECT_EQ(log.search, "始ま");
  EXPECT_TRUE(platform::Input::takesText());

  // The sign takes three bytes in UTF-8, so this makes MaxLength of them.
  std::string waves;
  while (waves.size() < 3 * Log::MaxLength) waves += "波";
  menu->log().cbLog_(waves, "", Log::Kind::Warning);  // opens the other log, full to the brim
  frames(3);
  picture("debug_log_full");
  Manager::Show(false);
  // Hiding the menu must also end the text input that the search field began.
  EXPECT_FALSE(platform::Input::takesText());
}

}  // namespace QRVFW::DebugMenu
