/*
 * Checks the parts of the result screen one by one, each built from its prefab or its own Create()
 * and fed with made-up numbers. The tests let frames pass, press buttons by their label and read
 * the texts and active nodes that the player would see. All of them rest on the play set up by the
 * fixture, which lives in the shared MGContext data, so a test that needs another game changes it
 * there.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/result/detail/detail_window.h"
#include "game/minigame/result/event_points.h"
#include "game/minigame/result/idol_cards.h"
#include "game/minigame/result/rewards.h"
#include "game/minigame/result/score_board.h"
#include "game/minigame/result/unit_ranking.h"
#include "game/ui/items/item_icon.h"

namespace Vexa::Scenes::MiniGame::MGResult {
namespace {

using QRVFW::uGUI::Manager;
using testing::ElementsAre;
using Icon = Vexa::Common::UI::Item::InactiveItemIconView;

class StageResultTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The play is game 7 with idols 1 to 5, in that order, and lists in the tests go by the same
  // order. Game 8 differs in its plus_param, which DetailsAddUpByParameter needs. Group 201 names
  // its members out of order, so that a mix-up of place and id would show.
  StageResultTest() {
    addMasterData(R"({
      "Minigame":[{"id":7,"type":1,"plus_param":3,"cast1":"センター","cast2":"メロディ"},
                  {"id":8,"type":1,"plus_param":2}],
      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true]}],
      "Character":[{"id":1,"name":"一"},{"id":2,"name":"二"},{"id":3,"name":"三"},{"id":4,"name":"四"},{"id":5,"name":"五"}],
      "CharacterGroup":[{"id":201,"name":"組","logo":"x","list":[3,1,2]}]})");
    play().SetAdvFlg(false, {}, false);
    play().SetGameId(7);
    std::vector<MGUseCharaData> unit;
    for (int idol = 1; idol <= 5; ++idol) unit.push_back({.charId = idol});
    play().SetMGUseCharDataList(unit);
  }
  static MiniGameDataManager& play() { return MGContext::data(); }
  template <class T>
  static platform::Ref<T> make(const std::string& name) {
    return Manager::Create<T>("Prefabs/Scenes/MiniGame/MGResult/UI/" + name);
  }
  template <class Condition>
  static bool comes(Condition&& isThere) {
    // The condition is tested before a frame passes, so one that already holds costs no time.
    // After 600 frames the wait fails instead of hanging.
    for (int i = 0; i < 600; ++i, frames(1))
      if (isThere()) return true;
    return false;
  }
};

TEST_F(StageResultTest, TheBoardCountsUpAndStampsTheRank) {
  // The first case makes a record: 21240 + 2120 = 23360 beats 9000. The second reaches 315 and
  // leaves the 9,000 standing. The third has adv set, so dashes replace the high score. In the
  // last, 0 against 0 is no record, since only a higher score counts. None has rank 2, at which
  // the board would open a guide before it finishes.
  struct Case {
    int total, special, old, rank, type;
    bool adv;
    const char *high, *shown;
  } cases[] = {{21240, 2120, 9000, 4, 2, false, "23,360", "00023360"},
               {300, 15, 9000, 3, 2, false, "9,000", "00000315"},
               {300, 0, 0, 5, 3, true, "ーーー", "00000300"},
               {0, 0, 0, 1, 1, false, "0", "00000000"}};
  for (auto& c : cases) {
    auto board = make<GameScoreBase>("GameScoreBase");
    int motions = 0;
    board->OnInitialize(c.total, c.special, c.old, c.total + c.special, c.rank, c.adv, 0);
    board->onRankMotion = platform::Callback<>::always([&] { ++motions; });
    // Frames alone must not start the board; it stays in Wait until StartAction().
    frames(3);
    EXPECT_EQ(board->actionState, GameScoreBase::eActionState::Wait);
    board->StartAction();
    ASSERT_TRUE(comes([&] { return board->IsFinish; })) << c.rank;
    // The callback could be called again and again, so a count of one shows that the board lets go
    // of it after the first call.
    EXPECT_EQ(motions, 1);
    EXPECT_EQ(textAt(board->node(), "total"), c.shown);
    EXPECT_EQ(textAt(board->node(), "high/number"), c.high);
    EXPECT_EQ(board->node().find("record")->active(), !c.adv && c.old < c.total + c.special);
    EXPECT_EQ(board->node().find("medal/rank")->component<Rank>()->rankType, c.type);
    board->node().remove();
  }
}

TEST_F(StageResultTest, DigitsStopFromTheLeft) {
  auto board = make<GameScoreBase>("GameScoreBase");
  board->OnInitialize(0, 0, 0, 0, 1, true, 0);
  auto total = board->node().find("total");
  total->component<ScoreRoll>()->TechnicalStop(52100);
  frames(9 * 5);  // three have stopped to roll, two stand
  // Written with eight places the number is 00052100, so places 2 and 3, counted from zero on the
  // left, hold 0 and 5.
  EXPECT_THAT(textAt(*total, "2/txt") + textAt(*total, "3/txt"), testing::StartsWith("05"));
  frames(9 * 5);
  EXPECT_EQ(total->component<platform::Text>()->text(), "52100");
}

TEST_F(StageResultTest, EveryCardStandsBelowItsIdol) {
  Manager::Create("Prefabs/Scenes/MiniGame/MGResult/UI/MGResult");
  auto cards = Manager::Root()->componentBelow<CharScoreBase>(true);
  ASSERT_TRUE(cards);
  cards->node().setActive(true);
  cards->InitScores({1, 2, 3, 4, 5}, {50, 40, 30, 20, 10}, {}, {});
  // The values are indexes into the idol list, read from left to right: index 4 is idol 5 at the
  // far left, and index 0, the first idol, stands in the middle.
  EXPECT_THAT(cards->order(), ElementsAre(4, 2, 0, 1, 3));
  std::vector<std::string> names;
  auto shown = cards->node().componentsBelow<CharScore>(true);
  std::ranges::sort(shown, {}, [](auto& card) { return card->node().position().x; });
  for (auto& card : shown) names.push_back(textAt(card->node(), "name"));
  EXPECT_THAT(names, ElementsAre("五", "三", "一", "二", "四"));
  EXPECT_EQ(textAt(shown[2]->node(), "values/point"), "ーーー");

  int ended = 0;
  cards->onEndMvpMotion = platform::Callback<>::always([&] { ++ended; });
  // The flags go by idol, not by place. The first belongs to idol 1 in the middle, shown[2]; the
  // second to idol 2 on its right, shown[3]. A list may be shorter than the unit, as the one for
  // SetNew() is.
  cards->SetMvp({true, false, false, false, false});
  cards->SetNew({false, true});
  EXPECT_TRUE(shown[2]->node().find("mvp")->active());
  EXPECT_FALSE(shown[1]->node().find("mvp")->active());
  EXPECT_TRUE(shown[3]->node().find("values/new_score")->active());
  // There is no figure that could be glad.
  EXPECT_TRUE(comes([&] { return ended == 1; }));
}

TEST_F(StageResultTest, PrizesComeOneByOne) {
  auto rewards = make<ItemBase>("ItemBase");
  auto prize = std::make_shared<HttpRequest::Util::SvPrize>();
  prize->num = 3;
  rewards->SetNormalIcon({prize, prize}, 2);
  ItemBase::Prizes many;
  for (int i = 0; i < 9; ++i) many.push_back(prize);
  rewards->SetRankIcon(many);  // more than there is room for
  rewards->SetRank(4);
  EXPECT_EQ(textAt(rewards->node(), "times/txt"), "×2");
  EXPECT_EQ(rewards->node().componentsBelow<Icon>(true).size(), 2u + 3u);
  rewards->ProductionStart();
  // The production takes 0.15 seconds, one for each of the three rank prizes and one more, 4.15 in
  // all. At 30 frames a second, 120 frames fall just short of that and ten more get past it.
  frames(30 * 4);
  EXPECT_FALSE(rewards->IsEnd);
  frames(10);
  EXPECT_TRUE(rewards->IsEnd);

  auto empty = make<ItemBase>("ItemBase");
  empty->SetNormalIcon({}, 0);
  EXPECT_FALSE(empty->node().find("times")->active());
  EXPECT_TRUE(empty->node().find("nothing")->active());
}

TEST_F(StageResultTest, EventPrizesStandInLinesOfFive) {
  auto points = std::make_shared<HttpRequest::Event::SvEventPointPrize>();
  points->prize = std::make_shared<HttpRequest::Util::SvRewardPack>();
  for (int i = 0; i < 12; ++i) {
    auto prize = std::make_shared<HttpRequest::Util::SvPrize>();
    // The fourth prize has a cause of its own and is expected to be missing from the lines, so
    // eleven remain: 5, 5 and 1.
    prize->cause = i == 3 ? 1 : 59;
    points->prize->prize.push_back(prize);
  }
  int closed = 0;
  auto window = EventPointDialog::View::Create(points, "イベントPt獲得",
                                               platform::Callback<>::always([&] { ++closed; }));
  ASSERT_TRUE(window);
  std::vector<std::size_t> lines;
  for (auto* line : window->node().find("rewards")->children())
    lines.push_back(line->componentsBelow<Icon>(true).size());
  EXPECT_THAT(lines, ElementsAre(5, 5, 1));
  EXPECT_FALSE(window->node().find("bonus")->active());
  frames(15);
  press("閉じる");
  EXPECT_EQ(closed, 1);
}

TEST_F(StageResultTest, UnitsThatRoseHaveAPageEach) {
  auto unit = std::make_shared<HttpRequest::Rank::SvUnitRankingData>();
  unit->group_id = 201, unit->before_rank = 120, unit->after_rank = 95;
  unit->before_point = 3000, unit->after_point = 3450;
  IdolResults idols;
  // One result for each idol in the play's order, so the 0 belongs to idol 2, the last member of
  // the group.
  for (int point : {10, 0, 7, 7, 7}) {
    auto idol = std::make_shared<HttpRequest::Minigame::SvMinigameResultChara>();
    idol->point = point;
    idols.push_back(idol);
  }
  auto one = UpdateUnitHighScore::View::Create("速報", {unit}, idols, {});
  ASSERT_TRUE(one);
  EXPECT_FALSE(one->node().find("right")->active());
  auto page = one->node().find("pages")->componentBelow<UpdateUnitHighScore::UnitPageView>(true);
  EXPECT_EQ(textAt(page->node(), "rank/up"), "↑25");
  EXPECT_EQ(textAt(page->node(), "points/up"), "+450");
  // The members are 3, 1 and 2; the last one has won nothing.
  EXPECT_TRUE(page->node().find("members/1")->active() && page->node().find("members/2")->active());
  EXPECT_FALSE(page->node().find("members/3")->active());
  one->Dispose();

  int closed = 0;
  // The null entry gets no page. Three pages remain, so two clicks to the right reach the last
  // one, where only the left arrow is left.
  auto three = UpdateUnitHighScore::View::Create("速報", {unit, nullptr, unit, unit}, idols,
                                                 platform::Callback<>::always([&] { ++closed; }));
  frames(20);
  auto arrows = [&] {
    return std::make_pair(three->node().find("left")->active(), three->node().find("right")->active());
  };
  EXPECT_EQ(arrows(), std::make_pair(false, true));
  for (int i = 0; i < 2; ++i) {
    three->node().find("right/Button")->component<platform::Button>()->click();
    frames(40);
  }
  EXPECT_EQ(arrows(), std::make_pair(true, false));
  press("閉じる");
  frames(30);
  EXPECT_EQ(closed, 1);
}

TEST_F(StageResultTest, DetailsAddUpByParameter) {
  // The total is the sum of the parts: 100 + 10 + 5 + 1 = 116 for the first record and 200 + 0 + 5
  // + 1 = 206 for the second, together 322.
  auto record = [](int total, std::vector<int> score, std::vector<int> sub) {
    return LiveSupportActionData{.getTotalScore = total,
                                 .reactionType = 4,
                                 .getScoreList = score,
                                 .passionScoreList = {5, 0, 0, 0, 0},
                                 .subParamScoreList = sub,
                                 .skillScoreList = {1, 0, 0, 0, 0}};
  };
  auto sums = [&](int game) {
    play().SetGameId(game);
    play().liveTimingData.mParamList = {1, 2};
    // The data outlives the window, so the second pass starts from an empty record.
    play().LiveDeepResultData = {};
    play().LiveDeepResultData.supportActionList = {record(116, {100}, {10}), record(206, {200}, {0})};
    auto window = DeepInfoWindow::View::Create("活動詳細", 1);
    EXPECT_TRUE(window);
    frames(15);
    std::vector<std::string> shown;
    auto read = [&] { shown.push_back(textAt(window->node(), "totals/title/ScoreBG/Score")); };
    read();
    auto tabs = window->node().find("totals/tabs");
    tabs->find("1")->componentBelow<platform::Toggle>(true)->setOn(true);
    read();
    if (tabs->find("4")->active()) {
      tabs->find("4")->componentBelow<platform::Toggle>(true)->setOn(true);
      read();
    }
    press("パート1");
    EXPECT_TRUE(window->node().find("part")->active());
    EXPECT_FALSE(window->node().find("totals")->active());
    EXPECT_FALSE(window->node().find("part/request/words")->active());
    window->Dispose();
    return shown;
  };
  // Game 7's plus_param, 3, isn't in mParamList, so its 10 points have a tab of their own. Game
  // 8's is 2, which is in the list: the 10 join the 100, and tab 4 is hidden.
  EXPECT_THAT(sums(7), ElementsAre("322", "100", "10"));
  EXPECT_THAT(sums(8), ElementsAre("322", "110"));  // the further parameter is a main one
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MGResult
