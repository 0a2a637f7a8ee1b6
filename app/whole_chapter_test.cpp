/*
 * Plays chapters of the training game from start to result: by taps, by AUTO, by AUTO with one
 * switch off, and with the game stopped at awkward moments. The helpers bring the server's player
 * to the wanted chapter and day by requests, then the tests walk the screens from there. Progress
 * is judged by what the server answers, mostly the number of passed days and the best rank. The
 * tables of moments run within one chapter, so each row builds on the days that the rows before it
 * have used up.
 */
#include "app/testing/chapter_walk.h"
#include "game/data/auto_play.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "platform/files/preferences.h"

namespace {

using namespace ::HttpRequest::Adv;
using Vexa::Scenes::Training::ADVAutoPlayManager;
using Switch = ADVAutoPlayManager::AutoPlayType;

class WholeChapterTest : public ChapterWalk {
 protected:
  static constexpr int kScoreB = 3200, kRankB = 3;

  // A level weighs 1000 points, so a level gained counts as a rise even when the points start
  // again: level 1 with 900 is 1900, level 2 with 50 is 2050.
  static int experience() {
    int sum = 0;
    for (auto& idol : CharaData::getList())
      for (auto& [type, param] : idol->param) sum += param->lv * 1000 + param->exp;
    return sum;
  }
  // Asks the server anew each time, so a rank just earned is seen. The callers use the result
  // unchecked: the chapter must be in the list.
  static std::shared_ptr<SvAdvChapterSelement> ticket(int chapter) {
    auto list = ask<ChapterListRequest>();
    for (auto& group : list->group_list)
      for (auto& ticket : group->chapter_list)
        if (ticket->chapter_id == chapter) return ticket;
    return nullptr;
  }
  static int passedDays() {
    int count = 0;
    auto home = ask<ChapterHomeRequest>();
    for (auto& block : home->calendar->block_list) count += block->state == kPassed;
    return count;
  }

  static void clear(int chapter, int score = kScoreB) {
    ask<ChapterStartRequest>(chapter);
    liveDays(40, score);
    ask<ChapterEndRequest>();
  }
  // Again until it is passed.
  static void pass(int chapter) {
    // A day is 86,400,000 milliseconds. After nine tries the loop gives up silently, and a chapter
    // still not passed shows only in what the test expects later.
    constexpr int kPlayedWell = 10'000, kDay = 24 * 3600'000, kMost = 9;
    for (int i = 0; i < kMost && ticket(chapter)->max_clear_rank < kRankB; ++i) {
      clear(chapter, kPlayedWell);
      server::clockLead += kDay;  // AP come back
    }
  }
  // What the story tells before another chapter, and as much training as its players have had.
  void reachChapter() {
    if (!other_) return;
    forgetLevels();
    constexpr int kTraining = 300101;
    // The ids rise, so the first one that isn't below the chapter ends the preparation. For 100401
    // that means passing 100201 and 100301 with three trainings after each; for 100201 nothing is
    // played.
    for (int before : {100201, 100301, 100401, 100501}) {
      if (before >= chapter_) break;
      pass(before);
      for (int i = 0; i < 3; ++i) clear(kTraining);
    }
    goHome();
  }
  void clearBefore() {
    reachChapter();
    pass(chapter_);
    platform::Preferences::write("MGSkipFlg", 1);  // the player likes short shows
  }
  // From home, with all its switches on but this one.
  void startAuto(std::optional<Switch> off = {}) {
    ASSERT_TRUE(walk("the calendar", kTaps, [] { return Driver::tappable("text:AUTO").has_value(); }));
    // Every listed switch is set anew, so one turned off by an earlier call comes on again. An
    // empty optional differs from every type, which leaves all of them on.
    for (auto type : {Switch::AUTO_SKIP_DRAMA, Switch::AUTO_MG, Switch::SKIP_MEMBER_PRODUCE,
                      Switch::AUTO_CHOICE_TEXT, Switch::SKIP_LESSON, Switch::AUTO_MG_SKILL,
                      Switch::AUTO_MG_SP0, Switch::AUTO_ROUTE, Switch::SKIP_DAILY, Switch::SKIP_UNREAD_DAILY})
      ADVAutoPlayManager::Instance().setAutoPlayType(type, type != off);
    ASSERT_TRUE(taps({"text:AUTO"}));
  }
};

// What it pays shows on the screens that come after it.
TEST_F(WholeChapterTest, IsPlayedFromHomeAndBack) {
  reachChapter();
  // Measured after the preparation, whose trainings may raise it too.
  int before = experience();
  ASSERT_TRUE(walk("the first lesson", kTaps, [] { return today() > 3; }));
  if (other_) {
    ASSERT_TRUE(walk("the show", kTaps, [] { return scene() == "MiniGame.MG00"; }));
    frames(300);
    shot("chapter_show");
  }
  ASSERT_TRUE(walk("its result", other_ ? kTaps : kSkip, [] { return scene() == "Training.ChapterResult"; }));
  ASSERT_TRUE(walk("the chapters", kSkip, [] { return scene() == "Training.ChapterSelect"; }));
  frames(90);
  shot("chapter_over_list");
  EXPECT_GE(ticket(chapter_)->max_clear_rank, kRankB);
  EXPECT_GT(experience(), before);
  ASSERT_TRUE(taps({"text:ホーム"}) && comes("Home"));
  frames(60);
  shot("chapter_over_home");
  EXPECT_EQ(platform::Node::any("strip")->find("player/rank/txt")->component<platform::Text>()->text(),
            std::to_string(Vexa::Context::data().userdata().userData->lv));
  EXPECT_GT(Vexa::Context::data().userdata().userData->lv, 1);
}

TEST_F(WholeChapterTest, AutoPlaysItAfterOneTap) {
  clearBefore();
  ask<ChapterStartRequest>(chapter_);
  startAuto();
  ASSERT_TRUE(waitsFor("its result", [] {
    // The condition drives the game as well: each check runs five frames and attends to the server
    // before it looks at the scene.
    frames(5);
    keepServerInTime();
    return scene() == "Training.ChapterResult";
  }));
  EXPECT_TRUE(walk("the chapters", kTaps, [] { return scene() == "Training.ChapterSelect"; }));
}

// With one of its switches off AUTO leaves that step to the player, or plays it before their eyes.
TEST_F(WholeChapterTest, AutoLeavesToThePlayerWhatItMayNotDo) {
  struct Row {
    Switch off;
    int day;
    const char* then;
    std::function<bool()> isSo;
  };
  auto live = [] { return Vexa::Scenes::MiniGame::Common::MGGameMain::sMGGameMain; };
  // Rows must stay in order of their days, since passed days don't come back within a run. The
  // last three share a day and follow its course: story, deck, show.
  const Row rows[] = {
      {Switch::SKIP_MEMBER_PRODUCE, 1, "the unit waits", [] { return scene() == "Training.MemberProduce"; }},
      {Switch::AUTO_CHOICE_TEXT, 2, "an answer waits",
       [] { return Driver::tappable("cell_select_talk1/root_cell_btn/btn").has_value(); }},
      {Switch::SKIP_LESSON, 3, "a lesson waits", [] { return Driver::tappable(learner()).has_value(); }},
      {Switch::AUTO_ROUTE, 4, "two ways wait",
       [] { return scene() == "Training.Calendar" && passedDays() == 3; }},
      {Switch::SKIP_DAILY, 6, "the story is told", [] { return player() && engine().SceneNum() > 3; }},
      {Switch::AUTO_SKIP_DRAMA, kDays, "the story waits",
       [] { return Driver::tappable(kTaps) && !player()->isSkipMode(); }},
      {Switch::AUTO_MG_SKILL, kDays, "the deck waits",
       [] { return Driver::tappable("text:準備完了").has_value(); }},
      {Switch::AUTO_MG, kDays, "the show waits", [&] { return live() && !live()->IsAuto; }},
  };
  clearBefore();
  ask<ChapterStartRequest>(kChapter);
  // A row for day 6 first lives days until five are passed, which leaves the sixth open for AUTO.
  for (auto& row : rows) {
    SCOPED_TRACE(row.then);
    while (passedDays() < row.day - 1) liveDays(1, kScoreB);
    startAuto(row.off);
    ASSERT_TRUE(waitsFor(row.then, row.isSo));
    frames(60);
    shot("auto_" + std::to_string(static_cast<int>(row.off)));
    // Still true after 60 frames: the step really waits and wasn't just passing by, and AUTO
    // itself has stayed on.
    EXPECT_TRUE(row.isSo());
    EXPECT_TRUE(ADVAutoPlayManager::Instance().isAutoPlay);
    goHome();
  }
}

TEST_F(WholeChapterTest, ALessonIsDrawnBeforeThePlayersEyes) {
  constexpr int kMorning = 300101;
  constexpr const char* kLots = "text:くじ一回、十円";
  clearBefore();
  ask<ChapterStartRequest>(kMorning);
  while (passedDays() < 3) liveDays(1, 0);
  ASSERT_TRUE(walk("the lots", kTaps, [] { return Driver::tappable(kLots).has_value(); }));
  frames(40);
  shot("lots");
  ASSERT_TRUE(taps({kLots}));
  // Pictures at 22 and 44 frames after the tap. The calendar must still be there after both, as
  // the event scene comes only when the lots are drawn.
  for (const char* picture : {"lots_turn", "lots_drawn"}) {
    frames(22);
    shot(picture);
  }
  EXPECT_EQ(scene(), "Training.Calendar");
  ASSERT_TRUE(comes("Training.Event"));
  EXPECT_TRUE(Day::res->data->lesson);
}

// Wherever the game is killed, it goes on from there: no day is lost, and none counts twice.
TEST_F(WholeChapterTest, GoesOnWhereverItWasBrokenOff) {
  constexpr const char* kShowEnd = "MinigameResult.do";
  // A row has either a condition to reach or a reply to lose, never both. The walk takes the
  // condition if there is one and otherwise stops once the reply is lost.
  struct Moment {
    const char* name;
    int day;
    std::function<bool()> isThere;
    const char* lost = nullptr;  // the server has done it, but the game doesn't hear of it
    int passed = 0;              // days that this moment adds
  };
  const Moment moments[] = {
      {"the unit", 1, [] { return scene() == "Training.MemberProduce"; }},
      {"the unit's reply", 1, {}, "ChapterEventEnd.do", 1},
      {"a day's beginning", 2, {}, "ChapterEventStart.do"},
      {"a story", 2, [] { return player() && engine().SceneNum() > 5; }},
      {"a story's end", 2, {}, "ChapterEventEnd.do", 1},
      {"a lesson", 3, [] { return Driver::tappable(learner()).has_value(); }},
      {"a lesson's reply", 3, {}, "ChapterEventEnd.do", 1},
      {"the deck", kDays, [] { return scene() == "MiniGame.MGDeck"; }},
      {"the stage's door", kDays, {}, "MinigamePreStart.do"},
      {"the show", kDays, [] { return scene() == "MiniGame.MG00"; }},
      {"the show's reply", kDays, {}, kShowEnd},
      {"the last story's end", kDays, {}, "ChapterEventEnd.do", 1},
      {"the chapter's reply", kDays, {}, "ChapterEnd.do"},
  };
  ask<ChapterStartRequest>(kChapter);
  platform::Preferences::write("MGSkipFlg", 1);  // the player likes short shows
  for (auto& moment : moments) {
    SCOPED_TRACE(moment.name);
    bool isEnd = &moment == &moments[std::size(moments) - 1];
    while (!isEnd && passedDays() < moment.day - 1) liveDays(1, kScoreB);
    // Counted before the break: on day 2 one day is passed, so a broken story must leave one, and
    // a lost reply to its end must leave two.
    int passed = isEnd ? 0 : passedDays() + moment.passed;
    bool isLost = false;
    // The hook writes to this round's flag, so it has to be lifted before the round ends.
    if (moment.lost) alter(moment.lost, [&](const auto&) { return isLost = true, refusal(1); });
    ASSERT_TRUE(walk(moment.name, kSkip, moment.isThere ? moment.isThere : [&] { return isLost; }));
    frames(5);
    if (moment.lost) allow(moment.lost);
    switchOff();
    start();
    if (!isEnd) {
      EXPECT_EQ(passedDays(), passed);
    }
    // Compares pointers, not text, which works because the row holds kShowEnd itself. A second
    // literal with the same letters might not match.
    if (moment.lost == kShowEnd) refuse("MinigameStart.do");  // it isn't played again
  }
  EXPECT_FALSE(ask<ChapterListRequest>()->restart);
  EXPECT_GE(ticket(chapter_)->max_clear_rank, kRankB);
}

}  // namespace
