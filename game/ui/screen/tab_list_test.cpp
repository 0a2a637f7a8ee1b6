/*
 * Takes two lists with their tabs in one column through selection, badge, lock and cleanup. The
 * tabs share the toggle group of the column, so choosing one turns the other off. Counting opens
 * the protected parts to the test and counts the changes that each list hears of. The steps build
 * on one another, so their order matters.
 */
#include "game/ui/screen/tab_list.h"

#include <gtest/gtest.h>

#include "framework/ui/testing/screen_test.h"
#include "platform/templates/templates.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::Ranking::Table::UI::Tab {
namespace {

using platform::Node;

struct Counting final : TabList {
  void OnChangeToggle() override {
    TabList::OnChangeToggle();
    ++changes;
  }
  TabVertical& button() { return *tab; }
  NodeRef list() const { return listBaseObj; }
  int changes = 0;
};

using TabListTest = QRVFW::uGUI::ScreenTest;

TEST_F(TabListTest, OneListIsSeen) {
  auto column = Node::create("column");
  column->add<platform::ToggleGroup>();
  TabVertical::Content tab{platform::Templates::get("Prefabs/UI/Common/piece/tab_vertical"), column};

  Counting first, second, unused;
  // Cleaning up a list that was never created has to do nothing.
  unused.Cleanup();
  // Names no text, so the tab gets the default label that is checked below.
  first.Create(tab, {.listBaseObj = Node::create("first")});
  second.Create(tab, {Node::create("second"), "週間"});
  EXPECT_FALSE(first.list()->active());
  auto label = [&](int index) {
    auto tab = column->children()[static_cast<std::size_t>(index)];
    return tab->find("anim_root/btn_tab_off/txt_desc")->component<platform::Text>()->text();
  };
  EXPECT_EQ(label(0), "タブ");
  EXPECT_EQ(label(1), "週間");

  first.SetTabSelect();
  EXPECT_TRUE(first.list()->active());
  EXPECT_TRUE(first.button().isPlaySe);  // only the selection by code was silent
  second.button().isOn(true);
  EXPECT_FALSE(first.list()->active());
  EXPECT_TRUE(second.list()->active());
  // The first list heard of its own selection and of losing it to the second, which heard only of
  // being chosen.
  EXPECT_EQ(first.changes, 2);
  EXPECT_EQ(second.changes, 1);

  auto badges = [&] { return column->children()[0]->find("anim_root/null_ui_icon_mark")->children().size(); };
  first.button().SetBadge(false);
  EXPECT_EQ(badges(), 0u);
  first.button().SetBadge(true);
  first.button().SetBadge(true);
  EXPECT_EQ(badges(), 1u);

  int asked = 0;
  first.button().SetLockOn(platform::Callback<>::always([&] { ++asked; }));
  column->children()[0]->find("anim_root/btn_tab_lock")->component<platform::Button>()->click();
  EXPECT_EQ(asked, 1);

  // Hides the area and removes the tab, so only the tab of the first list is left in the column.
  second.Cleanup();
  EXPECT_FALSE(second.list()->active());
  EXPECT_EQ(column->children().size(), 1u);
}

}  // namespace
}  // namespace Vexa::Scenes::Ranking::Table::UI::Tab
