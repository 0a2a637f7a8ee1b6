/*
 * Plays through the page of an event and its rankings, and checks the texts on the screen while
 * the server's state is changed underneath. The first test takes one event from no points through
 * 960 points to the counting and the final result, by giving points at the server and moving its
 * clock. The second has requests refused and checks that the back key still leads out. After a
 * change at the server, open() enters the page anew, and expect() lets it settle, takes a picture
 * and looks for the texts.
 */
#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/data/card_data.h"
#include "game/ui/cards/card_detail.h"
#include "platform/ui/controls/scroll_view.h"
#include "server/testing/wait.h"

namespace {

// The page of the event that is open, and its rankings.
class EventTest : public ChapterGame {
 protected:
  // The clock's lead is shared by the whole process, so left standing it would put the next test
  // days ahead.
  ~EventTest() override {
    end();
    server::clockLead = 0;
  }
  // All of them, as soon as the screen has settled.
  static void expect(const char* picture, std::initializer_list<const char*> texts) {
    SCOPED_TRACE(picture);
    frames(60);
    shot(picture);
    // A text may occur more than once. A missing one is noted without ending the test, so one run
    // reports all that are missing.
    for (const char* text : texts) EXPECT_GT(count(text), 0) << text;
  }
  static void backKey() {
    frames(30);
    // Needs the class name in front, or this function would call itself without end.
    WholeGame::backKey();
  }
  static void open(int event) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("EventTop", platform::Array<int>{event, 0, 0, 0});
    EXPECT_TRUE(comes("EventTop"));
  }
  // Points in its present round, then photos that help.
  void takePart(int points) {
    changePlayer(files(), [=](server::Player& player) {
      const server::Event& event = **server::rules<server::EventTable>().list.begin();
      ::HttpRequest::Util::SvRewardPack got;
      event.gain(player, got, points);
      for (int photo : event.photos)
        player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_CARD, photo, 1), 0);
      // The photos were given at the server behind the game's back, so the game's own cards are
      // brought up to date here. The test looks one of them up there later.
      CardData::update(got.card);
    });
  }
};

TEST_F(EventTest, RunsIsCountedAndTellsItsResults) {
  server::waitForEvent(1);
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(30);
  shot("event_home");
  ASSERT_TRUE(taps({"ui_cell_home_info_banner/btn"}));
  ASSERT_TRUE(comes("EventTop"));
  expect("event_top_new", {"----位", "0 Pt", "30 Pt", "イベント進行中！"});
  // Counts don't fall below zero, so a sum of zero means that none of the texts is there.
  EXPECT_EQ(count("特効ボーナス") + count("入賞") + count("終了"), 0);

  // Who has no points sees what places bring, but has none.
  ASSERT_TRUE(taps({"text:順位報酬"}));
  ASSERT_TRUE(comes("EventRanking"));
  expect("event_ranking_rewards_new", {"----Pt", "----位", "上位----%", "11位～", "更新"});
  EXPECT_EQ(count("まだイベントに参加していません"), 0);
  ASSERT_TRUE(taps({"text:自分の順位"}));
  expect("event_ranking_not_entered", {"まだイベントに参加していません"});
  backKey();
  ASSERT_TRUE(comes("EventTop"));
  backKey();
  ASSERT_TRUE(comes("Home"));

  // 960 points leave the player 40 short of the reward at 1,000, so both numbers show on the page.
  takePart(960);
  open(1);
  expect("event_top", {"15位", "上位30%入賞中", "960 Pt", "1,000 Pt", "特効ボーナス"});
  ASSERT_TRUE(taps({"bonus/detail"}));
  expect("event_bonus", {"100%", "10%", "15%", "炭谷 燈吾"});
  backKey();
  // Each of these photos tells of it.
  constexpr int kHelps = 651;
  Vexa::Scenes::CardDetail::hooks().open(CardData::getByBaseId(kHelps), {});
  expect("event_photo", {"「灯台まつり」のイベントPtが20%増える"});
  backKey();
  ASSERT_TRUE(taps({"text:イベント詳細"}));
  expect("event_rules", {"イベント詳細"});
  backKey();
  ASSERT_TRUE(taps({"text:順位報酬"}));
  ASSERT_TRUE(comes("EventRanking"));
  expect("event_ranking_rewards", {"960Pt", "15位", "上位30%", "いま"});
  ASSERT_TRUE(taps({"text:詳細"}));
  expect("event_ranking_detail", {"報酬詳細", "虹色のフィルム"});
  backKey();
  ASSERT_TRUE(taps({"text:上位"}));
  expect("event_ranking_top", {"1位", "2位", "石段の達人"});
  // At place 15 the player isn't in the top list. The list around the own place shows her between
  // 14 and 16.
  EXPECT_EQ(count("あなた"), 0);
  ASSERT_TRUE(taps({"text:自分の順位"}));
  expect("event_ranking_around", {"あなた", "14位", "16位"});
  ASSERT_TRUE(taps({"text:Pt報酬"}));
  expect("event_ranking_points", {"★4以上確定フォトチケット", "1,500"});  // from the next one on
  // Height 0 is the lower end of the list, where the rewards checked next are.
  platform::Node::any("pt_rewards")->component<platform::ScrollView>()->setNormalizedPosition({1, 0});
  expect("event_ranking_points_below", {"2,500Pt以上", "100Ptごと"});
  backKey();
  ASSERT_TRUE(comes("EventTop"));

  // Its chapter opens behind the first one; then there is a way there and back.
  ASSERT_TRUE(taps({"text:チャプターへ"}));
  expect("event_chapter_closed", {"第1話のあと、まつりの間だけ"});
  backKey();
  // With the first episode noted as cleared at the server, the tap that just brought the notice
  // now leads to the chapter.
  changePlayer(files(), [](server::Player& player) {
    constexpr int kFirst = 100201;
    player.note("clear", 1, kFirst);
  });
  ASSERT_TRUE(taps({"text:チャプターへ"}));
  ASSERT_TRUE(comes("Training.ChapterSelect"));
  // Where each press of the back key leads: from the chapters to the event, from there to the
  // chapters again, and then out to the categories instead of round in a circle.
  for (const char* back : {"EventTop", "Training.ChapterSelect", "ChapterSelect.Category"}) {
    backKey();
    ASSERT_TRUE(comes(back));
  }

  // The lead adds up: ten days on, the event is over but still being counted, and one more day
  // makes the places final.
  server::clockLead += 10 * server::kDay;
  open(1);
  expect("event_counting", {"集計中", "終了", "960 Pt"});
  EXPECT_EQ(count("入賞") + count("イベント進行中！") + count("特効ボーナス") + count("次の報酬") +
                count("チャプターへ"),
            0);
  ASSERT_TRUE(taps({"text:順位報酬"}));
  ASSERT_TRUE(comes("EventRanking"));
  expect("event_ranking_counting", {"ただいま集計中です", "960Pt"});
  EXPECT_EQ(count("更新"), 0);
  ASSERT_TRUE(taps({"text:Pt報酬"}));
  expect("event_ranking_counting_points", {"★4以上確定フォトチケット"});
  // The notice belongs to the places. Rewards for points don't depend on the counting, so their
  // list stays.
  EXPECT_EQ(count("ただいま集計中です"), 0);

  server::clockLead += server::kDay;
  open(1);
  expect("event_over", {"15位", "上位30%入賞", "終了", "次のイベントは"});
  // This wording says that a place is held for now, so it must be gone once the result stands.
  EXPECT_EQ(count("入賞中"), 0);
}

TEST_F(EventTest, WhateverIsRefusedThereIsAWayBack) {
  server::waitForEvent(2);
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  // Has to come before the change of scene, which sends the request. The scene opens all the same
  // and shows the message in place of the event.
  refuse("EventTop.do");
  QRVFW::Scene::Manager::ChangeScene("EventTop", platform::Array<int>{2, 1, 0, 0});
  ASSERT_TRUE(comes("EventTop"));
  expect("event_refused", {"イベントの情報を取得できませんでした。"});
  backKey();
  ASSERT_TRUE(comes("Home"));
  allow("EventTop.do");
  open(2);
  expect("event_top_2", {"イベント進行中！"});
  refuse("EventRanking.do");
  ASSERT_TRUE(taps({"text:Pt報酬"}));
  ASSERT_TRUE(comes("EventRanking"));
  expect("event_ranking_refused", {"ランキングの情報を取得できませんでした。"});
  backKey();
  ASSERT_TRUE(comes("EventTop"));

  // One that is over leads Home.
  allow("EventRanking.do");
  // Event 2 is running by now, so event 1 is a past one. Its page isn't waited for, just the
  // message and the way Home.
  QRVFW::Scene::Manager::ChangeScene("EventTop", platform::Array<int>{1, 0, 0, 0});
  ASSERT_TRUE(taps({"text:OK"}));
  EXPECT_TRUE(comes("Home"));
}

}  // namespace
