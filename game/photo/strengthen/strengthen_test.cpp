/*
 * Tests how the view adds up costs, limits the level and marks skills, using one photo and a short
 * table of costs. There is no scene here, so the tests call the view's state methods themselves,
 * in the order in which the scene would. The fixture creates the view and sets it up; `choose`
 * then picks a photo at a given level and opens the choice of level.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/sound.h"
#include "game/data/item_data.h"
#include "game/data/testing/master_data.h"
#include "game/photo/strengthen/strengthen_view.h"
#include "game/photo/strengthen/strengthen_windows.h"

namespace Vexa::Scenes::PhotoStrengthen::UI {
namespace {

using platform::Node;
using platform::Ref;

class StrengthenTest : public QRVFW::uGUI::ScreenTest {
 protected:
  StrengthenTest() {
    auto boot = Node::create("boot");
    boot->add<QRVFW::Common::Time::Manager>();
    Util::Sound::Player::initSoundPlayer(boot);
    // Level 7 has no cost.
    addMasterData(R"({"Card":[{"id":4,"name":"一番火","rarity":3,"group_id":1,"param":[0,40,80],
        "skill_list":[{"id":1,"card_lv":1},{"id":2,"card_lv":5},{"id":3,"card_lv":99}]}],
      "CardLv":[{"rarity":3,"lv":1,"rate":1000},{"rarity":3,"lv":2,"exp":1,"gold":10,"rate":1000},
        {"rarity":3,"lv":3,"exp":2,"gold":20,"rate":1000},{"rarity":3,"lv":4,"exp":4,"gold":40,"rate":1000},
        {"rarity":3,"lv":5,"exp":8,"gold":80,"rate":1000},{"rarity":3,"lv":6,"exp":16,"gold":160,"rate":1500}],
      "CharacterGroup":[{"id":1,"name":"燈吾","list":[1]}]})");
    view = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/PhotoStrengthen/UI/power_up_ui");
    view->SetUp();
  }
  // `most` is the highest level the photo can reach. The photo is handed straight to the list's
  // callback, so no row has to be tapped.
  void choose(int level, int most) {
    auto record = std::make_shared<CardData::SvCard>();
    record->base_id = 4, record->lv = level, record->max_lv = most;
    view->list()->onClickCard(CardData::update(record));
    view->SetEnhancedScreenView();
    frames(10);
  }
  std::string text(const char* path) const {
    return textAt(view->node(), std::string("View01/page/") + path);
  }
  void click(const char* path) const {
    view->node().find(std::string("View01/page/") + path)->component<platform::Button>()->click();
  }
  bool canGrow() const {
    return view->node().find("View01/page/strengthen")->componentBelow<platform::Button>()->interactable();
  }
  Ref<View> view;
};

TEST_F(StrengthenTest, LevelsCostTheirSumAsFarAsItIsKnown) {
  choose(2, 7);
  // The next level is chosen from the start. A level's entry holds the cost of reaching it, so
  // going from 2 to 3 takes the 2 points of level 3.
  EXPECT_EQ(text("cost/point/need"), "2");
  EXPECT_EQ(text("level/notes/skill"), "Lv 5でフォトスキル獲得");
  for (int i = 0; i < 2; ++i) click("level/plus");
  // One level from the start and two taps lead from 2 to 5: 2 + 4 + 8 = 14 points and 20 + 40 + 80
  // = 140 coins.
  EXPECT_EQ(text("level/line/add/txt"), "+3");
  EXPECT_EQ(text("cost/point/need"), "14");
  EXPECT_EQ(text("cost/coin/need"), "140");
  EXPECT_TRUE(canGrow());
  // Three taps from 5 would make 8, but the photo's limit holds it at 7. That level has no entry,
  // so its cost is unknown and the button is locked; one step back, at 6, the sum is known again.
  for (int i = 0; i < 3; ++i) click("level/plus");
  EXPECT_EQ(text("level/line/next"), "Lv 7");
  EXPECT_FALSE(canGrow());
  click("level/minus");
  EXPECT_TRUE(canGrow());
}

TEST_F(StrengthenTest, AtItsHighestLevelThereIsNothingToPay) {
  choose(6, 6);
  EXPECT_EQ(text("level/line/next"), "Lv 6");
  EXPECT_EQ(text("level/line/add/txt"), "+0");
  EXPECT_EQ(text("cost/point/need"), "－");
  EXPECT_FALSE(view->node().find("View01/page/cost/point/amounts/less")->active());
  // The one skill still missing needs level 99, beyond this photo's limit of 6, so no level is
  // named.
  EXPECT_EQ(text("level/notes/skill"), "Lv --でフォトスキル獲得");
  EXPECT_FALSE(canGrow());
}

// What the player is asked about is what is sent.
TEST_F(StrengthenTest, AHeldButtonStopsWhenThePlayerIsAsked) {
  choose(1, 6);
  // The finger is never lifted in this test, so only the dialog can end the counting.
  view->OnPointerDownPlusButton();
  frames(7);
  int chosen = view->PhotoUpLevel();
  EXPECT_EQ(chosen, 2);
  view->SetEnhancedDialogView();
  frames(60);
  // The scene sends PhotoUpLevel after the player agrees, so it must not move while the question
  // is open.
  EXPECT_EQ(view->PhotoUpLevel(), chosen);
}

TEST_F(StrengthenTest, SkillsTellWhichOfThemALevelBrings) {
  choose(1, 6);
  // From level 1 to 5: the skill of level 1 is already there, that of level 5 is gained, that of
  // level 99 is still to come.
  auto window = StrengthingDialog::UI::SkillView::Create(view->SelectCardData(), 5, {});
  std::string marks;
  // The gray cover is looked at first, so a covered cell counts as later whatever its "new" mark
  // shows.
  for (auto& cell : window->node().componentsBelow<StrengthingDialog::UI::CellCardEffectContent>())
    marks += cell->node().find("gray")->active()  ? "later "
             : cell->node().find("new")->active() ? "new "
                                                  : "old ";
  EXPECT_EQ(marks, "old new later ");
}

}  // namespace
}  // namespace Vexa::Scenes::PhotoStrengthen::UI
