/*
 * Makes the small parts of the styling screen from their templates and checks what they show and
 * whom they call. The fixture adds the few rows of master data that the tests look up. Some tests
 * fill a part before it wakes, without its fields or twice in a row, as these orders are what the
 * parts have to bear.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/chara/sd_character.h"
#include "game/data/testing/master_data.h"
#include "game/styling/parts/costume_cell.h"
#include "game/styling/parts/fitting_booth.h"
#include "game/styling/parts/growth_parts.h"
#include "game/styling/parts/idol_icon.h"
#include "game/styling/parts/style_icon.h"

namespace Vexa::Scenes::Styling {
namespace {

using platform::Callback;
using platform::Node;
using platform::Ref;
using testing::ElementsAre;
using Maker = QRVFW::uGUI::Manager;

class PartsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  PartsTest() {
    // Style 12 has two levels, and parameters 1 and 4 rise from 5 to 10 between them. Its type 2
    // is StyleIcon's Tresure.
    addMasterData(R"({
      "Character":[{"id":1,"alias":"a1","name":"浜名 汐音"},{"id":2,"alias":"a2","name":"栗原 つづみ"}],
      "CharacterStyle":[{"id":12,"level":1,"type":2,"character_id":1,"name":"音叉","para1_max_up":5,"para4_max_up":5},
                        {"id":12,"level":2,"type":2,"character_id":1,"name":"音叉","para1_max_up":10,"para4_max_up":10}],
      "CharacterCostume":[{"id":11,"character_id":1,"name":"ケープ","icon":"cape"}],
      "Item":[{"id":7,"name":"糸","icon_s":"thread"}]})");
  }
  template <class T>
  static Ref<T> make(const std::string& name) {
    return Maker::Create<T>("Prefabs/Scenes/Styling/UI/" + name);
  }
  static platform::Shared<const SvCharaStyleBase> style(int level) {
    return Context::data().basedata()->GetCharaStyleBase(12, level);
  }
};

TEST_F(PartsTest, AStyleTellsItsKindAndOnlyTheLevelThatIsWanted) {
  auto icon = make<StyleIcon>("style_icon");
  auto shows = [&](const char* part) { return icon->node().find(part)->active(); };
  // Preparation has hidden every mark before any data came.
  EXPECT_FALSE(shows("level") || shows("costume") || shows("treasure") || shows("badge/ui_icon_mark"));
  icon->SetData(*style(2), true);
  EXPECT_EQ(textAt(icon->node(), "level/txt"), "Lv2");
  EXPECT_TRUE(shows("level") && shows("treasure") && shows("badge/ui_icon_mark"));
  EXPECT_FALSE(shows("costume"));
  // The choice has to outlast the next SetData, which would show the level otherwise.
  icon->SetActiveLevelText(false);
  icon->SetData(*style(1));
  EXPECT_FALSE(shows("level") || shows("badge/ui_icon_mark"));

  // None of its fields is set, so the first call logs what it lacks, and both calls must return
  // before they touch a null reference.
  auto incomplete = Node::create("incomplete", Maker::Root())->add<StyleIcon>();
  incomplete->SetData(*style(1));
  incomplete->SetActiveLevelText(true);
}

TEST_F(PartsTest, GrowthIsComparedWithWhatThereWas) {
  auto row = make<ParamUpItem>("param_up_item");
  auto values = [&] { return textAt(row->node(), "before/txt") + " " + textAt(row->node(), "after/txt"); };
  // Level 1 has no level before it, so both values are its own.
  row->SetData(*style(1), 4);
  EXPECT_EQ(values(), "+5 +5");
  row->SetData(*style(2), 4);
  EXPECT_EQ(values(), "+5 +10");
  EXPECT_EQ(textAt(row->node(), "name"), "演技力");
  // Only parameters with a raise above 0 are listed, in rising order.
  EXPECT_THAT(raised(*style(2)), ElementsAre(1, 4));

  auto material = make<MaterialIcon>("material_item");
  auto colorOf = [&](int owned) {
    material->Setup(7, 15, owned);
    return material->node().find("have")->component<platform::Text>()->color();
  };
  // 15 are needed: exactly enough looks like plenty, and one less doesn't.
  EXPECT_EQ(colorOf(15), colorOf(1600));
  EXPECT_NE(colorOf(15), colorOf(14));
}

TEST_F(PartsTest, WhatIsFilledOnAHiddenPageIsThereWhenThePageOpens) {
  auto page = Node::create("page", Maker::Root());
  // Nothing wakes below an inactive page, so the parts are filled first and wake only when it
  // opens. Waking must not empty them again.
  page->setActive(false);
  auto on = [&](const std::string& name) {
    return Maker::Create("Prefabs/Scenes/Styling/UI/" + name, {.root = page});
  };
  auto icon = on("style_icon"), row = on("param_up_item"), material = on("material_item");
  icon->component<StyleIcon>()->SetData(*style(2), true);
  row->component<ParamUpItem>()->SetData(*style(2), 4);
  material->component<MaterialIcon>()->Setup(7, 15, 1);
  page->setActive(true);
  EXPECT_EQ(textAt(*icon, "level/txt"), "Lv2");
  EXPECT_TRUE(icon->find("treasure")->active() && icon->find("badge/ui_icon_mark")->active());
  EXPECT_EQ(textAt(*row, "after/txt"), "+10");
  EXPECT_EQ(textAt(*material, "have"), "1");
}

TEST_F(PartsTest, IdolsAndCostumesTellWhoWasTapped) {
  std::vector<int> tapped;
  // Takes any number of taps, as the same callback is handed to both idols and to the cell.
  auto note = Callback<int>::always([&](int id) { tapped.push_back(id); });
  CharaData idol;
  UI::ViewData data;
  // The only badge is for idol 2, so the mark must be off for idol 1 and come on when the same
  // icon is set up again.
  data.badgeList.push_back(std::make_shared<::HttpRequest::Chara::SvStyleBadge>(2, 22));
  auto icon = StylingCharacterIcon::Create(Maker::Root());
  for (int id : {1, 2}) {
    idol.base_data = Context::data().basedata()->GetCharaBase(id);
    icon->Setup(idol, &data, note);
    EXPECT_EQ(icon->isBadge(), id == 2);
  }
  // The second Setup has replaced the inner icon, so this tap tells 2 and nothing of idol 1.
  icon->node().find("idol")->componentBelow<platform::Button>()->click();
  auto cell = Equip::CellAvatarItem::Create(11, Maker::Root());
  // There is no callback yet, so this tap leaves no trace in the list.
  cell->node().find("card")->component<platform::Button>()->click();
  cell->SetOnButton(note);
  // An unknown costume leaves the cell with costume 11, which the next tap tells.
  cell->Setup(99);  // there is none
  cell->node().find("card")->component<platform::Button>()->click();
  EXPECT_THAT(tapped, ElementsAre(2, 11));
}

TEST_F(PartsTest, EachChangeInTheBoothEnds) {
  auto booth = make<UI::FittingBooth>("piece/booth");
  std::string told;
  auto note = [&](const char* what) { return Callback<>::always([&told, what] { told += what; }); };
  booth->Dress(200, 1, note("a"));
  // The curtain is closed at first, so this load starts without a wait. The second Dress comes
  // before its end, and both callbacks have to run, in their order.
  frames(1);
  booth->Dress(200, 2, note("b"));
  booth->idol()->SetAnimTrigger("tap");  // nobody is there yet
  booth->idol()->AddRotation(0, 90, 0);
  frames(30);
  EXPECT_EQ(told, "ab");
  EXPECT_EQ(booth->idol()->sdCharacterNow()->mCharId, 2);
  EXPECT_TRUE(booth->image()->enabled());

  // Now the curtain is open and has to close first. The picture is hidden only by the idol's
  // Create, which comes after the wait, so after three frames it is still seen.
  booth->Dress(200, 1, note("c"));
  frames(3);
  EXPECT_TRUE(booth->image()->enabled());  // behind the curtain, which still closes
  // Stops the change before its load, yet "c" is not lost: it comes with the next idol, just
  // before "d".
  booth->Clear();
  EXPECT_FALSE(booth->idol()->sdCharacterNow());
  booth->Dress(900, 1, note("d"));
  frames(30);
  EXPECT_EQ(told, "abcd");
  EXPECT_EQ(booth->idol()->sdCharacterNow()->mModelId, 900);
}

}  // namespace
}  // namespace Vexa::Scenes::Styling
