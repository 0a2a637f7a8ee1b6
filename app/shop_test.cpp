/*
 * Plays the shop's screens by tapping their texts, and holds what the player reads there against
 * the balance and the goods the account has afterwards. The fixture starts the game and closes a
 * first window, so that a test can go straight to the shop or, through it, to the exchange.
 * Refusals are switched on with refuse and off with allow, and alter rewrites a reply. Later
 * counts and remainders rest on earlier purchases, so the steps within a test can't be reordered.
 */
#include <gmock/gmock.h>

#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "framework/account/login_manager.h"
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/purchase/endpoints.h"
#include "game/api/player/shop.h"
#include "game/data/chara_data.h"
#include "game/data/item_data.h"
#include "platform/services/billing.h"

namespace {

using namespace HttpRequest::ItemShop;
using Code = QRVFW::Server::ResCode;

// The kiosk on the quay, and the shops that take coins and medals.
class ShopGame : public ChapterGame {
 protected:
  ShopGame() {
    start();
    frames(60);
    taps({"text:閉じる"});
  }
  static bool tells(const char* text) {
    // The 30 frames pass whether the text came or not. They let a window settle before the tap
    // that usually follows.
    bool isThere = waitsFor(text, [&] { return count(text) > 0; });
    frames(30);
    return isThere;
  }
  static void backKey() {
    frames(40);
    WholeGame::backKey(40);
  }
  static int diamonds() {
    // Comes from a new request and not from the screen, so the two can be compared. Both kinds are
    // added, so a test needn't know which of them a purchase draws on.
    auto cp = *ask<ShopRequest>()->head->user->cp;
    return cp.buy + cp.free;
  }
  static void openShop() {
    ASSERT_TRUE(taps({"gems/shop"}));
    ASSERT_TRUE(comes("Shop"));
    frames(60);
  }
  static void openTrade() {
    openShop();
    ASSERT_TRUE(taps({"text:アイテム交換"}));
    ASSERT_TRUE(comes("TradeShop"));
    frames(60);
  }
};

TEST_F(ShopGame, AnItemIsBoughtUntilItIsSoldOut) {
  constexpr int kWelcome = 1006;
  ask<ItemShopExecRequest>(kWelcome);  // stands first until it has been taken
  openShop();
  shot("shop");
  ASSERT_TRUE(taps({"text:アイテム購入"}));
  frames(60);
  shot("shop_items");
  // Read after the welcome item has been taken, so that its price stays out of the sum. Three
  // purchases at 50 then leave before - 150.
  int before = diamonds();
  ASSERT_EQ(count("購入済"), 0);
  for (int bought = 1; bought <= 3; ++bought) {
    ASSERT_TRUE(taps({"text:購入する"}));
    ASSERT_TRUE(tells("ダイヤ 50個を消費して、"));
    if (bought == 1) shot("shop_confirm");
    ASSERT_TRUE(taps({"text:OK"}));
    ASSERT_TRUE(tells("1個、購入しました。"));
    EXPECT_EQ(count("日に3回（" + std::to_string(bought) + "/3）"), 1);
    if (bought == 1) shot("shop_bought");
    backKey();
  }
  EXPECT_EQ(count("購入済"), 1);
  EXPECT_EQ(diamonds(), before - 150);
  shot("shop_sold_out");

  // The way back from another screen leads to the same page.
  using QRVFW::Scene::Manager;
  // Leaves without the shop's own buttons, so the page and its sold out item have to be restored
  // by the way back alone.
  Manager::ChangeScene("Gallery");
  ASSERT_TRUE(comes("Gallery"));
  Manager::BackSceneResultNothing();
  ASSERT_TRUE(comes("Shop"));
  EXPECT_TRUE(tells("購入したいアイテムを選択"));
  EXPECT_EQ(count("購入済"), 1);
}

TEST_F(ShopGame, ARefusedPurchaseTellsWhyAndChangesNothing) {
  // Without the shop's list there is no empty page, and always a way back.
  refuse("ItemShopList.do");
  openShop();
  ASSERT_TRUE(taps({"text:アイテム購入"}));
  ASSERT_TRUE(tells("アイテムの情報を取得できませんでした。"));
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(30);
  allow("ItemShopList.do");
  ASSERT_TRUE(taps({"text:アイテム購入"}));
  frames(60);

  int before = diamonds();
  // Both codes have to end alike: a window with the code, and after its OK the list with more than
  // one item still for sale.
  for (int code : {201, Code::ERR_SHOP_CNT_OVER}) {
    refuse("ItemShopExec.do", code);
    ASSERT_TRUE(taps({"text:購入する", "text:OK"}));
    ASSERT_TRUE(tells("[code:"));
    shot("shop_refused");
    ASSERT_TRUE(taps({"text:OK"}));
    frames(60);
    EXPECT_GT(count("購入する"), 1);
  }
  allow("ItemShopExec.do");
  EXPECT_EQ(diamonds(), before);

  // What was bought is told, though the new list doesn't come.
  ASSERT_TRUE(taps({"text:購入する"}));
  // Refused only once the question is open. The purchase itself goes through ItemShopExec.do,
  // which is allowed again, so just the refresh after it fails.
  refuse("Shop.do");
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(tells("購入しました。"));
  backKey();
  EXPECT_GT(count("購入する"), 1);
  // The first key has closed the message. This one leads from the items to the shop's menu, and
  // the next from there to the home screen.
  backKey();
  EXPECT_EQ(count("購入したい項目を選択"), 1);
  backKey();
  EXPECT_TRUE(comes("Home"));
}

TEST_F(ShopGame, MissingDiamondsAreBoughtOnTheWay) {
  // Spent by request until less than 100 is left. The item below costs 50 and the window says that
  // 50 are missing, so the balance has to reach exactly 0 here.
  constexpr int kCoins = 1004;  // for 100
  while (diamonds() >= 100) ask<ItemShopExecRequest>(kCoins);
  ask<QRVFW::HttpRequest::InAppPurchase::UserAgeChangeExecRequest>(1990, 1, 1);
  openShop();
  for (const char* recovery : {"text:AP回復", "text:SP回復"}) {
    ASSERT_TRUE(taps({recovery}));
    ASSERT_TRUE(tells("使用する"));
    backKey();
  }
  ASSERT_TRUE(taps({"text:ダイヤ購入"}));
  ASSERT_TRUE(tells("価格"));
  shot("shop_diamonds");
  backKey();

  ASSERT_TRUE(taps({"text:アイテム購入"}));
  frames(60);
  ASSERT_TRUE(taps({"text:購入する", "text:OK"}));
  ASSERT_TRUE(tells("ダイヤが 50個不足しています。"));
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(tells("価格"));
  ASSERT_TRUE(taps({"text:購入する"}));
  ASSERT_TRUE(tells("ダイヤ[有償"));
  // One key for the message and one for the price list, which leads back to the items with the new
  // diamonds.
  backKey();
  backKey();
  int bought = diamonds();
  EXPECT_GE(bought, 60);
  ASSERT_TRUE(taps({"text:購入する", "text:OK"}));
  ASSERT_TRUE(tells("購入しました。"));
  backKey();
  EXPECT_EQ(diamonds(), bought - 50);
  backKey();
  EXPECT_EQ(count("購入したい項目を選択"), 1);
  shot("shop_richer");
  backKey();
  EXPECT_TRUE(comes("Home"));
}

TEST_F(ShopGame, CoinsAreExchangedWhileTheShopCloses) {
  openTrade();
  shot("trade");
  EXPECT_EQ(count("30,000"), 2);  // in the header and beside the list
  ASSERT_TRUE(taps({"text:メダル交換所"}));
  frames(30);
  shot("trade_medals");
  ASSERT_TRUE(taps({"text:提灯交換所"}));
  frames(30);
  shot("trade_lanterns");
  // The tab is still open after a look at the diamonds.
  ASSERT_TRUE(taps({"gems/shop"}));
  ASSERT_TRUE(comes("Shop"));
  backKey();
  ASSERT_TRUE(comes("TradeShop"));
  frames(60);
  EXPECT_GT(count("太鼓とコーヒー"), 0);
  // A shop that can't be had leaves the one before it open.
  refuse("ItemShopTabList.do");
  // The list is refused, so the tap must not change the tab: the photo from the lantern shop has
  // to stay on the screen.
  ASSERT_TRUE(taps({"text:コイン交換所"}));
  frames(30);
  EXPECT_GT(count("太鼓とコーヒー"), 0);
  allow("ItemShopTabList.do");

  ASSERT_TRUE(taps({"text:コイン交換所"}));
  frames(30);
  ASSERT_TRUE(taps({"text:あと2回\n交換する"}));
  ASSERT_TRUE(tells("コイン 5,000個を消費して、"));
  shot("trade_confirm");
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(tells("フォトチケットを購入しました。"));
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(60);
  EXPECT_EQ(count("25,000"), 2);
  EXPECT_EQ(ItemData::getByItemId(1001)->num(), 11);
  shot("trade_exchanged");

  // The second one is the last of the day, and of the shop.
  ASSERT_TRUE(taps({"text:あと1回\n交換する"}));
  // The 7 is the length of the text searched for, so the cut begins behind the bracket and ends
  // before the next closing one: "tab":[1,2] becomes "tab":[]. It is set between the question and
  // its OK, so that the exchange still succeeds and the list fetched after it is empty.
  alter("ItemShopTabList.do", [](std::string reply) {
    const size_t tabs = reply.find(R"("tab":[)") + 7;
    return reply.erase(tabs, reply.find(']', tabs) - tabs);
  });
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(tells("フォトチケットを購入しました。"));
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_TRUE(tells("交換期間が終了しました。"));
  shot("trade_closed");
  backKey();
  EXPECT_TRUE(comes("Home"));
}

TEST_F(ShopGame, APhotoThatWasThereAlreadyBringsItsBonus) {
  constexpr int kLanterns = 2002;
  bring(files(), kLanterns, 1650);
  openTrade();
  ASSERT_TRUE(taps({"text:提灯交換所"}));
  frames(30);
  // With 2 left the photo is new and the back key shows no bonus. With 1 left it is there already,
  // and closing the message brings up the bonus window.
  for (int left : {2, 1}) {
    ASSERT_TRUE(taps({("text:あと" + std::to_string(left) + "回\n交換する").c_str(), "text:OK"}));
    ASSERT_TRUE(tells("太鼓とコーヒーを購入しました。"));
    EXPECT_EQ(count("アイテムBOX"), 0);
    shot("trade_photo");
    backKey();
    EXPECT_EQ(count("フォト重複ボーナス"), left == 1);
  }
  shot("trade_photo_again");
  while (count("フォト重複ボーナス") > 0) backKey();
  EXPECT_EQ(count("あと0回"), 1);
  // The used up button is still drawn, but takes no taps. The next one with 1 left therefore
  // belongs to another item, the clothes.
  EXPECT_FALSE(Driver::tappable("text:あと0回\n交換する"));
  shot("trade_used_up");

  // Clothes go to the wardrobe.
  ASSERT_TRUE(taps({"text:あと1回\n交換する", "text:OK"}));
  ASSERT_TRUE(tells("汐音の浴衣を購入しました。"));
  EXPECT_EQ(count("「着せ替え」で着られます。"), 1);
  EXPECT_EQ(count("アイテムBOX"), 0);
  shot("trade_clothes");
  EXPECT_EQ(CharaData::getByCharaId(1)->data->style->costume_list.back()->id, 13);
}

// The one who plays, and what was paid for, whether the developers' tools are there or not.
TEST_F(ShopGame, AnAccountGoesOnBetweenTheProductAndTheDevelopersGame) {
  using Vexa::Context;
  constexpr int kLantern = 100;
  std::string player;
  int owned = 0;
  switchOff();
  // Goes from the product to the developers' game and back, so both directions are tried with the
  // same account.
  for (const char* package :
       {Context::BUNDLE_ID_JP_PRO, Context::BUNDLE_ID_JP_DEV, Context::BUNDLE_ID_JP_PRO}) {
    SCOPED_TRACE(package);
    install(package);
    start();
    auto& store = dynamic_cast<platform::ScriptedStore&>(platform::BillingService::get());
    // What the round before left unpaid has been credited during this start. From a balance of x,
    // the second round finds x + 100 and the third x + 200.
    EXPECT_EQ(store.pendingCount(), 0);
    if (!player.empty()) {
      EXPECT_EQ(QRVFW::Login::Manager::Account(), player);
      EXPECT_EQ(diamonds(), owned + kLantern);
    }
    player = QRVFW::Login::Manager::Account();
    owned = diamonds();
    store.detectPurchase("jp.talvinn.promo.lantern");  // the other one credits it
    switchOff();
  }
}

}  // namespace
