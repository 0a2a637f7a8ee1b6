#include <gmock/gmock.h>

#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "framework/http/define.h"
#include "framework/purchase/endpoints.h"
#include "game/api/player/gacha.h"
#include "game/ui/cards/card_image.h"
#include "server/dice.h"
#include "server/testing/wait.h"

namespace {

using namespace HttpRequest::Gacha;
using QRVFW::Server::ItemDef;
using CardImage = Vexa::Common::UI::CardImage::View;

// Photo shoots, from the way in to the photos in the album.
class ShootsTest : public ChapterGame {
 protected:
  static constexpr const char* kScene = "Gacha.GachaTop";

  static bool isOpen(const char* panel) {
    auto node = platform::Node::any("ui_gacha_new");
    return node && node->find(panel)->active();
  }
  static void backKey() {
    frames(30);
    WholeGame::backKey();
  }
  // How many photos of a result are marked as new.
  static int newPhotos(const char* panel) {
    auto cards = platform::Node::any("ui_gacha_new")->find(panel)->componentsBelow<CardImage>();
    return static_cast<int>(
        std::ranges::count_if(cards, [](auto& card) { return card->node().find("new")->activeInTree(); }));
  }
  static void hold(const char* what) {
    using platform::Touch;
    auto place = Driver::tappable(what);
    ASSERT_TRUE(place) << what;
    platform::InputFeed::touch(1, Touch::Phase::Began, *place);
    frames(40);
    platform::InputFeed::touch(1, Touch::Phase::Ended, *place);
    frames(40);
  }
  // The player as the server knows them.
  void change(auto how) { changePlayer(files(), how); }
  int photos() {
    int count = 0;
    change([&](server::Player& player) { count = static_cast<int>(player.draws.size()); });
    return count;
  }

  void enter(bool hasFirst) {
    server::dice.seed(11);
    start();
    frames(60);
    taps({"text:閉じる"});
    if (!hasFirst) change([](server::Player& player) { player.note("gacha", 1, 1); });
    ASSERT_TRUE(taps({"bar/Menu5/button"}));
    ASSERT_TRUE(comes(kScene));
    frames(40);
  }
  // Past all that is staged.
  static bool passes(const char* panel) {
    return waitsFor(panel, [&] {
      if (Driver::tappable("ui_btn_skip")) taps({"ui_btn_skip"});
      return isOpen(panel);
    });
  }
  // By way of the bonus for photos that were there already.
  static bool returns() {
    return waitsFor("the shoots", [] {
      if (!isOpen("panel_top") && Driver::tappable("text:OK")) taps({"text:OK"});
      return isOpen("panel_top");
    });
  }
};

TEST_F(ShootsTest, TheFirstOneIsTakenAgainUntilItIsKept) {
  enter(true);
  shot("shoots_first");
  EXPECT_TRUE(shows("無期限"));
  EXPECT_FALSE(Driver::tappable("one/btn_gacha_root"));
  ASSERT_TRUE(taps({"ten/btn_gacha_root", "text:キャンセル"}));
  frames(20);
  ASSERT_TRUE(taps({"ten/btn_gacha_root", "text:OK"}));
  ASSERT_TRUE(passes("panel_ten"));
  frames(40);
  shot("shoots_first_photos");
  EXPECT_EQ(photos(), 0);
  // Whose stories wait until they are the player's.
  hold("text:雪村 こだま");
  ASSERT_TRUE(taps({"text:ストーリー", "text:フォトストーリー\nを見る"}));
  frames(30);
  EXPECT_TRUE(shows("見ることはできません"));
  for (int window = 0; window < 2; ++window) backKey();

  // Later: they are still there, and new even for somebody who has them already.
  ASSERT_TRUE(taps({"text:後で撮り直す"}));
  ASSERT_TRUE(comes("Home"));
  for (auto& [id, base] : Vexa::Context::data().basedata()->GetCardBaseAll()) {
    auto held = std::make_shared<HttpRequest::Card::SvCard>();
    held->base_id = id;
    held->num = 2;
    CardData::update(held);
  }
  ASSERT_TRUE(taps({"bar/Menu5/button"}));
  ASSERT_TRUE(comes(kScene));
  ASSERT_TRUE(passes("panel_ten"));
  EXPECT_EQ(newPhotos("panel_ten"), 10);
  ASSERT_TRUE(taps({"text:今すぐ撮り直す"}));
  ASSERT_TRUE(waitsFor("the staging", [] { return !isOpen("panel_ten"); }));
  ASSERT_TRUE(passes("panel_ten"));

  // The server can't keep them now.
  refuse("GachaRedraw.do");
  ASSERT_TRUE(taps({"text:OK"}));
  frames(30);
  EXPECT_TRUE(shows("この撮影結果で確定します。"));
  ASSERT_TRUE(taps({"text:キャンセル", "text:OK"}));
  frames(30);
  ASSERT_TRUE(taps({"text:OK"}));
  frames(40);
  allow("GachaRedraw.do");
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(passes("panel_ten"));
  ASSERT_TRUE(taps({"text:OK"}));
  frames(30);
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(
      waitsFor("the other shoots", [] { return isOpen("panel_top") && count("波止場の撮影会") > 0; }));
  EXPECT_EQ(photos(), 10);
  frames(40);
  shot("shoots");
  backKey();
  EXPECT_TRUE(comes("Home"));
}

TEST_F(ShootsTest, EachIsPaidAsItSays) {
  enter(false);
  auto top = ask<GachaRequest>();
  ASSERT_EQ(top->header->user->cp->free, 500);
  ask<QRVFW::HttpRequest::InAppPurchase::UserAgeChangeExecRequest>(1990, 1, 1);

  // One photo, then too few diamonds for ten.
  ASSERT_TRUE(taps({"one/btn_gacha_root"}));
  frames(20);
  EXPECT_TRUE(shows("[無償500個→450個]"));
  shot("shoots_confirm");
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(passes("panel_one"));
  frames(40);
  shot("shoots_one_photo");
  ASSERT_TRUE(returns());
  frames(30);
  ASSERT_TRUE(taps({"ten/btn_gacha_root"}));
  frames(20);
  EXPECT_TRUE(shows("ダイヤが 50個不足しています。"));
  ASSERT_TRUE(taps({"text:キャンセル"}));
  frames(20);
  ASSERT_TRUE(taps({"special/btn_gacha_root"}));
  frames(20);
  EXPECT_TRUE(shows("有償ダイヤが 20個不足しています。"));
  ASSERT_TRUE(taps({"text:OK"}));
  frames(60);
  shot("shoots_buy");
  ASSERT_TRUE(taps({"text:購入する"}));
  ASSERT_TRUE(waitsFor("the purchase", [] { return count("ダイヤ[有償") > 0; }));
  for (int window = 0; window < 2; ++window) backKey();
  ASSERT_TRUE(taps({"special/btn_gacha_root"}));
  frames(20);
  EXPECT_TRUE(shows("[有償60個→40個]"));
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(passes("panel_one"));
  ASSERT_TRUE(returns());
  frames(30);
  EXPECT_FALSE(Driver::tappable("special/btn_gacha_root"));  // tomorrow again

  // Tickets.
  ASSERT_TRUE(taps({"text:チケット"}));
  frames(20);
  shot("shoots_tickets");
  ASSERT_TRUE(taps({"special/btn_gacha_root"}));
  frames(20);
  EXPECT_TRUE(shows("[フォトチケット(★4以上確定)1枚→0枚]"));
  change([](server::Player& player) {
    HttpRequest::Util::SvRewardPack got;
    for (auto& photo : server::master().Card)
      player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_CARD, photo->id, 1), 0);
  });
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(passes("panel_one"));
  frames(60);
  // Who goes to read its story hears before what it has brought, being there already.
  hold("card_m_ui");
  ASSERT_TRUE(taps({"text:ストーリー", "text:フォトストーリー\nを見る"}));
  ASSERT_TRUE(comes("EpisodeChapter"));
  frames(30);
  EXPECT_TRUE(shows("フォト重複ボーナス"));
  ASSERT_TRUE(taps({"text:OK"}));
  for (int lists = 0; lists < 4 && scene() != kScene; ++lists) backKey();
  frames(60);
  ASSERT_TRUE(taps({"text:チケット"}));
  frames(20);
  ASSERT_TRUE(taps({"ten/btn_gacha_root", "text:OK"}));
  ASSERT_TRUE(passes("panel_ten"));
  ASSERT_TRUE(returns());
  frames(30);
  ASSERT_TRUE(taps({"one/btn_gacha_root"}));
  frames(20);
  EXPECT_TRUE(shows("フォトチケットが 1枚、不足しています。"));
  ASSERT_TRUE(taps({"text:閉じる"}));
  EXPECT_EQ(photos(), 13);
}

TEST_F(ShootsTest, BannersAndTabsMoveTogetherAndRefusalsLeadBack) {
  server::waitForEvent(1);
  enter(false);
  std::string group = "text:灯台まつり撮影会";
  ASSERT_TRUE(taps({group.c_str()}));
  frames(60);
  shot("shoots_event");
  EXPECT_TRUE(Driver::tappable("arrow_l/ui_btn_arrow_01"));
  EXPECT_FALSE(Driver::tappable("text:チケット"));  // no tickets here
  ASSERT_TRUE(taps({"arrow_r/ui_btn_arrow_01"}));
  frames(60);
  shot("shoots_week");
  EXPECT_FALSE(Driver::tappable("arrow_r/ui_btn_arrow_01"));
  for (const char* page : {"text:提供割合", "text:詳細"}) {
    ASSERT_TRUE(taps({page}));
    frames(40);
    EXPECT_TRUE(shows("■ "));
    shot("shoots_page_" + std::string(page + 5));
    backKey();
  }

  // Between the player's word and the first picture nothing else can begin.
  ASSERT_TRUE(taps({"one/btn_gacha_root"}));
  frames(20);
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(waitsFor("the staging", [] {
    EXPECT_FALSE(Driver::tappable("text:波止場の撮影会") || Driver::tappable("text:詳細"));
    return !isOpen("panel_top");
  }));
  ASSERT_TRUE(passes("panel_one"));
  ASSERT_TRUE(returns());
  frames(30);

  // What the server refuses is told, and the shoots come back; a second tap meets nothing.
  using Code = QRVFW::Server::ResCode;
  for (int code : {Code::GACHA_FINISH, Code::ERR_LESS_ITEM_COUNT}) {
    refuse("GachaExec.do", code);
    ASSERT_TRUE(taps({"one/btn_gacha_root", "text:OK"}));
    EXPECT_FALSE(Driver::tappable("one/btn_gacha_root"));
    frames(40);
    ASSERT_TRUE(taps({"text:OK"}));
    frames(40);
    EXPECT_TRUE(Driver::tappable("one/btn_gacha_root"));
  }
  allow("GachaExec.do");
  EXPECT_EQ(photos(), 1);

  // A banner at Home names the group to begin with.
  backKey();
  ASSERT_TRUE(comes("Home"));
  QRVFW::Scene::Manager::ChangeScene(kScene, platform::Array<int>{20, 0, 0, 0});
  ASSERT_TRUE(comes(kScene));
  frames(40);
  EXPECT_TRUE(shows("ヒバナのフォトだけ！"));
  // Only to begin with: what the player has chosen since stays.
  ASSERT_TRUE(taps({"text:波止場の撮影会"}));
  frames(60);
  refuse("GachaExec.do", Code::GACHA_FINISH);
  ASSERT_TRUE(taps({"one/btn_gacha_root", "text:OK"}));
  frames(40);
  ASSERT_TRUE(taps({"text:OK"}));
  frames(60);
  EXPECT_FALSE(shows("ヒバナのフォトだけ！"));
  EXPECT_TRUE(shows("★4以上が1枚確定！"));
  allow("GachaExec.do");

  // Without any lineup there is only Home.
  backKey();
  ASSERT_TRUE(comes("Home"));
  refuse("Gacha.do");
  ASSERT_TRUE(taps({"bar/Menu5/button"}));
  ASSERT_TRUE(comes(kScene));
  frames(30);
  ASSERT_TRUE(taps({"text:OK"}));
  EXPECT_TRUE(comes("Home"));
}

// Taps lead through the staging, however many there are; none of them presses what comes next.
TEST_F(ShootsTest, AHundredTapsShowAllPhotosAndPressNothing) {
  enter(false);
  change([](server::Player& player) { player.charge_point = 95; });
  ASSERT_TRUE(taps({"ten/btn_gacha_root", "text:OK"}));
  // Where OK will be, and the header's button for diamonds.
  constexpr platform::Vec2 kOk(1200, 60), kDiamonds(1206, 703);
  ASSERT_TRUE(waitsFor("photos", [&] {
    platform::InputFeed::tap(kOk);
    frames(2);
    return isOpen("panel_ten");
  }));
  for (int i = 0; i < 5; ++i)
    for (auto& place : {kOk, kDiamonds}) platform::InputFeed::tap(place), frames(2);
  frames(40);
  EXPECT_TRUE(isOpen("panel_ten"));
  EXPECT_TRUE(Driver::tappable("text:OK"));
  shot("shoots_charge");
  backKey();
  EXPECT_TRUE(returns());

  // It ends a staging as well, also one that had to wait for its photos.
  ASSERT_TRUE(taps({"text:チケット"}));
  frames(20);
  offer(false);
  ASSERT_TRUE(taps({"one/btn_gacha_root", "text:OK"}));
  ASSERT_TRUE(waitsFor("an error", [] { return Driver::tappable("text:リトライ").has_value(); }));
  offer(true);
  ASSERT_TRUE(taps({"text:リトライ"}));
  ASSERT_TRUE(waitsFor("the stage", [] { return Driver::tappable("ui_btn_skip").has_value(); }));
  backKey();
  EXPECT_TRUE(isOpen("panel_one"));

  // Where OK was, there is a shoot next.
  frames(30);
  auto ok = Driver::tappable("text:OK");
  ASSERT_TRUE(ok);
  for (int taps = 0; taps < 3; ++taps) platform::InputFeed::tap(*ok), frames(3);
  frames(30);
  EXPECT_TRUE(Driver::tappable("special/btn_gacha_root"));
}

}  // namespace
