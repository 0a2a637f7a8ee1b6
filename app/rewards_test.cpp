/*
 * Checks how the game hands over what a player has won: the present box, the bonus for photos
 * already owned, and the item box. Most checks set what the game shows against what the server
 * holds, since a present may vanish from the list without having been received. Some tests change
 * the player on the server directly and then open the screen, which has to fetch the new state.
 */
#include <gmock/gmock.h>

#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "game/api/player/present.h"
#include "game/rewards/items/item_box_scene.h"
#include "game/rewards/presents/present_box.h"
#include "game/ui/items/item_info.h"
#include "platform/ui/controls/scroll_view.h"

namespace {

using namespace HttpRequest::Present;

// What a player has won, and where it is received.
class RewardsTest : public ChapterGame {
 protected:
  // Those that a button of their own receives.
  static int offered() { return count("受け取る") - count("すべて受け取る"); }
  // The server's own count, independent of what the list shows.
  static int waiting() { return ask<PresentListRequest>()->count; }
  static std::int64_t coins() { return ItemData::getByItemId(1)->num(); }
  static bool isOpen() { return platform::Node::any("ui_presentbox") != nullptr; }
  // Hides the key of the base class and waits a second first, so a window that is still opening is
  // ready to be closed.
  static void backKey() {
    frames(30);
    WholeGame::backKey();
  }
};

TEST_F(RewardsTest, PresentsAreReceivedOneByOneAndTogether) {
  start();
  frames(60);
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_EQ(waiting(), 2);  // of the first visit
  std::int64_t before = coins();

  ASSERT_TRUE(taps({"links/present/btn"}));
  // With two presents three texts contain 受け取る, the button for all of them included, so offered()
  // gives 3 - 1 = 2.
  ASSERT_TRUE(waitsFor("presents", [] { return offered() >= 2; }));
  frames(20);
  shot("presents");

  // Refused, nothing changes; one that has expired meanwhile is gone, and said so.
  refuse("PresentRecv.do");
  ASSERT_TRUE(taps({"text:受け取る"}));
  frames(30);
  EXPECT_EQ(offered(), 2);
  // The answer is replaced but nobody takes the presents away on the server, so both have to be
  // listed still.
  refuse("PresentRecvAll.do", 150001);
  ASSERT_TRUE(taps({"text:すべて受け取る", "text:OK"}));
  frames(60);
  EXPECT_EQ(offered(), 2);
  allow("PresentRecv.do");
  allow("PresentRecvAll.do");

  ASSERT_TRUE(taps({"text:受け取る"}));
  ASSERT_TRUE(waitsFor("one less", [] { return offered() == 1; }));
  EXPECT_EQ(waiting(), 1);
  ASSERT_TRUE(taps({"text:すべて受け取る"}));
  ASSERT_TRUE(waitsFor("what came", [] { return count("以下のアイテムを受け取りました") == 1; }));
  frames(20);
  shot("presents_received");
  backKey();
  EXPECT_TRUE(isOpen());
  EXPECT_EQ(waiting(), 0);
  // Both presents together bring 5000, whether taken singly or with the rest.
  EXPECT_EQ(coins(), before + 5000);
  shot("presents_none");

  ASSERT_TRUE(taps({"text:受取履歴"}));
  frames(10);
  EXPECT_EQ(count("受取日時"), 2);
  shot("presents_log");
  backKey();
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(scene(), "Home");

  // Some raise what an idol can reach, which is told before the list goes on.
  changePlayer(files(), [](server::Player& player) {
    constexpr int kRaised = 5;
    auto& pair = server::master().CharacterParamPair.at(0);
    auto prize = server::prizeOf(server::GameDef::PRIZE_TYPE_CHARAPARA_MAX, pair->id, kRaised);
    prize.name = "汐音の得意な能力";
    player.send(prize, server::AddCauseDef::MISSION, "実績の報酬");
  });
  ASSERT_TRUE(taps({"links/present/btn"}));
  ASSERT_TRUE(waitsFor("the present", [] { return offered() == 1; }));
  frames(20);
  shot("presents_limit");
  ASSERT_TRUE(taps({"text:受け取る"}));
  ASSERT_TRUE(waitsFor("the higher limit", [] { return count("レベル上限突破") == 1; }));
  frames(20);
  shot("presents_limit_raised");
  backKey();
  EXPECT_TRUE(isOpen());
  EXPECT_EQ(waiting(), 0);
}

TEST_F(RewardsTest, PhotosThatWereThereAlreadyBringABonus) {
  using QRVFW::Server::AddCauseDef;
  using Bonus = Vexa::Scenes::LimitBreak::UI::View;
  start();
  frames(60);
  PrizeData::List prizes;
  // Builds one entry of a bonus: so many of an item, and the photo it was paid for. A photo of 0
  // means that none is named.
  auto pay = [&](int item, int num, std::int64_t photo) {
    auto prize = std::make_shared<HttpRequest::Util::SvPrizeCore>();
    prize->type = QRVFW::Server::GameDef::PRIZE_TYPE_ITEM;
    prize->id = item, prize->num = num;
    prize->cause = AddCauseDef::LIMITBREAK_RESOURCE, prize->cause_a = photo;
    prizes.push_back(std::make_shared<PrizeData>(prize));
  };
  int closed = 0;
  auto close = platform::Callback<>::always([&] { ++closed; });
  constexpr int kCoins = 1, kPoints = 2, kFilm = 5901, kPhotos = 7;
  // An entry without a photo is nothing to show: no window opens, and the callback runs at once so
  // that the caller can go on.
  pay(kFilm, 3, 0);
  EXPECT_FALSE(Bonus::OpenLimitBreakDialog(prizes, close));
  EXPECT_EQ(closed, 1);

  // The first photo has no points, so those of the others mustn't move up.
  auto owned = CardData::getList();
  // Coins run from the first photo to the last, points from the last back to the second. Entries
  // therefore have to be matched by photo and not by position: the second photo gets 1001 coins
  // and 201 points.
  for (int i = 0; i < kPhotos; ++i) pay(kCoins, 1000 + i, owned.at(i)->base_data->id);
  for (int i = kPhotos - 1; i > 0; --i) pay(kPoints, 200 + i, owned.at(i)->base_data->id);
  pay(kFilm, 2, 0);
  ASSERT_TRUE(Bonus::OpenLimitBreakDialog(prizes, close));
  frames(60);
  shot("duplicates");
  auto rows = platform::Node::any("ui_limit_break_window")->find("list/view/content")->children();
  // Seven photos fill two rows; the lines read below are in the first.
  ASSERT_EQ(rows.size(), 2u);
  auto line = [&](const char* path) { return rows[0]->find(path); };
  EXPECT_FALSE(line("null_00/duplicate_photo/root_base/root_value/root_point")->active());
  EXPECT_THAT(line("null_01/duplicate_photo/root_base/root_value/root_point/txt_value")
                  ->component<QRVFW::uGUI::TextWithIcon>()
                  ->text(),
              testing::EndsWith("201"));
  backKey();
  // The films of both calls, 3 and 2, are added up and shown after the photos.
  EXPECT_EQ(count("x5"), 1);  // both films
  shot("duplicates_film");
  // Going from the photos to the film doesn't count as closing. The callback runs once, after the
  // last window.
  EXPECT_EQ(closed, 1);
  backKey();
  EXPECT_EQ(closed, 2);
}

TEST_F(RewardsTest, TheItemBoxSortsWhatExpires) {
  start();
  frames(60);
  ASSERT_TRUE(taps({"text:閉じる", "SubMenu/button", "text:アイテムBOX"}));
  ASSERT_TRUE(comes("ItemBox"));
  frames(30);
  shot("items");
  for (const char* tab : {"text:活動", "text:フォト", "text:そのほか"}) {
    ASSERT_TRUE(taps({tab}));
    frames(20);
    // Skips the five bytes of \"text:\" so that the picture is named after the tab.
    shot("items_" + std::string(tab + 5));
  }
  ASSERT_TRUE(taps({"text:期限の近い順"}));
  EXPECT_EQ(count("アイテム順"), 1);
  backKey();
  EXPECT_TRUE(comes("MainMenu"));
}

TEST_F(RewardsTest, AFullItemBoxNeedsFewObjects) {
  startAtHome();
  auto master = Vexa::Context::data().basedata();
  changePlayer(files(), [&](server::Player& player) {
    HttpRequest::Util::SvRewardPack got;
    // Gives n pieces of each item n that the game's data knows.
    for (int item = 1; item < 10000; ++item)
      if (master->GetItemData(item))
        player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_ITEM, item, item), 0);
  });
  ASSERT_TRUE(taps({"SubMenu/button", "text:アイテムBOX"}));
  ASSERT_TRUE(comes("ItemBox"));
  ASSERT_TRUE(taps({"text:そのほか"}));
  frames(20);
  auto box = platform::Node::any("ui_itembox");
  using Vexa::Common::UI::ListCell::ItemInfoView;
  // The rows share a few cells that are filled again as the list moves; one cell for each item
  // would exceed this bound.
  EXPECT_LE(box->componentsBelow<ItemInfoView>(true).size(), 10u);

  // The last row is the last item, in either order, and stands where it stood after a change of tabs.
  auto items = ItemData::getListByTab(5);
  // More items than cells, or the reuse wouldn't be put to the test.
  ASSERT_GT(items.size(), 20u);
  auto last = std::ranges::max(items, {}, [](auto& item) { return item->base_data->id; });
  auto list = box->find("other/list")->component<platform::ScrollView>();
  // Not in view yet, so no cell carries its name. At position 0, the end of the list, one has to.
  EXPECT_EQ(count(last->base_data->name), 0);
  list->setNormalizedPosition(1, 0);
  frames(5);
  EXPECT_EQ(count(last->base_data->name), 1);
  shot("items_last");
  // The order is reversed and the tab left and entered again; the list has to keep its position
  // and still end with the same item.
  ASSERT_TRUE(taps({"text:期限の近い順", "text:フォト", "text:そのほか"}));
  frames(5);
  EXPECT_EQ(count(last->base_data->name), 1);
  EXPECT_FLOAT_EQ(list->normalizedPosition().y, 0);
}

}  // namespace
