/*
 * Checks the menu grid on the real prefab: each grid test fills menuList by hand, runs Setup and
 * counts the visible lines and the buttons. The last test needs no grid and only asks whether a
 * jump yields an action.
 */
#include <gtest/gtest.h>

#include "framework/ui/testing/screen_test.h"
#include "game/menu/menu_view.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::MainMenu::UI {
namespace {

using ::HttpRequest::Util::SvJumpAction;

class MenuTest : public QRVFW::uGUI::ScreenTest {
 protected:
  void add(bool isShown, bool isLocked = false) {
    auto entry = std::make_shared<View::Entry>();
    entry->text = "entry";
    entry->is_view = isShown;
    entry->is_lock = isLocked;
    view->menuList.push_back(entry);
  }
  int lines() const {
    // Hidden lines stay in the tree, so only the active ones count.
    auto& all = view->node().find("lines")->children();
    return static_cast<int>(std::ranges::count_if(all, [](auto& line) { return line->active(); }));
  }
  platform::Ref<View> view = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/MainMenu/UI/ui_main_menu");
};

TEST_F(MenuTest, FillsAsManyLinesAsItNeeds) {
  view->menuList = decltype(view->menuList)(0);
  view->menuList.push_back(nullptr);
  add(false);
  // Five shown entries, of which the last, i == 4, is locked.
  for (int i = 0; i < 5; ++i) add(true, i == 4);
  view->Setup();
  // Four buttons fill the first line and the fifth opens the second. The null entry and the hidden
  // one take no place.
  EXPECT_EQ(lines(), 2);
  auto buttons = view->node().componentsBelow<platform::Button>();
  ASSERT_EQ(buttons.size(), 5u);
  EXPECT_TRUE(buttons[3]->interactable());
  EXPECT_FALSE(buttons[4]->interactable());
}

TEST_F(MenuTest, DropsWhatHasNoRoom) {
  view->menuList = decltype(view->menuList)(0);
  // Two more than the 4 x 4 places.
  for (int i = 0; i < 18; ++i) add(true);
  view->Setup();
  EXPECT_EQ(lines(), 4);
  EXPECT_EQ(view->node().componentsBelow<platform::Button>().size(), 16u);
}

TEST_F(MenuTest, LeadsOnlyWhereThereIsSomething) {
  auto leads = [](int type, const char* target) {
    return static_cast<bool>(View::GetBtnAct(
        std::make_shared<SvJumpAction>(SvJumpAction{.type = type, .target = target}), "entry"));
  };
  // Type 1 has no case of its own and is taken as the name of a scene.
  EXPECT_TRUE(leads(1, "Mission"));
  EXPECT_TRUE(leads(2, "https://shiomi.example/"));
  EXPECT_TRUE(leads(4, "OpenHelp"));
  EXPECT_FALSE(leads(1, ""));
  EXPECT_FALSE(leads(4, "OpenYelkOffer"));  // for the home screen only
  EXPECT_FALSE(View::GetBtnAct(nullptr, "entry"));
}

}  // namespace
}  // namespace Vexa::Scenes::MainMenu::UI
