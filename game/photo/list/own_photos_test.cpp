/*
 * Drives the photo list through its real template with simulated touches, and checks its order,
 * what a tap and a long press do, and the filter. The fixture puts four photos into CardData and
 * creates the list, but leaves SetUp to each test, because the callbacks and switches are to be
 * set before it. After SetUp and after each window opens or closes, some frames have to pass
 * before the result can be looked at.
 */
#include "game/photo/list/own_photos.h"

#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"

namespace Vexa::Scenes::PhotoStrengthen::UI {
namespace {

using platform::Node;
using platform::Ref;
using testing::ElementsAre;

class OwnPhotosTest : public QRVFW::uGUI::ScreenTest {
 protected:
  OwnPhotosTest() {
    Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    addMasterData(R"({
      "Card":[{"id":1,"rarity":2,"group_id":1,"recipe":[7]}, {"id":2,"rarity":5,"group_id":2,"recipe":[7]},
              {"id":3,"rarity":5,"group_id":101,"recipe":[7]}, {"id":4,"rarity":1,"group_id":1}],
      "Rarity":[{"rarity":2,"gold_evo1":5},{"rarity":5,"gold_evo1":5}],
      "Character":[{"id":1,"name":"浜名 汐音","alias":"a1"},{"id":2,"name":"栗原 つづみ","alias":"a2"}],
      "CharacterGroup":[{"id":1,"list":[1]},{"id":2,"list":[2]},{"id":101,"list":[1,2]}],
      "Unit":[{"id":1,"list":[1,2]}]})");
    for (int id = 1; id <= 4; ++id) {
      auto card = std::make_shared<CardData::SvCard>();
      // Only photo 2 has bloomed. Photo 4 has no recipe in the master data, so it can't bloom.
      card->base_id = id, card->lv = 1, card->evo = id == 2;
      CardData::update(card);
    }
    auto screen = Node::create("screen", QRVFW::uGUI::Manager::Root());
    screen->add<platform::Canvas>();
    list = QRVFW::uGUI::Manager::Create<OwnPhotos>("Prefabs/Scenes/PhotoStrengthen/UI/own_photos",
                                                   {.root = screen});
  }
  // The hooks outlive a test, and the one set below refers to local variables of its test; left in
  // place it would be called with these gone.
  ~OwnPhotosTest() override { CardDetail::hooks() = {}; }
  std::vector<int> shown() const {
    std::vector<int> ids;
    for (auto& photo : list->shown()) ids.push_back(photo->base_data->id);
    return ids;
  }
  // A slot of the first row, counted from 1: slot(1) holds the first photo shown.
  Node& slot(int place) const { return *list->node().find("list/view/content/0/" + std::to_string(place)); }
  // Also false when no window with an OK is open, so a false result alone doesn't tell that the
  // button is locked.
  static bool isOkOpen() {
    for (auto& text : QRVFW::uGUI::Manager::Root()->componentsBelow<platform::Text>())
      if (text->text() == "OK") return text->componentAbove<platform::Button>()->interactable();
    return false;
  }

  Ref<OwnPhotos> list;
};

TEST_F(OwnPhotosTest, ATapChoosesAndALongPressTellsMore) {
  std::vector<int> chosen, told;
  CardDetail::hooks().open = [&](auto& card, auto&) {
    told.push_back(card->base_data->id);
    return CardDetail::Hooks::Window();
  };
  list->onClickCard = {list.get(), [&](auto& photo) { chosen.push_back(photo->base_data->id); }};
  list->coversBloomed = true;
  list->SetUp(CardData::getList());
  frames(3);
  // By rarity: 5, 5, 2, 1. Four photos leave the fifth slot of the row empty.
  EXPECT_THAT(shown(), ElementsAre(2, 3, 1, 4));
  EXPECT_FALSE(slot(5).active());
  // Slots 1, 2 and 4 hold photos 2, 3 and 4, so photo 3 alone gets through to `chosen`. A hold of
  // 2 still counts as a tap, one of 40 as a long press.
  for (int place : {1, 2, 4}) hold(slot(place), 2);  // the first has bloomed, the last can't
  hold(slot(1), 40);
  EXPECT_THAT(chosen, ElementsAre(3));
  // A covered photo ignores taps but still answers a long press.
  EXPECT_THAT(told, ElementsAre(2));
  press("情報切替");
  EXPECT_TRUE(slot(2).componentBelow<Common::UI::CardImage::View>()->node().find("hearts")->active());

  // The callback is looked up at each tap, so taking it away works without another SetUp: the same
  // short tap now opens the details.
  list->onClickCard = nullptr;
  hold(slot(2), 2);
  EXPECT_THAT(told, ElementsAre(2, 3));
}

TEST_F(OwnPhotosTest, TheFilterKeepsTheChosenIdols) {
  list->SetUp(CardData::getList());
  frames(3);
  press("フィルター");
  frames(20);
  EXPECT_TRUE(isOkOpen());
  press("浜名\n汐音");
  press("OK");
  frames(20);
  // Photo 3 stays because its group 101 contains both idols; photo 2 belongs to the other idol
  // alone.
  EXPECT_THAT(shown(), ElementsAre(3, 1, 4));

  // It opens as it was left. With nobody chosen there is no OK, and a cancelled choice changes nothing.
  press("フィルター");
  frames(20);
  auto chosen = [](const std::string& path) {
    return Node::any("ui_sort_chara_window")->find(path)->component<platform::Toggle>()->isOn();
  };
  EXPECT_TRUE(chosen("unit_1/1") && !chosen("unit_1/2") && !chosen("all"));
  // The unit has two members, so the window's third place stays hidden.
  EXPECT_FALSE(Node::any("ui_sort_chara_window")->find("unit_1/3")->active());
  // This was the only idol chosen, so now nobody is.
  Node::any("ui_sort_chara_window")->find("unit_1/1")->component<platform::Toggle>()->setOn(false);
  EXPECT_FALSE(isOkOpen());
  press("栗原\nつづみ");
  press("すべて");
  // Choosing all clears the single choice made just before.
  EXPECT_TRUE(chosen("all") && !chosen("unit_1/2"));
  press("キャンセル");
  frames(20);
  // Still the list from the choice confirmed with OK, although the window stood on all when it was
  // cancelled.
  EXPECT_THAT(shown(), ElementsAre(3, 1, 4));
}

}  // namespace
}  // namespace Vexa::Scenes::PhotoStrengthen::UI
