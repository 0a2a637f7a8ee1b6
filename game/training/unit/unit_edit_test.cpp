#include "game/training/unit/unit_edit.h"

#include <gmock/gmock.h>

#include "game/training/unit/testing/unit_world.h"
#include "platform/core/loop.h"

namespace Vexa::Scenes::Training::MemberProduce {
namespace {

using testing::ElementsAre;

class UnitEditTest : public testing::Test, protected UnitWorld {
 protected:
  UnitEditTest() {
    platform::Loop::reset();
    fill();
  }
  void form(const std::string& columns) {
    unit.setNormalCharaColumn(columnsOf(columns));
    unit.RecordCharaList();
  }
  static UnitEdit::Idol idol(int id) { return Context::data().basedata()->GetCharaBase(id); }
  UnitEdit unit;
};

TEST_F(UnitEditTest, ColumnsShowWhomTheServerKnows) {
  // An idol of her own, a free place, a guest who was there the last time, and what a server may get wrong.
  form(R"([{"chara":[1],"pre_select":-1,"pre_deck":-1}, {"chara":[2,3],"pre_select":-1,"pre_deck":-1},
           {"chara":[3,4],"pre_select":4,"pre_deck":1}, null, {"chara":[99]}, {"chara":[]}])");
  EXPECT_THAT(unit.GetCharaList(), ElementsAre(1, 0, 4, 0, 0, 0));
  EXPECT_THAT(unit.GetDeckList(), ElementsAre(0, -1, 1, -1, -1, -1));
  EXPECT_FALSE(unit.isComplete());

  form(R"([{"chara":[1]}, {"chara":[99]}, {"chara":[3,4],"pre_select":4,"pre_deck":-1}])");
  EXPECT_TRUE(unit.isComplete());
  EXPECT_THAT(unit.GetDeckList(), ElementsAre(0, -1, -1));
  EXPECT_THAT(unit.GetCharaSelectCardList(2), ElementsAre(41, 42));  // the recommended deck
  EXPECT_TRUE(unit.GetCharaSelectCardList(7).isNull());
  form("[]");
  EXPECT_FALSE(unit.isComplete());
}

TEST_F(UnitEditTest, ADeckIsChangedByItsNameItsPhotosAndItsUse) {
  form(R"([{"chara":[1]}, {"chara":[2,3]}])");
  auto deck = UnitEdit::mainDeck(1);
  UnitEdit::putCard(*deck, 1, 12);
  EXPECT_TRUE(unit.changes().empty());
  Context::data().SetMainDeckNum(1, 1);
  ASSERT_EQ(unit.changes().size(), 1u);
  EXPECT_EQ(unit.changes()[0].deck->index, 1);
  unit.setAutoDeckDic(1, true);
  EXPECT_TRUE(unit.changes().empty()) << "she doesn't play with it";
  unit.setAutoDeckDic(1, false);
  unit.keep(1, *UnitEdit::mainDeck(1));
  EXPECT_TRUE(unit.changes().empty());
  Context::data().SetMainDeckNum(1, 0);
  EXPECT_EQ(unit.changes().size(), 1u) << "back again is a change, too";
  unit.keep(1, *deck);

  // A photo from another place changes places; one that is new takes this one.
  UnitEdit::putCard(*deck, 0, 12);
  EXPECT_THAT(deck->card_id_list, ElementsAre(12, 11, 0));
  UnitEdit::putCard(*deck, 4, 13);
  EXPECT_THAT(deck->card_id_list, ElementsAre(12, 11, 0, 0, 13));

  // A guest's decks count from the moment she joins, also when she has left again.
  auto hers = UnitEdit::mainDeck(3);
  hers->name = "before";
  unit.join(1, idol(3));
  EXPECT_EQ(unit.changes().size(), 1u);
  hers->name = "after";
  unit.join(1, idol(2));
  ASSERT_EQ(unit.changes().size(), 2u);
  EXPECT_EQ(unit.changes()[1].charaId, 3);

  // What has been saved is kept when the rest is taken back.
  unit.keep(3, *hers);
  EXPECT_EQ(unit.changes().size(), 1u);
  unit.restoreDeck();
  EXPECT_THAT(deck->card_id_list, ElementsAre(11, 12, 0));
  EXPECT_EQ(Context::data().GetMainDeckNum(1), 0);
  EXPECT_EQ(hers->name, "after");
}

TEST_F(UnitEditTest, AnotherMemberOrDeckIsAChangeToo) {
  form(R"([{"chara":[1]}, {"chara":[2,3],"pre_select":2,"pre_deck":0}])");
  EXPECT_FALSE(unit.isChanged());
  unit.join(1, idol(3));
  EXPECT_TRUE(unit.isChanged());
  for (int column : {0, 1}) {
    unit.keepMembers();
    EXPECT_FALSE(unit.isChanged());
    unit.enableAutoDeck(column, true);
    EXPECT_TRUE(unit.isChanged());
  }
}

TEST_F(UnitEditTest, RecommendsThePhotosThatAddUpToMost) {
  form(R"([{"chara":[1]}])");
  auto deck = UnitEdit::mainDeck(1);
  struct {
    UnitEdit::Toggles toggles;
    std::vector<int> best;
  } cases[] = {
      {{true}, {11, 13, 14}},                                            // the first parameter
      {{false, true}, {12, 13, 14}},                                     // the second; equal ones by rarity
      {{true, true}, {13, 11, 12}},                                      // both
      {{false, false, false, false, false, false, true}, {13, 11, 12}},  // all
      {{}, {13, 14, 11}},  // none: by rarity, then in their order
  };
  for (auto& [toggles, best] : cases) {
    unit.setAutoDeckDic(1, true);
    deck->card_id_list = {1, 2};
    unit.recommend(1, toggles);
    EXPECT_THAT(deck->card_id_list, testing::ElementsAreArray(best));
    EXPECT_FALSE(unit.isAutoDeck(1));
  }
  unit.recommend(2, {true});  // who has no photo
  EXPECT_THAT(UnitEdit::mainDeck(2)->card_id_list, ElementsAre(0, 0, 0));
}

TEST_F(UnitEditTest, TheWholeUnitGetsItsStrongestGuests) {
  EXPECT_EQ(UnitEdit::getAutoDeckPower(3),
            30);  // one of her photos isn't there, one is beyond the open places
  EXPECT_EQ(UnitEdit::getAutoDeckPower(2), 0);
  // 4 is the strongest and has a column of her own; 3 goes to the first who asks; nobody is left for the
  // last.
  form(R"([{"chara":[2,3,4]}, {"chara":[3,2]}, {"chara":[4]}, {"chara":[1,2],"pre_select":2}])");
  unit.recommendAll();
  EXPECT_THAT(unit.GetCharaList(), ElementsAre(3, 0, 4, 1));
  EXPECT_THAT(unit.GetDeckList(), ElementsAre(-1, -1, -1, -1));
  EXPECT_FALSE(unit.isComplete());
  // Whoever had to leave is still asked about.
  UnitEdit::mainDeck(2)->name = "new";
  UnitEdit::mainDeck(3)->name = "new";
  EXPECT_EQ(unit.changes().size(), 2u);
}

}  // namespace
}  // namespace Vexa::Scenes::Training::MemberProduce
