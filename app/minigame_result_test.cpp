/*
 * Tests the result screen of a mini-game in free play, for a drama, as a day of a story and as an
 * idol's own show in an event. perform takes the server through a play up to its start and fills
 * the shared MGContext with made-up scores and idols, so that open can go straight to the result.
 * changeReply, refuse and allow decide what the server answers there. For stories reachStage lives
 * through days until one holds a mini-game, and performInStory also sets the way back into the
 * story.
 */
#include <cstring>

#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/api/play/calendar.h"
#include "game/api/play/event.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "game/api/play/minigame_play.h"
#include "game/api/play/minigame_select.h"
#include "game/chara/sd_load_manager.h"
#include "game/data/auto_play.h"
#include "game/data/handover.h"
#include "game/data/item_data.h"
#include "game/minigame/common/mg_context.h"
#include "platform/ui/text.h"
#include "platform/values/random.h"
#include "server/clock.h"
#include "server/dice.h"
#include "server/play/progress.h"
#include "server/testing/wait.h"

namespace {

using namespace ::HttpRequest::Minigame;
using platform::Array;
using platform::Callback;
using Vexa::MGContext;

// The result of a play that was begun with the server, but whose scores are made up.
class MiniGameResult : public ChapterGame {
 protected:
  static constexpr int kSong = 101, kDrama = 201;

  MiniGameResult() {
    // Both the server's dice and the client's random numbers are seeded before the game starts, so
    // that each run draws the same.
    server::dice.seed(3);
    platform::Random::seed(3);
    start();
  }

  // The unit stands ready, as it does when a game ends.
  static void perform(int game, bool isAdv = false) {
    // The requests keep the order of a real play: select the deck, fix it, pre-start, start. Each
    // is told whether the play belongs to a story, as 0 or 1.
    auto deck = ask<MinigameDeckSelectRequest>(game, int{isAdv});
    Array<int> none = {0, 0, 0};
    // A deck without link skills goes without an appeal, which is 0 here; SetUseSpAppeal below
    // makes the same distinction.
    int appeal = deck->link_skill_list.empty() ? 0 : deck->link_skill_list[0]->id;
    // Free play hands in 3, the same number as UseSp below, and the prizes later show ×3. A story
    // hands in 0.
    ask<MinigameDeckFixedRequest>(game, isAdv ? 0 : 3, deck->recommand_deck, none, none, none, none, none,
                                  appeal, int{isAdv});
    ask<MinigamePreStartRequest>(game, Array<std::int64_t>(), int{isAdv});
    ask<MinigameStartRequest>(int{isAdv});
    // Three minutes in milliseconds pass on the server's clock, so that the result doesn't follow
    // the start at once and the test needn't wait.
    server::clockLead += 3 * 60'000;

    auto& play = MGContext::data();
    play.UseSp = 3;
    play.SetGameId(game);
    play.IsEvent = false;
    std::vector<Vexa::MGUseCharaData> unit;
    // The unit takes the order of the recommended deck, and the scores below are pushed in that
    // same order, so the two match by position.
    for (int idol : deck->recommand_deck) unit.push_back({.charId = idol});
    play.SetMGUseCharDataList(unit);
    play.SetUseSpAppeal(deck->link_skill_list.empty()
                            ? Vexa::MiniGameDataManager::LinkSkill()
                            : Vexa::MiniGameDataManager::LinkSkill(deck->link_skill_list[0]));
    // Emptied first because scores are appended: a story test performs twice, and the second unit
    // would otherwise come behind the first.
    play.resultScoreData = {};
    // Each idol gets a tenth more than her points, in whole numbers: 1005 * 11 / 10 gives 1105.
    // Dividing first would lose more, 1100.
    for (auto& idol : unit)
      play.resultScoreData.charScore.push_back(points(*deck, game, idol.charId) * 11 / 10);
    play.resultScoreData.spAppealScore = play.resultScoreData.charScore[0] / 10;
    // report and bringIdols read the idols' ids back from play, so the unit has to be set before
    // them.
    report(play, game);
    bringIdols(play);
  }
  // What she reaches without passion and skills.
  static int points(const MinigameDeckSelectResponse& deck, int game, int idol) {
    // Parameters count from 1 and the scores from 0, hence the - 1. The plus is added once for
    // each parameter: with parameters 1 and 3, scores {100, 50, 80} and a plus of 10 she gets 110
    // + 90 = 200. An idol who isn't in the deck's list gets 0.
    auto& parts = Vexa::Context::data().basedata()->GetMinigameBase(game)->program_param_list;
    int sum = 0;
    for (auto& info : deck.chara_info_list)
      for (int parameter : parts)
        if (info->id == idol) sum += info->score.at(parameter - 1) + info->plus_param_score;
    return sum;
  }
  // What the game has noted on the way.
  static void report(Vexa::MiniGameDataManager& play, int game) {
    auto base = Vexa::Context::data().basedata()->GetMinigameBase(game);
    play.SetLiveTimingData(base->program_param_list, base->timing_sec_list);
    // Both reports are emptied because the lists in them are appended to, and a second performance
    // must not add to the first.
    play.LiveDeepResultData = {};
    play.DramaDeepResultData = {};
    auto idols = play.GetCharIdList();
    // One value for each idol: these lists have to be as long as the unit.
    std::vector<int> even(idols.size(), 120), few(idols.size(), 30), none(idols.size(), 0);
    // Five parts, each a little different: scores run from 900 to 904 and passion from 0 to 0.8,
    // and only the first has points from skills. The fifth belongs to no idol, with the id 0. This
    // needs a unit of at least four and a game with at least five parameters.
    for (int i = 0; i < 5; ++i) {
      play.LiveDeepResultData.supportActionList.push_back(
          {.charId = i == 4 ? 0 : idols[i],
           .msgId = i % 3,
           .actionId = i % 3,
           .getTotalScore = 900 + i,
           .reactionType = i,
           .getScoreList = even,
           .passionScoreList = few,
           .subParamScoreList = few,
           .skillScoreList = i ? none : few,
           .passionAmountLIst = std::vector<float>(5, 0.2f * i)});
      // The reference holds only until the next emplace_back, which may move the list, so a cut is
      // filled within its own round.
      auto& cut = play.DramaDeepResultData.photoList.emplace_back(static_cast<int>(idols.size()));
      cut.totalScore = 900 + i;
      cut.param = base->program_param_list[i];
      cut.score = even, cut.subScore = few, cut.passionScore = few;
    }
    play.LiveDeepResultData.specialAppealData = {.isSuccess = true,
                                                 .score = 640,
                                                 .passionGaugeAmount = 0.875f,
                                                 .tapResult = {12, 5, 2, 1, 0},
                                                 .addPassionList = {60, 20, 5, 2.5f, 0}};
    // The members left out keep their defaults: the first entry has no text and raises no values,
    // the other two have both.
    auto& room = play.DramaDeepResultData.supportActList;
    room.push_back({.passionAry = std::vector<float>(5, 0.3f), .status = {1, 0, 8, 4, 7}});
    room.push_back({.actionId = 1,
                    .actionText = "のど飴",
                    .passionAry = std::vector<float>(5, 0.5f),
                    .status = {0, 0, 8, 4, 7},
                    .upValue = {2, 1, 1, 0, 0}});
    room.push_back({.actionText = "差し入れ",
                    .passionAry = std::vector<float>(5, 0.8f),
                    .status = {0, 0, 8, 4, 7},
                    .upValue = {3, 3, 1, 0, 0}});
    // One passion is full and one lies just below it at 0.999, so a gauge that rounds shows both
    // ends of that border.
    play.DramaDeepResultData.specialAp = {
        .isSuccess = true, .score = 700, .passion = {1, 0.999f, 0.6f, 0.4f, 0.8f}, .yellCnt = 14};
  }
  static void bringIdols(Vexa::MiniGameDataManager& play) {
    constexpr int kStageClothes = 100;
    // Hangs below Context and not in the current scene, which open is about to leave.
    auto place = platform::Node::create("idols", platform::Node::any("Context"));
    auto loader = place->add<Vexa::Common::SDLoadManager>();
    std::vector<Vexa::Common::CharaModelData> models;
    // size() is read before the new model is pushed, so the places count 0, 1, 2 and on, in the
    // order of the unit.
    for (int id : play.GetCharIdList())
      models.push_back({.modelId = kStageClothes,
                        .charId = id,
                        .posId = static_cast<int>(models.size()),
                        .parent = place});
    // Loading ends in a later frame. waitsFor runs frames until the callback has set the flag, and
    // only then is the list of idols read.
    bool isThere = false;
    loader->GroupLoadData(models, Callback<>::always([&] { isThere = true; }));
    waitsFor("idols", [&] { return isThere; });
    std::vector<Vexa::Common::SDCharaCommonData::Idol> idols;
    for (auto& [slot, idol] : loader->CurrentCharDataList) idols.push_back(idol);
    play.SDCharaData().SetSDCharData(idols);
  }
  static void open() {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGResult");
    ASSERT_TRUE(comes("MiniGame.MGResult"));
  }
  // What the server answers, with other values for some members and new ones where it has none.
  void changeReply(std::map<std::string, std::string> values) {
    // The values move into the function because it runs later, when the server replies, and this
    // call has long returned by then.
    alter("MinigameResult.do", [values = std::move(values)](std::string reply) {
      for (auto& [member, value] : values) {
        // The quotes and the colon belong to the key, so "rank" isn't found inside "before_rank".
        // Only the first place where the key stands is changed.
        std::string key = "\"" + member + "\":";
        auto at = reply.find(key);
        if (at == reply.npos) {
          // Goes right behind the opening brace: {"a":1} becomes {"rank":4,"a":1}. The comma needs
          // another member to follow.
          reply.insert(1, key + value + ",");
          continue;
        }
        at += key.size();
        // Finds the end of the old value: the first comma or closing brace outside all brackets.
        // In [1,2],"b":3 the depth is 1 at the inner comma, which is passed, and 0 again behind
        // the ], so the value ends at the comma before "b". A plain number ends at once at the
        // next comma or brace.
        auto end = at;
        for (int depth = 0; depth > 0 || !std::strchr(",}", reply[end]); ++end)
          depth += (reply[end] == '[' || reply[end] == '{') - (reply[end] == ']' || reply[end] == '}');
        reply.replace(at, end - at, value);
      }
      return reply;
    });
  }
  static void look(const std::string& name) { shot("stage_result_" + name); }
  // Waits for 次へ, and leaves a picture before it is pressed.
  static bool goOn(const std::string& picture) {
    if (!waitsFor("a way on", [] { return Driver::tappable("text:次へ").has_value(); })) return false;
    // Time for the screen to settle before its picture is taken; the button can be tapped earlier.
    frames(20);
    look(picture);
    return taps({"text:次へ"});
  }
  // Counts pieces, not kinds: three of one item and two of another make 5.
  static int things() {
    int sum = 0;
    for (auto& item : ItemData::getList()) sum += item->num();
    return sum;
  }

  // ---- in a chapter
  using Day = Vexa::Scenes::Training::Event::HandOver;
  using Told = std::shared_ptr<::HttpRequest::Adv::ChapterEventStartResponse>;

  // Lives through the days before it.
  static Told reachStage(int chapter) {
    using namespace ::HttpRequest::Adv;
    // Gives the answer for the first day with a mini-game, which is begun but not ended, for its
    // result has to end it. Null means that no day was left open, or that 40 days went by without
    // one.
    enterChapter(chapter);
    for (int day = 0; day < 40; ++day) {
      Day::resChapHome = ask<ChapterHomeRequest>();
      std::shared_ptr<SvAdvCalendarBlock> today;
      // The first block in state 1 or 3 is today. One in state 3 has begun already, so below it is
      // only asked about and not started again.
      for (auto& block : Day::resChapHome->calendar->block_list)
        if (!today && (block->state == 1 || block->state == 3)) today = block;
      bool isBonus = Day::resChapHome->calendar->sudden_info != nullptr;  // it has come in between
      if (!today && !isBonus) return {};
      // The story's scenes read the day from these shared members, so they are filled as if the
      // calendar had been open.
      Day::svAdvCalendarBlk = today;
      // A bonus day may come when no block is open. isBonus is tested first, so today isn't
      // touched while it is null.
      Told told = isBonus || today->state == 3 ? ask<ChapterEventInfoRequest>()
                                               : ask<ChapterEventStartRequest>(today->id);
      if (told->data && told->data->minigame_id) return told;
      // Picks the idol with the highest score among those not excluded. Starting from -1 lets a
      // score of 0 win too, and of equals the first stays: with 20, 35 and 35 it is the second.
      // Without a lesson learner stays -1, and the day ends with a plain request.
      int learner = -1, most = -1;
      if (told->data && told->data->lesson)
        for (auto& idol : told->data->lesson->chara_list)
          if (!idol->exclusion && idol->score > most) learner = idol->chara_id, most = idol->score;
      if (learner == -1)
        ask<ChapterEventEndRequest>();
      else
        ask<ChapterEventEndRequest>(Array<int>{-1}, learner, Array<int>(), Array<int>(6, -1));
    }
    return {};
  }
  static void performInStory(const Told& told) {
    // Set here for the way in and once more in the callback, since the story scene reads it on
    // coming back. The callback holds told itself, so the answer lives as long as it does.
    Day::res = told;
    MGContext::data().SetAdvFlg(true, Callback<>::always([told] {
                                  Day::res = told;
                                  Day::cbType = Vexa::Scenes::Drama::CallbackAdvType::MiniGame;
                                  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Event");
                                }),
                                false);
    perform(told->data->minigame_id, true);
  }
};

TEST_F(MiniGameResult, PaysStepByStepInFreePlay) {
  perform(kSong);
  // Counted between the play and the opening of the result, since the prizes come with the result.
  int before = things();
  // Made-up scores give no say in the rank, so it is set in the reply.
  changeReply({{"rank", "4"}});
  open();
  // Pictures after 50, 100 and 150 frames, while the result comes in.
  for (int i = 1; i <= 3; ++i) {
    frames(50);
    look("enter_" + std::to_string(i));
  }
  ASSERT_TRUE(goOn("score"));
  ASSERT_TRUE(taps({"text:閉じる"}));  // her unit has risen
  ASSERT_TRUE(goOn("cards"));
  ASSERT_TRUE(taps({"text:閉じる"}));  // the first clear's
  ASSERT_TRUE(waitsFor("prizes", [] { return Driver::tappable("text:活動詳細").has_value(); }));
  frames(20);
  look("prizes");
  EXPECT_GT(things(), before);
  EXPECT_EQ(platform::Node::any("ItemBase")->find("times/txt")->component<platform::Text>()->text(), "×3");
  ASSERT_TRUE(taps({"text:活動詳細"}));
  frames(20);
  look("details");
  ASSERT_TRUE(taps({"text:パート2"}));
  frames(10);
  look("details_part");
  ASSERT_TRUE(taps({"text:アピール"}));
  frames(10);
  look("details_appeal");
  ASSERT_TRUE(taps({"text:閉じる", "text:次へ"}));
  // Which windows follow isn't certain, so each round closes what is there and then looks whether
  // the scene has changed. An empty scene name doesn't count as having left.
  EXPECT_TRUE(waitsFor("a way out", [] {
    for (const char* window : {"text:閉じる", "text:OK"})  // the event's points, and more songs
      if (Driver::tappable(window)) taps({window});
    return scene() != "" && scene() != "MiniGame.MGResult";
  }));
}

TEST_F(MiniGameResult, TellsAboutADrama) {
  perform(kDrama);
  // It takes units up in the ranking, and counts for an event.
  changeReply({{"rank", "5"},
               {"unit_rank_local_list",
                R"([{"group_id":201,"before_rank":120,"after_rank":95,"before_point":3000,"after_point":3450},
                    {"group_id":203,"before_rank":64,"after_rank":58,"before_point":5120,"after_point":5290}])"},
               {"event_data",
                R"({"before_pt":1200,"after_pt":1560,"add_pt":360,"ability_pt":60,"ability_rate":20,
                    "prize":{"prize":[{"type":2,"id":1,"num":500,"cause":59},{"type":3,"id":0,"num":20,"cause":59}]}})"}});
  // Opening comes after the change because the result is asked for there. The numbers in the reply
  // agree: 1200 and 360 make 1560, and 20 percent of 300 are the 60 in those 360.
  open();
  ASSERT_TRUE(goOn("score_s"));
  ASSERT_TRUE(waitsFor("the ranking", [] { return Driver::tappable("text:閉じる").has_value(); }));
  frames(20);
  look("ranking");
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_TRUE(goOn("cards_drama"));
  ASSERT_TRUE(taps({"text:閉じる", "text:活動詳細", "text:控え室"}));
  frames(20);
  look("details_room");
  ASSERT_TRUE(taps({"text:カット2"}));
  frames(10);
  look("details_cut");
  ASSERT_TRUE(taps({"text:アピール"}));
  frames(10);
  look("details_climax");
  ASSERT_TRUE(taps({"text:閉じる", "text:次へ"}));
  // The window for more dramas may or may not come first, so it is closed on the way whenever it
  // shows.
  ASSERT_TRUE(waitsFor("event points", [] {
    if (Driver::tappable("text:OK")) taps({"text:OK"});  // more dramas
    return Driver::tappable("text:閉じる").has_value();
  }));
  frames(20);
  look("event_points");
  ASSERT_TRUE(taps({"text:閉じる"}) && comes("MiniGame.MGModeSelect"));
}

// A report that the server doesn't take leaves the day open; one that it takes ends it, and the story goes
// on.
TEST_F(MiniGameResult, EndsTheDayOfAStory) {
  auto told = reachStage(100201);
  ASSERT_TRUE(told);
  // Has to stand before the result opens, as that is when the report is sent.
  refuse("MinigameResult.do");
  performInStory(told);
  open();
  ASSERT_TRUE(waitsFor("a word", [] { return Driver::tappable("text:OK").has_value(); }));
  frames(10);
  look("refused");
  ASSERT_TRUE(taps({"text:OK"}) && comes("Training.Calendar"));
  // No end was noted, so the day is still open and the same told can be performed again.
  EXPECT_FALSE(Day::eventEndResponse);
  allow("MinigameResult.do");

  performInStory(told);
  // On AUTO nobody has to press anything.
  Vexa::Scenes::Training::ADVAutoPlayManager::Instance().isAutoPlay = true;
  open();
  frames(60);
  look("auto");
  ASSERT_TRUE(comes("Training.Event"));
  // Now the report was taken: the day has its end, and MGContext no longer counts the play as part
  // of a story.
  EXPECT_TRUE(Day::eventEndResponse);
  EXPECT_FALSE(MGContext::data().GetAdvFlg());
  EXPECT_TRUE(comes("Training.ChapterResult"));  // it was the last day
}

// In an event an idol may not be able to wait for the stage. It begins in the calendar, and brings points.
TEST_F(MiniGameResult, AnIdolsOwnShowCountsForItsEvent) {
  constexpr int kEventChapter = 200101, kShow = 102, kHope = 3;
  server::waitForEvent(1);
  changePlayer(files(), [](server::Player& player) { player.note("clear", 1, 100201); });
  enterChapter(kEventChapter);
  liveDays(2, 0);
  {
    // Writes the show into the saved progress behind the running server. The block closes this
    // store before the calendar asks the server again.
    server::Store store(files().parent_path() / "server/server.db");
    std::string account = store.find("account", QRVFW::Login::Manager::Account())->account;
    auto progress = server::load<server::Progress>(store, account, server::Progress::kName);
    // Another surprise could come in between instead, so it is cleared.
    progress.training.surprise = 0;
    progress.training.ownShow = kShow, progress.training.hope = kHope;
    server::save(store, account, server::Progress::kName, progress);
  }
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Calendar");
  ASSERT_TRUE(waitsFor("the idol", [] { return platform::Node::any("ui_event_cut_in") != nullptr; }));
  frames(60);
  shot("idol_action");
  auto text = platform::Node::any("ui_event_cut_in")->find("text")->component<platform::Text>()->text();
  // A hope of 3 fills three of the four stars.
  EXPECT_EQ(text, "期待度：★★★☆");
  // Taps in each round until the story opens, for one tap need not be enough.
  ASSERT_TRUE(waitsFor("her story", [] {
    platform::InputFeed::tap({667, 300});
    frames(4);
    return scene() == "Training.Event";
  }));
  ASSERT_TRUE(waitsFor("the title", [] {
    if (Driver::tappable("txt_tap")) taps({"txt_tap"});
    return scene() == "MiniGame.MGAdvToMg";
  }));
  frames(90);
  shot("idol_action_title");
  ASSERT_TRUE(taps({"text:進む"}));
  ASSERT_TRUE(waitsFor("the deck", [] { return Driver::tappable("text:準備完了").has_value(); }));
  frames(60);
  shot("idol_action_deck");

  // The real show is skipped from here: the day has begun, so the server is asked about it, and
  // perform makes up the rest.
  Told told = ask<::HttpRequest::Adv::ChapterEventInfoRequest>();
  performInStory(told);
  open();
  ASSERT_TRUE(waitsFor("points", [] {
    if (Driver::tappable("text:次へ")) taps({"text:次へ"});
    return Driver::tappable("text:閉じる").has_value();
  }));
  frames(30);
  shot("idol_action_points");
  ASSERT_TRUE(waitsFor("the calendar", [] {
    for (const char* what : {"text:閉じる", "text:OK", "text:次へ", "ui_daily_result", "txt_tap"})
      if (Driver::tappable(what)) return taps({what}), false;
    return scene() == "Training.Calendar";
  }));
  // The show is no longer waiting in the calendar, and its points have reached the event.
  EXPECT_FALSE(ask<::HttpRequest::Adv::ChapterHomeRequest>()->calendar->sudden_info);
  EXPECT_GT(ask<::HttpRequest::Event::EventTopRequest>(1)->event_info->event_pt, 0);

  // At home a picture tells of the event, and leads there.
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
  ASSERT_TRUE(
      waitsFor("the picture", [] { return Driver::tappable("plain_page(Clone)/picture").has_value(); }));
  frames(40);
  shot("event_notice");
  ASSERT_TRUE(taps({"plain_page(Clone)/picture"}));
  EXPECT_TRUE(comes("EventTop"));
}

}  // namespace
