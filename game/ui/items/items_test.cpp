/*
 * Tests the item icons, the windows that show them and the list row for one item or prize, by
 * creating them and reading back their nodes. The fixture fills the master data with two items, a
 * card and a few messages, and the tests build prizes from those ids. Many checks set a view twice
 * or more, because a reused view must not keep marks, tags or actions from its last use.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/items/check_window.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/items/item_info.h"

namespace Vexa::Common::UI::Item {
namespace {

using platform::Node;
using platform::Ref;
using testing::ElementsAre;
using UiManager = QRVFW::uGUI::Manager;

class ItemsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  ItemsTest() {
    platform::Clock::stepReal(true);
    Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    // Item 1 has no is_limit and item 2 has it, so the rows can be seen with and without a time.
    // There is no PRIZE_TYPE_3, which is what makes a prize of type 3 come out with an empty
    // title.
    addMasterData(R"({
      "Item":[{"id":1,"type":11,"name":"コイン","text":"しおみのお金。","icon_s":"coin"},
              {"id":2,"type":1,"name":"のど飴","text":"はっか味。","get_text":"もらいました。","is_limit":true}],
      "Card":[{"id":10,"rarity":3,"text":"夏の一枚。"}],
      "Message":[{"k":"ITEM_TYPE_1","v":"消費アイテム"},{"k":"PRIZE_TYPE_1","v":"フォト"},{"k":"PRIZE_TYPE_2","v":"アイテム"}]})");
    root->add<platform::Canvas>();
    frames(2);
  }
  // The hooks outlive a test, and the one set below captures that test's locals by reference, so
  // it has to go before another test runs.
  ~ItemsTest() override { Scenes::CardDetail::hooks() = {}; }

  // Type 1 takes the id as a card's and type 2 as an item's, as the messages above name them.
  static std::shared_ptr<PrizeData> prize(int type, int id, int num = 1) {
    auto wire = std::make_shared<HttpRequest::Util::SvPrize>();
    wire->type = type, wire->id = id, wire->num = num;
    return std::make_shared<PrizeData>(wire);
  }
  // The windows that are open, the oldest first.
  static std::vector<Ref<View>> windows() { return Node::any("UI")->componentsBelow<View>(); }

  // Made after the ScreenTest base but before the constructor's body, which already adds a canvas
  // to it.
  Ref<Node> root = Node::create("widgets", UiManager::Root());
};

TEST_F(ItemsTest, MarksShowWhatTheyAreTold) {
  auto icon = UiManager::Create<ItemIconView>(ItemIconView::ITEMICON_PATH);
  Node& base = *icon->node().find("root/base");

  icon->OnSetActiveHaveNum(false, 7);
  // The number is written even while its mark is hidden: 7 leaves x7 under an inactive node.
  EXPECT_FALSE(base.find("base_value_01")->active());
  EXPECT_EQ(textAt(base, "base_value_01/txt_value"), "x7");

  struct Count {
    int num, max;
    bool red;
    const char* shown;
  };
  // Red needs both the flag and a shortage: 3 of 5 is coloured only with the flag, while 5 of 5
  // and 6 of 5 stay plain. The count isn't capped, so 6 of 5 still reads 6.
  for (auto [num, max, red, shown] : {Count{3, 5, true, "<color=#ff2a6b>3</color>"}, Count{3, 5, false, "3"},
                                      Count{5, 5, true, "5"}, Count{6, 5, true, "6"}}) {
    icon->OnSetActiveBottomHaveNum(true, num, max, red);
    EXPECT_EQ(textAt(base, "base_value_02/txt_desc/txt_value_01"), shown);
    EXPECT_EQ(textAt(base, "base_value_02/txt_desc/txt_value_02"), "5");
  }
  // The loop left the lower count visible, and a new prize has to take it away.
  icon->SetPrize(prize(2, 1), true, false);
  EXPECT_FALSE(base.find("base_value_02")->active());

  // The second call must leave one tag with the later number, not a white one under a blue one.
  icon->OnSetActiveNumberTag(true, NumberTagColor::White, 1);
  icon->OnSetActiveNumberTag(true, NumberTagColor::Blue, 2);
  auto number = base.find("number")->children().front();
  EXPECT_EQ(base.find("number")->children().size(), 1u);
  EXPECT_FALSE(number->find("base_off")->active());
  EXPECT_EQ(textAt(*number, "base_on/txt"), "2");

  // Both tags use the place "new", so asking for the two of them must still leave a single child
  // there.
  icon->OnSetActiveFeatureTag(true);
  icon->OnSetActiveNewTag(true);
  ASSERT_EQ(base.find("new")->children().size(), 1u);
  EXPECT_EQ(textAt(*base.find("new")->children().front(), "bg/txt"), "目玉");

  int taps = 0;
  icon->OnSetButtonAction({icon.get(), [&] { ++taps; }});
  base.component<platform::Button>()->click();
  EXPECT_EQ(taps, 1);

  icon->SetDuplication(true, "使用中");
  // The last two arguments choose the mark: with false and true the episode shows and the
  // duplication mark goes, though it was just turned on. Its text outlasts that and is still there
  // when the arguments are swapped.
  icon->OnSetActiveFill(true, false, true);
  EXPECT_TRUE(icon->isActiveFill() && base.find("episode")->active());
  EXPECT_FALSE(base.find("duplication")->active());
  icon->OnSetActiveFill(true, true, false);
  EXPECT_EQ(textAt(base, "duplication/txt"), "使用中");
}

TEST_F(ItemsTest, HoldingTellsMoreAndIsNoTap) {
  int taps = 0;
  std::vector<int> cards;
  // Stands in for the card's own screen: it notes the id and opens nothing, so a held card can be
  // told from a held item.
  Scenes::CardDetail::hooks().open = [&](const CardData::Ref& card, auto&) {
    cards.push_back(card->base_data->id);
    return nullptr;
  };
  auto icon = UiManager::Create<ItemIconView>(ItemIconView::TAPPABLE_PATH, {.root = root});
  // Counts only if the icon handed to the action is the very one that was tapped.
  icon->OnSetButtonAction(icon.get(), [&](ItemIconView& tapped) { taps += &tapped == icon.get(); });
  icon->AddItemDetailed(prize(2, 2, 3), true);
  frames(2);

  // A press of 3 frames is a tap. One of 20 opens the window instead and must leave the count at
  // 1.
  hold(icon->node(), 3);
  EXPECT_EQ(taps, 1);
  EXPECT_TRUE(windows().empty());

  hold(icon->node(), 20);
  EXPECT_EQ(taps, 1);
  ASSERT_EQ(windows().size(), 1u);
  auto& window = windows().front()->node();
  // The item's text and its get_text, joined by a line break.
  EXPECT_EQ(textAt(window, "info"), "はっか味。\nもらいました。");
  EXPECT_TRUE(window.descendant("base_value_01")->activeInTree());
  windows().front()->Dispose();
  frames(10);

  auto card = UiManager::Create<ItemIconView>(ItemIconView::TAPPABLE_PATH, {.root = root});
  card->OnSetButtonAction({card.get(), [&] { ++taps; }});
  card->AddItemDetailed(prize(1, 10), false);
  frames(2);
  // This icon adds to the same counter, so 1 afterwards means that the hold was no tap here
  // either.
  hold(card->node(), 20);
  EXPECT_THAT(cards, ElementsAre(10));
  EXPECT_EQ(taps, 1);
}

TEST_F(ItemsTest, WindowsTellTheAnswerOfTheLastQuestion) {
  std::vector<bool> answers;
  // Decide() isn't tied to a window, so it is read at the moment of closing, before the next
  // question can change it.
  auto closed = platform::Callback<>::always([&] { answers.push_back(View::Decide()); });
  // The frames before the click let the window open, and those after it let it close and call
  // back, which keeps the answers in the order of the presses.
  auto press = [](const Ref<View>& window, int button) {
    frames(15);
    window->BaseWindowView()->GetButton(button)->click();
    frames(15);
  };
  // A window that asks nothing leaves the last answer alone: the second reports true after the
  // first one's true, the fourth false after the third one's false. The last is disposed of
  // without a click and gives false, although the answer before it was true.
  press(View::CreateConfirm("購入確認", prize(2, 1), "買いますか？", closed, false, true), 1);
  press(View::Create("アイテム", prize(2, 1), "", closed, false, true), 0);
  press(View::CreateItemTextBtnTwo("アイテム", {}, "使いますか？", closed), 0);
  press(View::Create("アイテム", prize(2, 1), closed, false, true), 0);
  press(View::CreateConfirm("購入確認", prize(2, 1), "買いますか？", closed, false, true), 1);
  View::CreateConfirm("購入確認", prize(2, 1), "買いますか？", closed, false, true)->Dispose();  // no answer
  EXPECT_THAT(answers, ElementsAre(true, true, false, false, true, false));
  EXPECT_TRUE(windows().empty());
}

TEST_F(ItemsTest, WindowsHoldTheirIconsInARow) {
  // Without a text the window writes its own line, while an empty string is kept as it is.
  auto got = View::Create("獲得", View::Prizes{prize(2, 1), prize(2, 2)}, std::nullopt, {}, true, true);
  EXPECT_EQ(textAt(got->node(), "info"), "アイテムを獲得しました。");
  auto none = View::Create("獲得", View::Prizes{}, "", {}, true, true);
  EXPECT_EQ(textAt(none->node(), "info"), "");

  auto first = UiManager::Create(ItemIconView::ITEMICON_PATH),
       second = UiManager::Create(ItemIconView::ITEMICON_PATH);
  // An odd scale to start with, so that finding 1 later shows that the window resets it. The icons
  // are passed in the reverse of the order they were made in, so the row must follow the list.
  first->setLocalScale({3, 3, 3});
  auto own = View::CreateItemText("アイテム", {second, first}, "説明", {});
  frames(2);
  EXPECT_THAT(own->node().find("row/view/items")->children(), ElementsAre(second.get(), first.get()));
  EXPECT_EQ(first->localScale(), platform::Vec3(1));
  EXPECT_LT(second->position().x, first->position().x);
}

// ---------------------------------------------------------------- the row of a list

TEST_F(ItemsTest, RowsTellHowLongAnItemLasts) {
  auto row = ListCell::ItemInfoView::Create(nullptr);
  constexpr std::int64_t kHour = 3'600'000, kDay = 24 * kHour;
  struct Left {
    std::int64_t time;
    const char *number, *unit;
  };
  // The time is rounded down to the largest unit that fits: 59,999 ms is 0 minutes, one
  // millisecond under an hour is 59 minutes, and 24 hours become 1 day. Days stop at 99, so 400
  // also reads 99.
  for (auto [time, number, unit] :
       {Left{59'999, "0", "分"}, Left{kHour - 1, "59", "分"}, Left{kHour, "1", "時間"},
        Left{kDay - 1, "23", "時間"}, Left{kDay, "1", "日"}, Left{100 * kDay - 1, "99", "日"},
        Left{400 * kDay, "99", "日"}}) {
    row->SetLimitDate(true, true, time);
    EXPECT_EQ(textAt(row->node(), "limit/time/value"), number) << time;
    EXPECT_EQ(textAt(row->node(), "limit/time/unit"), unit) << time;
  }
}

TEST_F(ItemsTest, RowsAreFilledAgainAndAgain) {
  auto row = ListCell::ItemInfoView::Create(nullptr);
  Node& node = row->node();
  auto shown = [&](std::string_view path) { return node.find(path)->active(); };
  // Goes through update(), so the item counts as held and getByUniqId finds it again further down.
  auto has = [](std::int64_t uniqId, int id, std::int64_t limit) {
    return ItemData::update(
        std::make_shared<HttpRequest::Item::SvItem>(HttpRequest::Item::SvItem{uniqId, id, 5, limit}));
  };
  row->SetupItem(has(1, 1, 0));
  EXPECT_TRUE(shown("limit/never") && !shown("limit/time") && !shown("date"));

  constexpr std::int64_t kLimit = 4'102'444'800'000;  // the year 2100
  row->SetupItem(has(2, 2, kLimit));
  EXPECT_TRUE(!shown("limit/never") && shown("limit/time") && shown("date"));
  EXPECT_EQ(textAt(node, "date/title"), "使用期限");
  // The limit is midnight in UTC, and the row shows it nine hours ahead.
  EXPECT_EQ(textAt(node, "date/value"), "2100/01/01  09:00");
  EXPECT_EQ(textAt(node, "name_title/txt"), "消費アイテム");

  row->SetupItem(HttpRequest::Item::SvItem{.uniq_id = 3, .id = 1, .num = 2});  // used up since it was told
  EXPECT_EQ(textAt(node, "name"), "コイン");
  // No item with the unique id 3 is held, so the row says 0 and not the 2 that came with the
  // record. The name still comes from the master data by id.
  EXPECT_EQ(textAt(row->iconView()->node(), "root/base/base_value_01/txt_value"), "x0");

  // Item 2 turns the date on again, so that the next check can tell that a prize leaves it alone.
  row->SetupItem(ItemData::getByUniqId(2));
  row->SetupPrize(prize(1, 10)->sv_data);
  EXPECT_TRUE(shown("card") && !shown("item") && shown("date"));
  EXPECT_EQ(textAt(node, "name_title/txt"), "フォト");
  row->SetupPrize(prize(3, 0)->sv_data);
  EXPECT_TRUE(!shown("card") && shown("item"));
  EXPECT_EQ(textAt(node, "name_title/txt"), "");

  std::vector<int> pressed;
  // i is captured by value, so each action keeps its own number. Only the second may run, and
  // there is still one button.
  for (int i : {1, 2}) row->SetButton("使う", {row.get(), [&, i] { pressed.push_back(i); }});
  row->button()->click();
  EXPECT_THAT(pressed, ElementsAre(2));
  EXPECT_EQ(node.find("button")->children().size(), 1u);
}

}  // namespace
}  // namespace Vexa::Common::UI::Item
