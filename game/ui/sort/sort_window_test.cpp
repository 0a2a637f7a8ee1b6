/*
 * Opens the sort window on six cards, presses its buttons by their labels and compares the ids
 * that OK leaves behind. The tables of cases run through chosen, which opens a new window for each
 * case, so no choice carries over from the one before. The last test looks at what does stay: the
 * result, but not the key.
 */
#include "game/ui/sort/sort_window.h"

#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"

namespace Vexa::Common::UI::Sort {
namespace {

using platform::Node;
using testing::ElementsAre;

// Six cards: their id, idol, attributes, level and bloom differ.
class SortTest : public QRVFW::uGUI::ScreenTest {
 protected:
  SortTest() {
    Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    // Card 6 belongs to a group of two idols, 1 and 13, and so passes the filters of both. Card 4
    // has no parameters and counts as 0. The bonus of card 5 ended long ago, which leaves only
    // card 3 with one.
    addMasterData(R"({
      "Card":[{"id":1,"rarity":2,"group_id":1,"attr":[2,5],"param":[0,10,70]},
              {"id":2,"rarity":5,"group_id":6,"attr":[2],"param":[0,90,20]},
              {"id":3,"rarity":2,"group_id":18,"attr":[6],"param":[0,30]},
              {"id":4,"rarity":4,"group_id":1,"attr":[1]},
              {"id":5,"rarity":1,"group_id":13,"attr":[4,1],"param":[0,30,30]},
              {"id":6,"rarity":3,"group_id":107,"attr":[5]}],
      "Character":[{"id":1,"unit_id":1,"name":"汐音"},{"id":6,"unit_id":2},{"id":13,"unit_id":3},
                   {"id":18,"unit_id":5,"name":"ぺだる"}],
      "CharacterGroup":[{"id":1,"list":[1]},{"id":6,"list":[6]},{"id":13,"list":[13]},{"id":18,"list":[18]},
                        {"id":107,"list":[1,13]}],
      "Unit":[{"id":1,"name":"ナミオト"},{"id":3,"name":"ハチミツ通り"},{"id":5,"name":"ウスアカリ"}],
      "EventAbility":[{"card_id":3,"start":0,"end":4102412400000},{"card_id":5,"start":0,"end":1}]})");
    for (int id = 1; id <= 6; ++id) {
      auto card = std::make_shared<CardData::SvCard>();
      // Gives the cards 1 to 6 the levels 7, 4, 1, 8, 5 and 2, all different; the odd ids are
      // bloomed.
      card->base_id = id, card->lv = id * 7 % 10, card->evo = id % 2;
      cards.push_back(CardData::create(card));
    }
  }

  static platform::Ref<View> window() { return Node::any("UI")->componentBelow<View>(); }
  void open(int mode) {
    View::CreatePhotoSortWindow(mode, cards, platform::Callback<>::always([this] { ++closed; }));
  }
  // What "OK" leaves after these have been pressed.
  std::vector<int> chosen(const std::vector<std::string>& labels, int mode = View::ASCENDING) {
    open(mode);
    for (auto& label : labels) press(label);
    press("OK");
    // Gives the window time to close before the next one opens, as window finds any view that is
    // still there.
    frames(30);
    return idsOf(View::GetSortedSvCard().value());
  }
  static std::vector<int> idsOf(const View::SvCards& records) {
    std::vector<int> ids;
    for (auto& card : records) ids.push_back(card->base_id);
    return ids;
  }

  View::Cards cards;
  int closed = 0;
};

TEST_F(SortTest, FiltersByWhatIsChosenInEachGroup) {
  struct {
    std::vector<std::string> pressed;
    std::vector<int> shown;
  } const rows[] = {
      {{}, {1, 2, 3, 4, 5, 6}},
      {{"身体能力"}, {1, 2}},
      {{"アピール力"}, {1, 6}},
      {{"歌唱力", "教養"}, {3, 4, 5}},
      {{"ナミオト"}, {1, 4, 6}},  // the last is a photo of two idols
      {{"ハチミツ通り", "ウスアカリ"}, {3, 5, 6}},
      {{"汐音", "ぺだる", "開花後"}, {1, 3}},
      {{"開花前"}, {2, 4, 6}},
      {{"特効あり"}, {3}},
      {{"歌唱力", "歌唱力"}, {}},                  // nothing of the group is left
      {{"歌唱力", "すべて"}, {1, 2, 3, 4, 5, 6}},  // the first of the group takes the others back
      {{"すべて"}, {}},
  };
  for (auto& [pressed, shown] : rows) {
    // The window opens on the sort keys, so the filter tab has to be pressed first.
    std::vector<std::string> labels{"フィルター"};
    labels.insert(labels.end(), pressed.begin(), pressed.end());
    EXPECT_EQ(chosen(labels), shown) << testing::PrintToString(pressed);
  }
}

TEST_F(SortTest, SortsByTheChosenKeyInTheCallersDirection) {
  // Cards 1 and 3 share rarity 2 and stay in that order both ways. Pressing a key twice takes it
  // back, which leaves the callers' order.
  struct {
    std::vector<std::string> pressed;
    std::vector<int> up, down;
  } const rows[] = {
      {{"レアリティ"}, {5, 1, 3, 6, 4, 2}, {2, 4, 6, 1, 3, 5}},
      {{"レベル"}, {3, 6, 2, 5, 1, 4}, {4, 1, 5, 2, 6, 3}},
      {{"パラメータ\n歌唱力"}, {4, 6, 1, 3, 5, 2}, {2, 3, 5, 1, 4, 6}},
      {{"アイドルID"}, {1, 4, 2, 5, 3, 6}, {6, 3, 5, 2, 1, 4}},
      {{"入手日"}, {1, 2, 3, 4, 5, 6}, {1, 2, 3, 4, 5, 6}},
      {{"レベル", "レベル"}, {1, 2, 3, 4, 5, 6}, {1, 2, 3, 4, 5, 6}},
      {{"レベル", "フィルター", "身体能力", "ソート"}, {2, 1}, {1, 2}},
  };
  for (auto& [pressed, up, down] : rows) {
    EXPECT_EQ(chosen(pressed, View::ASCENDING), up) << testing::PrintToString(pressed);
    EXPECT_EQ(chosen(pressed, View::DESCENDING), down) << testing::PrintToString(pressed);
  }
  EXPECT_THAT(idsOf(View::GetFilteredSvCard().value()), ElementsAre(1, 2));
}

TEST_F(SortTest, CancelKeepsTheEarlierResultAndForgetsTheKey) {
  // Level 4 of card 2 comes before level 7 of card 1.
  EXPECT_THAT(chosen({"レベル", "フィルター", "身体能力"}), ElementsAre(2, 1));
  open(View::DESCENDING);
  press("レアリティ");
  press("キャンセル");
  frames(30);
  // Once for OK and once for the cancel.
  EXPECT_EQ(closed, 2);
  EXPECT_FALSE(window());
  EXPECT_THAT(idsOf(View::GetSortedSvCard().value()), ElementsAre(2, 1));

  open(View::DESCENDING);
  // Opening the window has cleared the key, so without one the cards stay as they are.
  EXPECT_EQ(idsOf(View::ChangeSvData(View::ExecuteSort(cards))), (std::vector{1, 2, 3, 4, 5, 6}));
  // A key that is given works without any choice, in the direction set by open.
  EXPECT_EQ(idsOf(View::ChangeSvData(View::ExecuteSort(cards, View::Rarity))),
            (std::vector{2, 4, 6, 1, 3, 5}));
}

}  // namespace
}  // namespace Vexa::Common::UI::Sort
