/*
 * Checks the style dialog against a small set of master data: what it shows for styles that raise
 * three, one or no parameters, and how its enhance button behaves. open makes and opens a window,
 * and effect gathers what is visible into one string, so a single comparison covers both cells and
 * the number.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/styling/info/info_window.h"

namespace Vexa::Scenes::Styling::UI {
namespace {

using platform::Callback;

class InfoWindowTest : public QRVFW::uGUI::ScreenTest {
 protected:
  InfoWindowTest() {
    // The three styles raise more parameters than there are cells, fewer, and none.
    addMasterData(R"({
      "Character":[{"id":1,"alias":"a1","name":"浜名 汐音"}],
      "CharacterStyle":[
        {"id":11,"level":3,"type":1,"character_id":1,"name":"ケープ","para2_max_up":15,"para5_max_up":10,"para6_max_up":5},
        {"id":12,"level":1,"type":2,"character_id":1,"name":"音叉","para4_max_up":5},
        {"id":13,"level":1,"type":2,"character_id":1,"name":"水筒"}]})");
  }
  static platform::Ref<EquipInfoDialog> open(int id, int level) {
    SvCharaStyle style;
    // The id and level must match an entry above, or the window stays unfilled. The 5 is the right
    // half of "3/5".
    style.id = id, style.level = level, style.max_level = 5;
    auto window = EquipInfoDialog::Create(style);
    window->OpenWindow();
    return window;
  }
  // The parameters that are shown, and how far they can grow more.
  static std::string effect(const EquipInfoDialog& window) {
    std::string text;
    // Hidden cells are skipped, so a cell left active by mistake would show up as extra text.
    for (const char* cell : {"1", "2"})
      if (auto shown = window.node().find(std::string("about/effect/") + cell); shown->active())
        text += textAt(*shown, "txt") + " ";
    return text + textAt(window.node(), "about/effect/value");
  }
};

TEST_F(InfoWindowTest, NamesTheFirstTwoParametersAndWhatTheFirstGains) {
  auto window = open(11, 3);
  // Parameters 2 and 5 fill the cells, 6 is dropped, and +15 belongs to parameter 2.
  EXPECT_EQ(effect(*window), "身体能力 アピール力 Lv上限 +15");
  std::string rows;
  for (auto& row : window->node().componentsBelow<EquipInfoParamItem>())
    rows += textAt(row->node(), "name") + " " + textAt(row->node(), "value") + " ";
  EXPECT_EQ(rows, "セット可能 浜名 汐音 レベル 3/5 ");
  EXPECT_EQ(effect(*open(12, 1)), "演技力 Lv上限 +5");
  EXPECT_EQ(effect(*open(13, 1)), "");
}

TEST_F(InfoWindowTest, LeadsToTheMaterialsOnce) {
  int led = 0;
  auto lead = Callback<>::always([&] { ++led; });
  auto window = open(11, 3);
  auto marks = [&] { return window->node().find("enhance_news")->children().size(); };
  Badges badges;
  // The badge is for character 2, so the call for character 1 must leave no mark.
  badges.push_back(std::make_shared<::HttpRequest::Chara::SvStyleBadge>(2, 11));  // somebody else's
  window->SetOnEnhanceButton(lead, 1, badges);
  EXPECT_EQ(marks(), 0u);
  auto button = window->button();
  // This call would match the badge, but the button is already there, so it must stay the same
  // one.
  window->SetOnEnhanceButton(lead, 2, badges);
  EXPECT_EQ(window->button(), button);
  frames(30);
  button->click();
  EXPECT_EQ(led, 1);
  // The window gets some frames to go away, after which the reference to it must be empty.
  frames(30);
  EXPECT_FALSE(window);

  // It takes a new window to try character 2, since the button can be set once for each.
  window = open(11, 3);
  window->SetOnEnhanceButton(lead, 2, badges);
  EXPECT_EQ(marks(), 1u);
}

}  // namespace
}  // namespace Vexa::Scenes::Styling::UI
