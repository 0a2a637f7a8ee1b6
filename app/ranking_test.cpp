/*
 * Checks the ranking of the player's units in the whole game, from the choice of a stage to the
 * table and back. Points and grades aren't played for but written into the server's replies, so a
 * test sets the replies first and then opens the screen that asks for them. Screens are left and
 * entered again wherever a new answer has to be fetched, and the scene reached by the way back is
 * checked as well.
 */
#include "app/testing/chapter_game.h"
#include "game/data/tutorial.h"

namespace {

using platform::Node;

class RankingTest : public ChapterGame {
 protected:
  // False as well while the ranking table isn't open. On an open screen the object has to exist,
  // whether active or not.
  static bool isShown(const char* object) {
    auto screen = Node::any("ui_idol_ranking");
    return screen && screen->find(object)->active();
  }
  // From the menu, as the screens stand after their guides.
  static void open() {
    ASSERT_TRUE(taps({"SubMenu/button", "text:ランキング"}));
    ASSERT_TRUE(comes("Ranking"));
    frames(60);
  }
  static void openTable(const char* button) {
    ASSERT_TRUE(taps({button}));
    ASSERT_TRUE(comes("Ranking.Table"));
    frames(90);
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    frames(30);
  }
  // So many points for the units, in turn; those that have risen are in grade 2.
  void score(std::vector<int> points, std::size_t risen) {
    // The lambda keeps copies, as it runs with later replies. Each round searches on from the last
    // place, and 910 points turn \"pt\":0 into \"pt\":910, so the next search finds the next unit.
    // A unit without grade or points writes back the text searched for, so it has to stand last.
    // More points than units in the reply would make replace() throw.
    alter("RankingBronzeInfo.do", [points, risen](std::string reply) {
      std::size_t at = 0;
      for (std::size_t i = 0; i < points.size(); ++i) {
        std::string none = "\"gu\":0,\"pt\":0";
        at = reply.find(none, at);
        reply.replace(at, none.size(),
                      "\"gu\":" + std::to_string(i < risen ? 2 : 0) + ",\"pt\":" + std::to_string(points[i]));
      }
      return reply;
    });
  }
};

TEST_F(RankingTest, TheUnitsStandInTheTownsTable) {
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  open();
  shot("ranking");
  // Gold is closed, and says why.
  ASSERT_TRUE(taps({"text:ゴールドステージ"}));
  frames(30);
  EXPECT_EQ(count("ステージ未開放"), 1);
  shot("ranking_locked");
  ASSERT_TRUE(taps({"text:OK"}));

  // The table's guide waits until there is one.
  constexpr int kGuide = 11300;
  // Marks the guide as not yet seen, so that it is due again.
  for (auto& flag : Vexa::Scenes::Tutorial::Manager::tutorial_status->flag_list)
    if (flag->id == kGuide) flag->val = 0;
  // Refused first, then answered. The refused table shows its notice and no guide; had the guide
  // been spent on it, the second round would count 0 instead of 1.
  for (bool isThere : {false, true}) {
    isThere ? allow("RankingBronzeInfo.do") : refuse("RankingBronzeInfo.do");
    ASSERT_TRUE(taps({"text:ランキングを見る"}));
    ASSERT_TRUE(comes("Ranking.Table"));
    frames(90);
    EXPECT_EQ(isShown("missing"), !isThere);
    EXPECT_EQ(count("活動の成績で、町のユニットと順位を競います。"), isThere);
    if (isThere) taps({"text:閉じる"});
    frames(30);
    backKey(60);
    ASSERT_TRUE(comes("Ranking"));
  }

  // Nobody has played yet.
  openTable("text:ランキングを見る");
  EXPECT_EQ(count("----位"), 5);
  ASSERT_TRUE(taps({"text:自分の順位"}));
  frames(30);
  shot("ranking_table_none");
  EXPECT_TRUE(isShown("no_entry"));
  backKey(60);
  ASSERT_TRUE(comes("Ranking"));

  score({910, 2400, 150, 40, 0}, 0);
  openTable("text:ランキングを見る");
  shot("ranking_table");
  // Four of the five units have points and so a rank; the one with 0 stays without.
  EXPECT_EQ(count("----位"), 1);
  EXPECT_EQ(count("10位　以内"), 1);
  ASSERT_TRUE(taps({"text:詳細"}));
  frames(40);
  shot("ranking_prize");
  EXPECT_EQ(count("報酬詳細"), 1);
  backKey(60);
  EXPECT_EQ(count("報酬詳細"), 0);
  ASSERT_TRUE(taps({"text:上位"}));
  frames(30);
  shot("ranking_table_top");
  ASSERT_TRUE(taps({"text:自分の順位", "text:ハチミツ通り"}));
  frames(30);
  shot("ranking_table_around");
  EXPECT_EQ(count("あなた"), 1);
  EXPECT_FALSE(isShown("no_entry"));
  backKey(60);
  ASSERT_TRUE(comes("Ranking"));

  // Free play leads there, too, and gets its visitor back.
  ASSERT_TRUE(taps({"text:ホーム"}));
  ASSERT_TRUE(comes("Home"));
  ASSERT_TRUE(taps({"text:活動"}));
  ASSERT_TRUE(comes("MiniGame.MGModeSelect"));
  frames(60);
  if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
  openTable("text:ランキング");
  EXPECT_EQ(count("----位"), 1);
  backKey(60);
  EXPECT_TRUE(comes("MiniGame.MGModeSelect"));
}

// A unit that has risen keeps its place in the table; the way back leads to its stage.
TEST_F(RankingTest, GoldOpensAndIsFoundAgain) {
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  // Opens gold in the reply, and the next one fills it with two units, as many as score() below
  // lets rise.
  alter("RankingTop.do", [](std::string reply) {
    std::string closed = "\"is_gold\":false";
    return reply.replace(reply.find(closed), closed.size(), "\"is_gold\":true");
  });
  alter("RankingGoldInfo.do", [](std::string reply) {
    std::string none = "\"info\":[]", risen = R"("info":[{"group_info":{"icon":"img_icon_unit_1"}},)"
                                              R"({"group_info":{"icon":"img_icon_unit_2"}}])";
    return reply.replace(reply.find(none), none.size(), risen);
  });
  score({910, 2400, 150, 40, 0}, 2);
  open();
  ASSERT_TRUE(taps({"text:ゴールドステージ"}));
  frames(30);
  shot("ranking_gold");
  openTable("now/go/button/btn_anim_root");
  // As in the table without risen units, one unit has no rank: the two in grade 2 haven't lost
  // theirs.
  EXPECT_EQ(count("----位"), 1);
  ASSERT_TRUE(taps({"bar/line/back"}));
  ASSERT_TRUE(comes("Ranking"));
  frames(60);
  EXPECT_TRUE(Node::any("ui_ranking_select")->find("stages/gold")->active());

  // Without answers there are empty tabs, and a way back.
  refuse("RankingTop.do");
  refuse("RankingBronzeInfo.do");
  // Leaving and opening again makes the screen ask anew, now without an answer. Two requests are
  // refused, yet the player is told once.
  backKey(60);
  ASSERT_TRUE(comes("MainMenu"));
  open();
  shot("ranking_refused");
  EXPECT_EQ(count("ランキングの情報を取得できませんでした。"), 1);
  backKey(60);
  ASSERT_TRUE(comes("MainMenu"));
}

}  // namespace
