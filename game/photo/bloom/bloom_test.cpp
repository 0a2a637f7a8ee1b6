/*
 * Checks the price and the materials that the bloom view shows for a photo, and whether its button
 * can be pressed. The fixture loads master data and item stacks, then drives the view without a
 * scene; choose() plays the scene's part by clicking a card and opening the cost panel itself. The
 * costs come back as one line of text, coins first, then held/needed for each material.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/sound.h"
#include "game/data/item_data.h"
#include "game/data/testing/master_data.h"
#include "game/photo/bloom/bloom_view.h"

namespace Vexa::Scenes::Evolution::UI {
namespace {

using platform::Node;
using platform::Ref;

class BloomTest : public QRVFW::uGUI::ScreenTest {
 protected:
  BloomTest() {
    auto boot = Node::create("boot");
    boot->add<QRVFW::Common::Time::Manager>();
    Util::Sound::Player::initSoundPlayer(boot);
    // The first has a recipe of its own in place of a missing one, the last has none.
    addMasterData(R"({"Card":[{"id":4,"rarity":3,"group_id":1,"param":[0,40],"recipe":[70,71]},
        {"id":5,"rarity":3,"group_id":1,"param":[0,40],"recipe":[70]}],
      "Rarity":[{"rarity":3,"gold_evo1":5000,"gold_evo2":10000}],
      "Recipe":[{"id":4,"list":[{"k":50,"v":7}]},{"id":71,"list":[{"k":50,"v":8},{"k":51,"v":1}]}],
      "Item":[{"id":1},{"id":50,"is_limit":true},{"id":51}],
      "CharacterGroup":[{"id":1,"name":"燈吾","list":[1]}]})");
    // One of the stacks has expired.
    bring(1, 1, 6000, 0), bring(2, 50, 3, 0), bring(3, 50, 4, 0), bring(4, 50, 9, 1);
    view = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Evolution/UI/ui_evolution");
    view->SetUp();
  }
  // A limit of 0 stands for no expiry here, while the 1 given to stack 4 is long past.
  static void bring(int stack, int item, int num, std::int64_t limit) {
    auto record = std::make_shared<ItemData::SvItem>();
    record->uniq_id = stack, record->id = item, record->num = num, record->limit = limit;
    ItemData::update(record);
  }
  // What it takes, as the player reads it.
  std::string choose(int id, int evo) {
    // Storing the card again with another evo is enough to move it to another step, as the view
    // looks it up anew.
    auto record = std::make_shared<CardData::SvCard>();
    record->base_id = id, record->lv = 1, record->evo = evo;
    view->list()->onClickCard(CardData::update(record));
    view->SetEvolutionScreenView();
    frames(10);
    auto cost = view->node().find("View01/page/cost");
    std::string all = textAt(*cost, "coin/need");
    for (auto* icon : cost->find("materials")->children())
      all += " " + textAt(*icon, "root/base/base_value_02/txt_desc/txt_value_01") + "/" +
             textAt(*icon, "root/base/base_value_02/txt_desc/txt_value_02");
    return all;
  }
  bool canBloom() const {
    return view->node().find("View01/page/bloom")->componentBelow<platform::Button>()->interactable();
  }
  Ref<View> view;
};

TEST_F(BloomTest, EachStepHasItsPriceAndRecipe) {
  EXPECT_EQ(choose(4, 0), "5,000 7/7");
  EXPECT_TRUE(canBloom());
  // Recipe 71 asks for 8 of item 50 and 1 of item 51. Held are 3 + 4 = 7 and none, so both are
  // coloured as short. The 6,000 coins don't cover the price either, yet the button stays usable:
  // the dialog tells what is lacking.
  EXPECT_EQ(choose(4, 1), "10,000 <color=#ff2a6b>7</color>/8 <color=#ff2a6b>0</color>/1");
  EXPECT_TRUE(canBloom());
  // Nothing blooms without materials only because their list is missing.
  EXPECT_EQ(choose(5, 0), "5,000");
  EXPECT_FALSE(canBloom());
}

}  // namespace
}  // namespace Vexa::Scenes::Evolution::UI
