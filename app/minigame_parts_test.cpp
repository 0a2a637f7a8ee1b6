/*
 * Tests what the mini-games share, in two ways. One test opens the page with the common parts,
 * taps them one after the other over a running show and leaves pictures, then tries AUTO, pause
 * and retire. The other replaces the server's answer to the start of a play and counts in two
 * callbacks whether the play began or was refused. Both begin from Home, which atHome reaches
 * through the title.
 */
#include "app/testing/whole_game.h"
#include "game/api/records/player_master.h"
#include "game/data/item_data.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "server/route.h"

namespace {

using Vexa::Scenes::MiniGame::Common::MGGameMain;

// The page on which developers look at what all mini-games share. Leaves a picture of each part.
class MiniGameParts : public WholeGame {
 protected:
  void atHome() {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
  }
  void open() {
    atHome();
    QRVFW::Scene::Manager::ChangeSceneNoReturn("MGParts");
    ASSERT_TRUE(comes("MGParts"));
    frames(60);
  }
  // After so many frames each.
  static void look(const char* button, std::initializer_list<int> moments) {
    ASSERT_TRUE(taps({button}));
    int seen = 0;
    for (int moment : moments) {
      // The moments are waits, not times since the tap: {20, 40, 60} gives pictures after 20, 60
      // and 120 frames, numbered 1 to 3.
      frames(moment);
      shot(std::string("minigame_") + button + "_" + std::to_string(++seen));
    }
  }
};

TEST_F(MiniGameParts, WorkTogetherOverARunningShow) {
  open();
  look("Passion", {20, 40, 60});
  frames(120);
  look("Choose", {20});
  look("Buffs", {12, 30});
  look("Score", {18, 22, 30});
  frames(60);
  look("Rating", {10});
  look("Skill", {12, 40});
  frames(180);
  look("Appeal", {30, 110});
  frames(150);
  look("Entry", {30});
  frames(60);
  look("Wipe", {11});
  frames(30);
  look("Link", {30, 60});
  frames(90);
  look("Filmed", {20});
  look("Banners", {40});
  frames(90);
  look("Rewards", {20});
  ASSERT_TRUE(taps({"text:ドロップ"}));
  frames(5);
  shot("minigame_Rewards_2");
  ASSERT_TRUE(taps({"text:閉じる", "text:AUTO"}));
  frames(10);
  EXPECT_TRUE(MGGameMain::sMGGameMain->IsAuto);
  shot("minigame_auto");
  ASSERT_TRUE(taps({"pause/ui_btn_pause"}));
  EXPECT_EQ(platform::Clock::scale(), 0);
  // Frames still run while the scale is 0, so the pause window can come in although the show
  // stands still.
  frames(20);
  shot("minigame_pause");
  ASSERT_TRUE(taps({"text:リタイア"}));
  frames(20);
  shot("minigame_retire");
  ASSERT_TRUE(taps({"text:キャンセル", "text:再開"}));
  EXPECT_EQ(platform::Clock::scale(), 1);
}

// An item that has expired stops nothing; whatever else is wrong, the play doesn't begin.
TEST_F(MiniGameParts, APlayBeginsOnlyWhenTheServerAgrees) {
  atHome();
  auto& play = Vexa::MGContext::data();
  int begun = 0, refused = 0;
  // A reference into the server's own table: assigning to it changes what the running server
  // replies. The copy in own is put back at the end.
  auto& answer = server::routes().at("MinigameStart.do").answer;
  auto own = answer;
  // Makes the server reply with this code, puts a single item in use, and asks for a start. Each
  // call sets UseItemList afresh, whatever the last one left.
  auto ask = [&](int code) {
    answer = [code](auto&, auto&) {
      QRVFW::Http::Response reply;
      reply.res_code = code;
      reply.msg = "いまは始められません。";
      return "{" + server::commonMembers(reply) + "}";
    };
    play.UseItemList = {std::make_shared<HttpRequest::Item::SvItemMgmBoostBase>(999999, 1, 0, 10)};
    play.ConnectionServerToGameStart(platform::Callback<>::always([&] { ++begun; }),
                                     platform::Callback<>::always([&] { ++refused; }));
  };
  ask(0);
  ASSERT_TRUE(waitsFor("a start", [&] { return begun == 1; }));
  EXPECT_EQ(play.UseItemList.size(), 1u);
  // The expired item is told of first; begun stays at 1 until OK is tapped. Then the play starts
  // without the item, and refused is still 0.
  ask(30000);
  ASSERT_TRUE(waitsFor("a word", [&] { return Driver::tappable("text:OK").has_value(); }));
  EXPECT_EQ(begun, 1);
  ASSERT_TRUE(taps({"text:OK"}) && waitsFor("a start", [&] { return begun == 2; }));
  EXPECT_TRUE(play.UseItemList.empty());
  EXPECT_EQ(refused, 0);

  // Of an item that lies in two stacks only one may have expired.
  ask(30000);
  auto item = play.UseItemList.at(0);
  // Set only after ask, which would overwrite the list, and before waitsFor runs the frames in
  // which the reply is dealt with. Items and stacks belong together by position.
  play.UseItemList = {item, item};
  play.UseItemStacks = {7001, 7002};
  int known = ItemData::getList().at(0)->base_data->id;
  // Stack 7001 gets the limit 1, long past, and 7002 gets 0, which counts as no limit. So 7002
  // alone has to remain.
  for (auto [stack, limit] : {std::pair{7001, 1}, {7002, 0}})
    ItemData::update(platform::Shared<HttpRequest::Item::SvItem>(
        std::make_shared<HttpRequest::Item::SvItem>(stack, known, 1, limit)));
  ASSERT_TRUE(waitsFor("a word", [&] { return Driver::tappable("text:OK").has_value(); }));
  ASSERT_TRUE(taps({"text:OK"}) && waitsFor("a start", [&] { return begun == 3; }));
  EXPECT_EQ(play.UseItemStacks, std::vector<std::int64_t>{7002});
  EXPECT_EQ(play.UseItemList.size(), 1u);
  // With another code OK leads to the refusal: begun stays at 3.
  ask(60000);
  ASSERT_TRUE(taps({"text:OK"}) && waitsFor("an end", [&] { return refused == 1; }));
  EXPECT_EQ(begun, 3);
  answer = own;
}

}  // namespace
