/*
 * Tests missions and achievements from the deed to the prize. One test plays a chapter, the other
 * writes the player's record directly; both then receive prizes singly and all at once, and check
 * what takes the place of the received ones. Refusals by the server are tried before the real
 * thing, since they must leave the list as it was. The helpers wait for texts and compare the
 * badge in the bar below with the server's number.
 */
#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "framework/http/define.h"
#include "game/data/tutorial.h"
#include "platform/ui/text.h"
#include "server/dice.h"

namespace {

// Something is done, seen, and paid: missions and achievements.
class MissionsTest : public ChapterGame {
 protected:
  // Those that a button of their own receives.
  static int offered() { return count("受け取る") - count("すべて受け取る"); }
  // Takes the place of WholeGame's shows in these tests and waits until at least one such text is
  // there.
  static bool shows(const std::string& begin) {
    return waitsFor(begin, [&] { return count(begin) > 0; });
  }
  static void backKey() {
    // Right after a tap the back key rests, so a press without this wait could be lost.
    frames(30);
    WholeGame::backKey();
  }
  // What the bar below says can be collected is so.
  static void expectTrueBadge() {
    // The server is asked anew, so a badge left over from before the last receipt would be
    // noticed. With nothing to collect the badge has to be hidden, and its number isn't read.
    int all = ask<::HttpRequest::Home::GetHomeInfoRequest>()->foot->menu->num_badge;
    auto badge = platform::Node::any("ui_footer_menu_part")->find("bar/SubMenu/badge");
    EXPECT_EQ(badge->active(), all > 0);
    if (all > 0) {
      EXPECT_EQ(badge->componentsBelow<platform::Text>().at(0)->text(), std::to_string(all));
    }
  }
  static void look(const char* picture) {
    frames(60);
    shot(picture);
  }
};

TEST_F(MissionsTest, WhatWasDoneIsPaidAndTheNextOneComes) {
  using Code = QRVFW::Server::ResCode;
  constexpr int kChapter = 100201, kWellPlayed = 3200;
  // Seeded before the start, so that the days of the chapter fall out the same in each run.
  server::dice.seed(7);
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  ask<::HttpRequest::Adv::ChapterStartRequest>(kChapter);
  liveDays(40, kWellPlayed);
  ask<::HttpRequest::Adv::ChapterEndRequest>();
  ASSERT_TRUE(taps({"SubMenu/button", "text:ホーム"}));
  ASSERT_TRUE(comes("Home"));
  ASSERT_TRUE(taps({"text:閉じる"}));  // an event is open to who has come so far
  // The home screen may not be built yet in the first rounds, hence the test for null.
  ASSERT_TRUE(waitsFor("badge", [] {
    auto home = platform::Node::any("ui_home_top");
    return home && home->find("links/mission/mark")->active();
  }));
  ASSERT_TRUE(taps({"links/mission/btn"}));
  ASSERT_TRUE(comes("Mission"));
  ASSERT_TRUE(shows("はじめの一歩"));
  frames(30);
  shot("missions");

  // Refused, all is as it was, and can be tried again.
  refuse("MissionResult.do", Code::ERR_MISSION_OUT_TERM);
  refuse("MissionResultAll.do", Code::ERR_MISSION_DONT_CLEARED);
  for (const char* button : {"text:受け取る", "text:すべて受け取る"}) {
    // The refusal is told in a window, which OK closes. The mission must then stand in the list
    // exactly once, neither gone nor doubled.
    ASSERT_TRUE(taps({button, "text:OK"}));
    frames(40);
    EXPECT_EQ(count("はじめの一歩"), 1);
  }
  allow("MissionResult.do");
  allow("MissionResultAll.do");

  ASSERT_TRUE(taps({"text:受け取る"}));
  ASSERT_TRUE(shows("報酬獲得"));
  frames(30);
  shot("missions_prize");
  ASSERT_TRUE(taps({"text:閉じる"}));
  // The next mission takes the place of the first and already counts what was done, so it stands
  // at 1 of 5.
  ASSERT_TRUE(shows("次の一歩"));
  EXPECT_EQ(count("はじめの一歩"), 0);
  EXPECT_EQ(count("1/5"), 1);

  // The prizes of a day lie in the present box.
  ASSERT_TRUE(taps({"text:デイリー"}));
  frames(20);
  int prizes = offered();
  // With fewer than two, receiving all would show no more than receiving one.
  EXPECT_GE(prizes, 2);
  shot("missions_daily");
  ASSERT_TRUE(taps({"text:すべて受け取る", "text:プレゼントBOXへ"}));
  ASSERT_TRUE(waitsFor("presents", [] { return platform::Node::any("ui_presentbox") != nullptr; }));
  frames(60);
  backKey();
  EXPECT_FALSE(platform::Node::any("ui_presentbox"));
  EXPECT_EQ(offered(), 0);
  EXPECT_EQ(count("2/3"), 1);  // what was received counts for another one
  shot("missions_received");
  expectTrueBadge();

  ASSERT_TRUE(taps({"text:初心者", "text:すべて受け取る", "text:閉じる", "text:詳細"}));
  ASSERT_TRUE(shows("達成条件"));
  frames(30);
  shot("missions_condition");
  backKey();
  EXPECT_EQ(count("達成条件"), 0);
  ASSERT_TRUE(taps({"text:詳細", "text:挑戦する"}));
  ASSERT_TRUE(comes("ChapterSelect.Category"));
}

TEST_F(MissionsTest, AchievementsBringTitlesForIdolsUnitsAndTheProducer) {
  using Code = QRVFW::Server::ResCode;
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  // Written into the saved record instead of played: two idols and a unit by their ids, and one
  // count without an id.
  changePlayer(files(), [](server::Player& player) {
    constexpr int kShione = 1, kTsuzumi = 2, kHibana = 102;
    player.note("chapter", 10, kShione);
    player.note("minigame", 3, kShione);
    player.note("minigame", 12, kTsuzumi);
    player.note("photo", 8, kTsuzumi);
    player.note("minigame", 5, kHibana);
    player.note("bloom", 4);
  });

  // Without an answer there is an empty list, and a way back.
  refuse("RecodeList.do");
  ASSERT_TRUE(taps({"links/mission/btn", "text:実績"}));
  ASSERT_TRUE(comes("Achievement"));
  look("achievements_refused");
  backKey();
  ASSERT_TRUE(comes("Mission"));
  allow("RecodeList.do");
  // The guide opens only while its flag is 0. It is reset before the page is entered, and the back
  // key then closes the guide, not the page.
  for (auto& guide : Vexa::Scenes::Tutorial::Manager::tutorial_status->flag_list)
    if (guide->id == QRVFW::Server::TutorialFlagDef::FREE_WINDOW_PERFORMANCE) guide->val = 0;
  ASSERT_TRUE(taps({"text:実績"}));
  ASSERT_TRUE(shows("これまでの歩みが「実績」になります。"));
  look("achievements_guide");
  backKey();
  ASSERT_TRUE(shows("浜名 汐音とチャプターを1回クリア"));
  look("achievements");

  // Refused, all is as it was, and can be tried again.
  refuse("RecodeResult.do", Code::ERR_MISSION_OUT_TERM);
  refuse("RecodeResultAll.do", Code::ERR_MISSION_DONT_CLEARED);
  for (const char* button : {"text:受け取る", "text:すべて受け取る"}) {
    ASSERT_TRUE(taps({button, "text:OK"}));
    frames(40);
    EXPECT_EQ(count("浜名 汐音の担当"), 1);
  }
  allow("RecodeResult.do");
  allow("RecodeResultAll.do");

  // The next title can be had at once.
  ASSERT_TRUE(taps({"text:受け取る"}));
  ASSERT_TRUE(shows("報酬獲得"));
  look("achievements_title");
  // Once in the list and once in the prize window above it. When the window closes the next title
  // has taken its place, so the count falls to 0.
  EXPECT_EQ(count("浜名 汐音の担当"), 2);
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_TRUE(shows("浜名 汐音の相棒"));
  EXPECT_EQ(count("浜名 汐音の担当"), 0);

  ASSERT_TRUE(taps({"text:詳細"}));
  ASSERT_TRUE(shows("達成条件"));
  look("achievements_condition");
  backKey();
  EXPECT_EQ(count("達成条件"), 0);

  // Another idol's, all at once, and into the present box.
  ASSERT_TRUE(taps({"text:栗原 つづみ"}));
  look("achievements_other");
  ASSERT_TRUE(taps({"text:すべて受け取る"}));
  ASSERT_TRUE(shows("報酬獲得"));
  look("achievements_all");
  ASSERT_TRUE(taps({"text:プレゼントBOXへ"}));
  ASSERT_TRUE(waitsFor("presents", [] { return platform::Node::any("ui_presentbox") != nullptr; }));
  frames(60);
  backKey();
  EXPECT_FALSE(platform::Node::any("ui_presentbox"));
  ASSERT_TRUE(taps({"text:すべて受け取る"}));
  // Two again, for list and window, but this title has no successor.
  ASSERT_TRUE(waitsFor("the next title", [] { return count("栗原 つづみのアルバム係") == 2; }));
  ASSERT_TRUE(taps({"text:閉じる"}));
  look("achievements_received");
  expectTrueBadge();
  EXPECT_EQ(count("栗原 つづみのアルバム係"), 1);  // the last of its kind stays
  // Nothing of hers is left to receive, although finished titles still stand in the list.
  EXPECT_FALSE(Driver::tappable("text:受け取る"));

  ASSERT_TRUE(taps({"text:ユニット", "text:ヒバナ"}));
  look("achievements_unit");
  ASSERT_TRUE(taps({"text:受け取る", "text:閉じる"}));
  ASSERT_TRUE(shows("ヒバナ応援団長"));
  ASSERT_TRUE(taps({"text:プロデュース"}));
  look("achievements_producer");
  // The producer's tab has nobody to choose, so the unit's button must be gone.
  EXPECT_FALSE(Driver::tappable("text:ヒバナ"));

  // Each tab remembers who was chosen.
  ASSERT_TRUE(taps({"text:アイドル"}));
  // The list is back when a condition can be opened again; only then is it read.
  EXPECT_TRUE(waitsFor("her list", [] { return Driver::tappable("text:詳細").has_value(); }));
  EXPECT_EQ(count("栗原 つづみの特等席"), 1);
  ASSERT_TRUE(taps({"text:プロフィールへ"}));
  ASSERT_TRUE(comes("UserProf"));
}

}  // namespace
