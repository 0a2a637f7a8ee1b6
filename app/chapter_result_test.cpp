/*
 * Plays chapters through direct server requests, then opens the result scene and walks its pages
 * by taps as a player would. playChapter() leaves a chapter that has ended but whose ChapterEnd.do
 * reply is still to be fetched; open() shows the result, goOn() checks single pages and leave()
 * hurries past the rest. Tests that need another outcome rewrite that reply with alter() or block
 * it with refuse(), which has to happen before the scene opens. What was gained is read back with
 * points() from the client's data and with entry() from a freshly requested chapter list.
 */
#include "app/testing/chapter_game.h"
#include "game/data/card_data.h"
#include "game/data/chara_data.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/ui/parts/amount.h"
#include "server/dice.h"
#include "server/testing/wait.h"

namespace {

using namespace ::HttpRequest::Adv;

// The end of a chapter: what the player has earned in it.
class ChapterResultTest : public ChapterGame {
 protected:
  // A stage score of 3200 gives this chapter clear rank 3, which the tests check through
  // max_clear_rank.
  static constexpr int kChapter = 100201, kScoreB = 3200;

  ChapterResultTest() {
    // Seeded before start() so that whatever the server rolls from then on is the same in each
    // run.
    server::dice.seed(7);
    server::waitForEvent(1);
    start();
  }

  // Lives through all days, the best idol in each lesson, and scores so much on stage.
  static void playChapter(int score, int chapter = kChapter) {
    ask<ChapterStartRequest>(chapter);
    liveDays(40, score);
    // Forty days are an upper bound, not the length of the chapter. This check proves that they
    // were enough, because the result pages need a finished chapter.
    EXPECT_TRUE(ask<ChapterHomeRequest>()->is_end);
  }
  static void open() {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterResult");
    comes("Training.ChapterResult");
  }
  // Waits until that can be tapped, and leaves a picture before it is.
  static bool goOn(const char* what, const std::string& picture, int settle = 10) {
    if (!waitsFor(what, [&] { return Driver::tappable(what).has_value(); })) return false;
    // The button can be tappable while its page is still moving, so pages with longer animations
    // pass a larger settle to get a picture at rest.
    frames(settle);
    shot("result_" + picture);
    return taps({what});
  }
  // Past whatever still comes, back to the chapters.
  static void leave() {
    waitsFor("the chapters", [] {
      // One button is tapped per poll, the first of the list that is there. The comma operator
      // then makes the lambda return false, so waitsFor() polls again until the chapter list
      // itself is the current scene.
      for (const char* what : {"text:OK", "text:閉じる", "ui_skill_appeal", "text:NEXT"})
        if (Driver::tappable(what)) return taps({what}), false;
      return scene() == "Training.ChapterSelect";
    });
  }
  // Asks the server again on each call, so it shows the state after the latest request. The result
  // is null if no group holds the chapter, and the callers here use it unchecked.
  static std::shared_ptr<SvAdvChapterSelement> entry(int chapter) {
    auto list = ask<ChapterListRequest>();
    for (auto& group : list->group_list)
      for (auto& entry : group->chapter_list)
        if (entry->chapter_id == chapter) return entry;
    return nullptr;
  }
  // Sums an idol's values into one number that can be compared: level 2 with 30 points of
  // experience counts 2030. A level gained outweighs experience that starts again from zero, as
  // long as experience stays below 1000.
  static int points(int idol) {
    int sum = 0;
    for (auto& [type, param] : CharaData::getByCharaId(idol)->param) sum += param->lv * 1000 + param->exp;
    return sum;
  }
  // Overwrites the first number stored under this name in a JSON text. The opening quote is part
  // of the key, so "clear_rank" doesn't match inside "max_clear_rank".
  static void replace(std::string& reply, std::string_view member, int value) {
    std::string key = "\"" + std::string(member) + "\":";
    auto at = reply.find(key);
    ASSERT_NE(at, reply.npos) << member;
    at += key.size();
    // The old value ends at the next comma or closing brace, so this suits plain numbers:
    // "clear_rank":3, becomes "clear_rank":5, whatever the number of digits.
    reply.replace(at, reply.find_first_of(",}", at) - at, std::to_string(value));
  }
};

TEST_F(ChapterResultTest, PaysPageByPageAndLeadsBackToTheChapters) {
  playChapter(kScoreB);
  // A new player's photos have no stories, so there is one more.
  auto photo = std::make_shared<CardData::SvCard>();
  photo->base_id = 131;
  // The client's own data gets the photo that the altered reply below names, with the same base_id
  // 131.
  ASSERT_TRUE(CardData::update(photo));
  alter("ChapterEnd.do", [](std::string reply) {
    std::string none = R"("card_list":[])";
    auto at = reply.find(none);
    // EXPECT and not ASSERT, because ASSERT returns without a value and this lambda has to return
    // a string.
    EXPECT_NE(at, reply.npos);
    return reply.replace(at, none.size(), R"("card_list":[{"old_episode_rank":0,"new_episode_rank":1,
        "card":{"base_id":131,"lv":1,"max_lv":20,"epsd_point":50,"num":1}}])");
  });
  constexpr int kLearner = 6;
  // Taken before the scene opens, since opening it is what fetches the rewards.
  int before = points(kLearner);
  // The calendar finds no day left.
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Calendar");
  comes("Training.ChapterResult");
  frames(24);
  shot("result_stamp");
  ASSERT_TRUE(goOn("text:OK", "treasure"));
  ASSERT_TRUE(goOn("text:閉じる", "first_clear"));
  ASSERT_TRUE(goOn("text:閉じる", "others"));
  ASSERT_TRUE(goOn("ui_skill_appeal", "appeal", 40));
  ASSERT_TRUE(goOn("text:このあと行く", "new_chapters"));
  ASSERT_TRUE(goOn("text:詳細確認", "rank"));
  ASSERT_TRUE(goOn("text:閉じる", "detail"));
  // Closing the detail window uncovers the rank page again, so that page is pictured a second time
  // before NEXT leaves it.
  ASSERT_TRUE(goOn("text:NEXT", "rank_again"));
  frames(90);
  shot("result_producer_counts");
  ASSERT_TRUE(goOn("text:閉じる", "producer_rank"));
  ASSERT_TRUE(goOn("text:閉じる", "photos"));
  ASSERT_TRUE(goOn("text:NEXT", "producer"));
  ASSERT_TRUE(goOn("text:スキル", "idols", 80));
  // goOn() takes its picture before the tap, so what the tap on スキル brings up needs a shot of its
  // own.
  frames(10);
  shot("result_skills");
  ASSERT_TRUE(taps({"text:黒瀬 かがり"}));
  ASSERT_TRUE(goOn("text:能力値", "other_skills", 30));
  ASSERT_TRUE(goOn("text:NEXT", "other_idol"));
  comes("Training.ChapterSelect");
  frames(90);
  shot("result_chapters");
  EXPECT_TRUE(waitsFor("the new chapter", [] { return Driver::tappable("text:坂道に提灯を").has_value(); }));
  frames(200);
  shot("result_chosen_chapter");

  EXPECT_GT(points(kLearner), before);
  EXPECT_EQ(Vexa::Context::data().userdata().userData->lv, 2);
  EXPECT_EQ(entry(kChapter)->max_clear_rank, 3);
}

TEST_F(ChapterResultTest, EachRankHasItsMedalAndItsTreasure) {
  playChapter(kScoreB);
  std::string won;
  alter("ChapterEnd.do", [&](const std::string& own) {
    // Keeps the first genuine reply and answers later requests with it too. It is captured by
    // reference, so the edits made to it in the loop below are what the next open() receives.
    if (won.empty()) won = own;
    return won;
  });
  open();
  // The scene may be there before its reply, and the loop can't edit an empty text.
  waitsFor("the reply", [&] { return !won.empty(); });
  for (int rank = 5; rank > 0; --rank) {
    // Each round first leaves the result still open from the round before, then edits the reply,
    // then opens the scene anew.
    leave();
    replace(won, "clear_rank", rank);
    replace(won, "max_clear_rank", rank);
    open();
    ASSERT_TRUE(waitsFor("goals", [] { return Driver::tappable("text:詳細確認").has_value(); }));
    frames(60);
    shot("result_rank_" + std::to_string(rank));
    auto failed = platform::Node::any("ui_chapter_result")->find("anim_root/rank/failed");
    // Ranks 5, 4 and 3 count as passed; 2 and 1 show the mark of failure.
    EXPECT_EQ(failed->active(), rank < 3);
    ASSERT_TRUE(goOn("text:OK", "treasure_" + std::to_string(rank)));
  }
  // Without a word about the producer that page is left out.
  auto producer = won.find("\"user\":{\"old_lv\"");
  ASSERT_NE(producer, won.npos);
  // Both names are 6 characters long with their quotes, so the text stays valid JSON while the
  // member "user" can no longer be found.
  won.replace(producer, 6, "\"none\"");
  leave();
  open();
  leave();
}

TEST_F(ChapterResultTest, GuidesExplainTheFirstResult) {
  using Tutorial = Vexa::Scenes::Tutorial::Manager;
  using Def = QRVFW::Server::TutorialFlagDef;
  playChapter(kScoreB);
  alter("ChapterEnd.do", [](std::string reply) {
    replace(reply, "clear_rank", 2);
    return reply;
  });
  // Value 0 marks a guide as not yet seen. Both flags are reset after the chapter was played and
  // before the scene opens, so it is the result that has to show them.
  for (auto& flag : Tutorial::tutorial_status->flag_list)
    if (flag->id == Def::FREE_ADV_CHAPTER_SP_RESULT_1 || flag->id == Def::FREE_WINDOW_CHAPTER_C_CLEAR)
      flag->val = 0;
  open();
  frames(130);
  shot("result_guide");
  EXPECT_FALSE(Driver::tappable("text:OK"));
  // Each poll taps a spot in the picture to move the guide on, until the button beneath it can be
  // reached.
  waitsFor("the treasure", [] {
    platform::InputFeed::tap({600, 300});
    frames(10);
    return Driver::tappable("text:OK").has_value();
  });
  ASSERT_TRUE(taps({"text:OK"}));
  frames(40);
  shot("result_advice");
  leave();
  for (int flag : {Def::FREE_ADV_CHAPTER_SP_RESULT_1, Def::FREE_WINDOW_CHAPTER_C_CLEAR})
    EXPECT_NE(Tutorial::CheckTutorialStatus(flag), 0) << flag;
}

TEST_F(ChapterResultTest, WhoeverBreaksOffKeepsWhatWasLearned) {
  ask<ChapterStartRequest>(kChapter);
  // No day has been lived, so there is nothing to show and the scene moves on to the chapters
  // without a tap.
  open();
  comes("Training.ChapterSelect");

  // A lesson later there is something to see of the idols.
  ask<ChapterStartRequest>(kChapter);
  liveDays(6, kScoreB);
  open();
  ASSERT_TRUE(waitsFor("idols", [] { return Driver::tappable("text:スキル").has_value(); }));
  frames(60);
  shot("result_broken_off");
  leave();
}

// A chapter that is won must not look lost where it could be given up.
TEST_F(ChapterResultTest, WhoeverLeavesAfterTheShowSeesWhatItBrought) {
  playChapter(kScoreB);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("ChapterSelect.Category");
  comes("Training.Restart");
  frames(20);
  shot("result_waits");
  int score = ask<ChapterListRequest>()->restart->mgm_border->play_score;
  EXPECT_GT(score, 0);
  // The score has to appear exactly once on the screen, in the same format that amount() gives it.
  EXPECT_EQ(count(Vexa::amount(score)), 1);
}

TEST_F(ChapterResultTest, AChapterWithoutAStageIsSimplyCleared) {
  constexpr int kPrologue = 100100;
  // No score is needed here, and three taps on NEXT lead through the whole result.
  playChapter(0, kPrologue);
  open();
  ASSERT_TRUE(goOn("text:NEXT", "prologue"));
  ASSERT_TRUE(goOn("text:NEXT", "prologue_producer"));
  ASSERT_TRUE(goOn("text:NEXT", "prologue_idols"));
  comes("Training.ChapterSelect");
}

TEST_F(ChapterResultTest, NothingIsLostWhateverHappensToTheReply) {
  playChapter(kScoreB);
  refuse("ChapterEnd.do", 30000);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterResult");
  frames(10);
  comes("Home");
  // The refusal has to be lifted before the question below, which shows that the failed request
  // left the chapter at its end on the server.
  allow("ChapterEnd.do");
  EXPECT_TRUE(ask<ChapterHomeRequest>()->is_end) << "the chapter still waits for its end";

  // The player puts the phone away before anything has been read.
  open();
  frames(20);
  // Read with the result open but no page tapped. The same number after a restart means that the
  // server had stored the gains before they were shown.
  int learned = points(6);
  switchOff();
  start();
  EXPECT_EQ(points(6), learned);
  EXPECT_EQ(entry(kChapter)->max_clear_rank, 3);
  EXPECT_FALSE(ask<ChapterListRequest>()->restart);
}

TEST_F(ChapterResultTest, SavedDecksGrowWithTheProducer) {
  playChapter(kScoreB);
  auto deck = std::make_shared<SvAdvDeck>();
  deck->card_id_list = {11, 12, 13};
  auto decks = std::make_shared<SvAdvCharaDeck>();
  decks->deck_list = {deck};
  auto& player = Vexa::Context::data().userdata();
  player.chapter_deck = {decks};
  alter("ChapterEnd.do", [](std::string reply) {
    // Two slots grow to four. The deck keeps its first two cards, loses the 13 that lay beyond the
    // old size, and gets zeros for the new places: 11, 12, 0, 0.
    replace(reply, "old_deck_card", 2);
    replace(reply, "deck_card", 4);
    return reply;
  });
  open();
  frames(20);
  // The test still holds the deck object that it put into the player's data, so it sees the change
  // made there.
  EXPECT_EQ(std::vector<int>(deck->card_id_list.begin(), deck->card_id_list.end()),
            (std::vector{11, 12, 0, 0}));
}

TEST_F(ChapterResultTest, WhoeverIsInAHurryGetsThrough) {
  playChapter(kScoreB);
  open();
  int taps = 0;
  // Taps after every third frame without waiting for a page to settle. With several buttons there
  // the last of the list wins, and with none the tap lands on a neutral spot. The limit of 400
  // turns a stuck page into a failure.
  for (; scene() == "Training.ChapterResult" && taps < 400; ++taps) {
    auto place = platform::Vec2{600, 300};
    for (const char* what : {"text:OK", "text:閉じる", "text:NEXT"})
      if (auto button = Driver::tappable(what)) place = *button;
    platform::InputFeed::tap(place);
    frames(3);
  }
  EXPECT_LT(taps, 400);
  comes("Training.ChapterSelect");
}

TEST_F(ChapterResultTest, TheFirstRunGoesOnFromHere) {
  using Tutorial = Vexa::Scenes::Tutorial::Manager;
  using Def = QRVFW::Server::TutorialFlagDef;
  playChapter(kScoreB);
  // Marks the step after the result as still to be done, so that the guide has somewhere to lead.
  for (auto& flag : Tutorial::tutorial_status->flag_list)
    if (flag->id == Def::STEP_CHARASELECT_1) flag->val = 0;
  open();
  waitsFor("the guide", [] {
    for (const char* what : {"text:OK", "text:閉じる", "text:NEXT"})
      if (Driver::tappable(what)) taps({what});
    return Vexa::Scenes::Tutorial::GuideSystem::Manager::IsNowGuideActive(Def::STEP_ADV_CHAPTER_RESULT);
  });
  frames(30);
  shot("result_first_run");
  // The guide is up by now, so this taps a fixed point until the tutorial itself reports the next
  // step.
  waitsFor("the next step", [] {
    platform::InputFeed::tap({1138, 70});  // on the next button
    frames(5);
    return Tutorial::NowTutorialID == Def::STEP_CHARASELECT_1;
  });
}

}  // namespace
