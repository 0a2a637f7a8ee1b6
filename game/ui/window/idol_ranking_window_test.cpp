/*
 * Opens text windows inside the ranking frame and checks the frame through them: the labels and
 * places of its buttons, the delegates for opening and closing, and the blur on the main camera.
 * The helper open() builds a window and sets its type but doesn't call OpenWindow. Tests that need
 * the delegates or the blur do that themselves and then let frames pass.
 */
#include "game/ui/window/idol_ranking_window.h"

#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/common/testing/game_cameras.h"
#include "game/ui/window/text_window.h"
#include "platform/render/blur.h"

namespace Vexa::Common::UI::BaseWindow {
namespace {

using platform::Ref;
using Window = Ref<TextWindow::View>;
using TYPE = Frame::BUTTON_TYPE;
using COLOR = Frame::BUTTON_COLOR;

class IdolRankingWindowTest : public QRVFW::uGUI::ScreenTest {
 protected:
  IdolRankingWindowTest() : ScreenTest(makeGameCameras) {}

  static Window open(TYPE type) {
    auto window = IdolRankingContentViewBase::CreateBase<TextWindow::View>(
        "ランキング報酬", "Prefabs/UI/Common/ui_txt_only_window");
    window->BaseWindowView()->SetButtonType(type);
    return window;
  }
  static std::vector<std::string> labels(const Window& window) {
    std::vector<std::string> shown;
    auto frame = window->BaseWindowView();
    for (int i = 0; i < frame->GetButtonNum(); ++i) {
      auto text = frame->GetButton(i)->componentBelow<platform::Text>();
      shown.push_back(text ? text->text() : "");
    }
    return shown;
  }
};

TEST_F(IdolRankingWindowTest, ItsLastButtonCloses) {
  EXPECT_THAT(labels(open(TYPE::Type1)), testing::ElementsAre("閉じる"));
  EXPECT_THAT(labels(open(TYPE::Type2)), testing::ElementsAre("", "閉じる"));
  auto window = open(TYPE::Type3);
  EXPECT_THAT(labels(window), testing::ElementsAre("", "", "閉じる"));

  // A colour makes a new button in the same place; what comes later stays.
  int pressed = 0;
  // This listener adds 1 and belongs to the first button. The colour in the next call replaces
  // that button, so the click below must give 10 and not 11.
  window->SetButtonDelegate(0, {window.get(), [&] { pressed += 1; }}, false);
  window->SetButton(0, "一覧へ", COLOR::Red, {window.get(), [&] { pressed += 10; }}, false);
  // Empties the label of the closing button, which is why the third label expected below is blank.
  window->SetButtonName(2, "");
  frames(1);
  EXPECT_THAT(labels(window), testing::ElementsAre("一覧へ", "", ""));
  auto place = [&](int button) { return window->BaseWindowView()->GetButton(button)->node().position().x; };
  EXPECT_LT(place(0), place(1));
  EXPECT_LT(place(1), place(2));
  window->BaseWindowView()->GetButton(0)->click();
  EXPECT_EQ(pressed, 10);
  EXPECT_FALSE(window->BaseWindowView()->GetButton(3));
}

TEST_F(IdolRankingWindowTest, TellsOfItsEndOnce) {
  auto window = open(TYPE::Type1);
  std::string told;
  window->SetOpenWindowDelegate(platform::Callback<>::always([&] { told += "opened "; }));
  window->SetCloseWindowDelegate(platform::Callback<>::always([&] { told += "closed "; }));
  window->OpenWindow();
  frames(20);
  EXPECT_EQ(told, "opened ");
  window->CloseWindow();
  // Disposes of the window while it may still be closing. The delegate must nevertheless have been
  // told once, so "closed " appears a single time.
  window->Dispose();
  frames(20);
  EXPECT_EQ(told, "opened closed ");
  EXPECT_FALSE(window);
}

// Each window takes back its own blur, however it ends, and no other's.
TEST_F(IdolRankingWindowTest, LeavesNoBlurBehind) {
  auto isBlurred = [] {
    auto blur = Util::Cam::Manager::GetMainCamera()->component<platform::Blur>();
    return blur && blur->enabled();
  };
  // This window stays open through all three passes, so the blur must still be on after each of
  // the others has gone.
  auto other = open(TYPE::Type1);
  other->OpenWindow();
  for (int way = 0; way < 3; ++way) {
    auto window = open(TYPE::Type1);
    window->OpenWindow();
    frames(20);
    // Way 0 closes the window, way 1 closes it and disposes of it at once, and way 2 removes the
    // node of the frame without closing anything.
    if (way < 2) window->CloseWindow();
    if (way == 1) window->Dispose();
    if (way == 2) window->BaseWindowView()->node().remove();
    frames(20);
    EXPECT_FALSE(window);
    EXPECT_TRUE(isBlurred()) << way;
  }
  // Clearing the group ends the window that was left open too, and with it the last reason for a
  // blur.
  QRVFW::uGUI::Manager::ClearGroup(QRVFW::uGUI::Manager::DefaultGroupName);
  frames(2);
  EXPECT_FALSE(isBlurred());
}

}  // namespace
}  // namespace Vexa::Common::UI::BaseWindow
