/*
 * Checks the window with a photo's details against a small set of master data. One test reads the
 * texts and covers for a photo the player owns, for one not owned and for an id that doesn't
 * exist. The other follows the choice of picture through pressing, closing and disposing, and
 * counts how often the callbacks are called. The helpers find their nodes by path, so these tests
 * depend on the layout of the prefab.
 */
#include "game/photo/detail/detail_window.h"

#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"

namespace Vexa::Scenes::CardDetail::UI {
namespace {

using platform::Node;
using platform::Ref;

class DetailTest : public QRVFW::uGUI::ScreenTest {
 protected:
  DetailTest() {
    Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    // Fixes the clock at 1,000,000, which lies within the first and the third event below and
    // after the end of the second.
    QRVFW::Common::Time::Manager::AddResponseTime(1000000, 0);
    addMasterData(R"({
      "Card":[{"id":4,"name":"しおみの一番火","text":"最初の火は、いちばん遠くの席まで。","rarity":3,"group_id":1,
               "attr":[5],"param":[0,40,80,40],"recipe":[7],"hvoice":"home_b1_0002",
               "skill_list":[{"id":1,"card_lv":1,"text":"一つ目"},{"id":2,"card_lv":30,"text":"二つ目"}],
               "epsd":[{"rank":1,"exp":100,"name":"前編"},{"rank":2,"exp":400,"name":"後編"}]},
              {"id":7,"name":"名札","rarity":2,"group_id":1}],
      "CardLv":[{"rarity":3,"lv":40,"rate":1000},{"rarity":3,"lv":45,"rate":1000,"limitbreak":1}],
      "Rarity":[{"rarity":3,"gold_evo1":5}],
      "EventAbility":[{"card_id":4,"start":0,"end":2000000,"text":"提灯が増える"},
                      {"card_id":4,"start":0,"end":500000,"text":"もう終わった"},
                      {"card_id":4,"start":500000,"end":2000000,"text":"得点が上がる"}],
      "CharacterGroup":[{"id":1,"name":"炭谷 燈吾","list":[1]}]})");
  }
  static CardData::Ref owned(int evo) {
    auto card = std::make_shared<CardData::SvCard>();
    // Level 29 is one short of the second skill, and 180 points lie between the two stories at 100
    // and 400. One limit break raises the highest level from 40 to 45.
    card->base_id = 4, card->lv = 29, card->num = 3, card->evo = evo, card->limit_break = 1;
    card->epsd_point = 180;
    return CardData::update(card);
  }
  // What stands at the ends of these paths.
  static std::vector<std::string> texts(const Node& node, const std::vector<const char*>& paths) {
    std::vector<std::string> all;
    for (auto* path : paths) all.push_back(textAt(node, path));
    return all;
  }
  static std::vector<std::string> growth(const Node& node) {
    return texts(node, {"about/level/now", "about/level/max", "about/limit/num", "about/bloom/num",
                        "about/owned/num", "about/story/view/content/rank/points/num"});
  }
  static std::vector<bool> covers(const Node& node, const char* list) {
    std::vector<bool> all;
    // The cover lies over what hasn't been reached yet, so true means locked.
    for (auto* row : node.find(list)->children()) all.push_back(row->find("base/base_off")->active());
    return all;
  }
};

TEST_F(DetailTest, TellsWhatThePhotoHasBecome) {
  using testing::ElementsAre;
  auto window = View::Create(owned(0));
  frames(2);
  Node& node = window->node();
  EXPECT_EQ(textAt(node, "about/name"), "しおみの一番火 炭谷 燈吾");
  EXPECT_THAT(growth(node), ElementsAre("Lv29", "(最大Lv45)", "1", "0", "3 枚", "180"));
  // Row 2 shows param[2], which is 80. Row 6 has no value in the list of four and gets a dash.
  EXPECT_THAT(texts(node, {"about/status/view/content/values/2/txt_value_02",
                           "about/status/view/content/values/6/txt_value_02"}),
              ElementsAre("80", "-"));
  EXPECT_THAT(covers(node, "about/status/view/content/skills"), ElementsAre(false, true));
  EXPECT_THAT(covers(node, "about/story/view/content/stories"), ElementsAre(false, true));
  // The line break at the end belongs there: breaks are counted against all three events of the
  // photo, and only two are running.
  EXPECT_EQ(textAt(node, "about/status/view/content/effect/txt"), "・提灯が増える\n・得点が上がる\n");
  // Opened without change_disp, so there is nobody to take another picture.
  EXPECT_FALSE(node.find("switch")->active());
  window->Dispose();

  // One that the player doesn't have; it has no stories either.
  window = View::Create(7);
  frames(2);
  // A dash replaces what only an owned photo has, while the highest level comes from the master
  // data.
  EXPECT_THAT(growth(window->node()), ElementsAre("Lv-", "(最大Lv1)", "-", "-", "--枚", "--"));
  EXPECT_FALSE(window->node().find("about/tabs/story")->active());
  EXPECT_FALSE(window->node().find("voice")->active());
  window->Dispose();

  int closed = 0;
  // Nothing opens for an unknown id, but the closing callback is still called, so whoever waits
  // for it can go on.
  EXPECT_FALSE(View::Create(404, {.closed = platform::Callback<>::always([&] { ++closed; })}));
  EXPECT_EQ(closed, 1);
}

// Only a photo that has bloomed has another picture. What comes to nothing isn't told to anyone.
TEST_F(DetailTest, SwitchesThePictureWhereItMay) {
  int told = 0, closed = 0;
  CardDetail::Options options{
      .closed = platform::Callback<>::always([&] { ++closed; }),
      .change_disp = platform::Callback<CardData::Ref>::always([&](const auto&) { ++told; })};
  auto button = [](View& window) { return window.node().find("switch")->componentBelow<platform::Button>(); };
  auto window = View::Create(owned(0), options);
  // At evo 0 there is no second picture to switch to.
  EXPECT_FALSE(button(*window)->interactable());
  window->Dispose();

  auto card = owned(1);
  window = View::Create(card, options);
  frames(20);
  press("開花後");
  EXPECT_EQ(card->disp_type(), 1);
  press("開花前");
  EXPECT_EQ(card->disp_type(), 0);
  press("閉じる");
  // The second press must have no effect, as the window is already finishing.
  press("閉じる");
  frames(20);
  // One closing comes from the disposed window and one from the pressed button. Nothing was told,
  // since the picture ended where it began.
  EXPECT_EQ(std::pair(told, closed), std::pair(0, 2));

  // Closed by the list behind it, before the server has heard of anything.
  window = View::Create(card, options);
  frames(20);
  press("開花後");
  window->Dispose();
  frames(2);
  // Disposing skips the button, so the window itself has to put the old picture back.
  EXPECT_EQ(card->disp_type(), 0);
}

}  // namespace
}  // namespace Vexa::Scenes::CardDetail::UI
