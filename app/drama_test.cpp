/*
 * Plays dramas from the flyer through the waiting room and the shooting to the result, by hand,
 * with AUTO and with skipping. Drama::enter() starts the game and opens the scene, menuComes() and
 * cardsCome() wait for the moments when it takes input, and leaves() goes through the result to
 * the next scene. The film's progress is read from its state with isAt(), its outcome from the
 * results kept in MGContext, which outlast the scene. FilmDay comes to a film by way of a chapter
 * and checks the road back into the story.
 */
#include <numeric>

#include "app/testing/chapter_walk.h"
#include "framework/sound/bgm_player.h"
#include "framework/sound/sheets.h"
#include "game/data/tutorial.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/drama/filming/photographing.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/files/preferences.h"
#include "platform/render/renderer.h"
#include "server/clock.h"
#include "server/dice.h"

namespace {

using namespace Vexa::Scenes::MiniGame::MG01;
using Vexa::Scenes::MiniGame::Common::MGGameMain;
using Button = Vexa::Scenes::MiniGame::Common::MGMenuButton::eButtonType;
using MGPhotographing::eState;

// A whole drama, from home to home. Leaves pictures of its moments.
class Drama : public WholeGame {
 protected:
  // Null outside a drama, which isAt() and the waits allow for.
  static platform::Ref<MGActionManager> game() { return MGGameMain::sMGGameMain.as<MGActionManager>(); }
  // Follows its pointers unchecked, so it may be used only once the drama is running; the tests
  // wait for the menu first.
  static MGWaitingRoom::CardBase& hand() { return *game()->waitingRoom->cardBase; }
  static bool isAt(eState state) {
    return game() && game()->photoGraphing && game()->photoGraphing->state == state;
  }
  static auto& report() { return Vexa::MGContext::data().DramaDeepResultData; }
  // Takes pictures of a moment, so many frames apart.
  static void look(const std::string& moment, std::initializer_list<int> steps) {
    // Steps add up and pictures count from 1: {4, 12, 16, 16} gives four pictures, after 4, 16, 32
    // and 48 frames.
    int seen = 0;
    for (int step : steps) {
      frames(step);
      shot("drama_" + moment + "_" + std::to_string(++seen));
    }
  }

  // The last picture is one that a phone draws in time.
  static void isLight() {
    auto drawn = platform::Renderer::counts();
    EXPECT_LT(drawn.drawCalls, 120);
    // Three vertices make a triangle, so 330,000 of them are already too many.
    EXPECT_LT(drawn.vertices / 3, 110'000);
  }

  // To where the flyer is shown.
  void enter(int drama = 201, const std::function<void()>& prepare = [] {}) {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
    // The results live in the shared context and not in the scene, so those of an earlier drama
    // have to go before new ones are checked.
    Vexa::MGContext::data().DramaDeepResultData = {};
    // The first run is over, so there is no guide.
    using Guides = Vexa::Scenes::Tutorial::Manager;
    // Replaces the whole list by the steps that count as seen. 11210 has to stay the last one,
    // because the test of the guide removes it with pop_back().
    Guides::tutorial_status->flag_list.clear();
    for (int step : {20, 30, 40, 50, 61, 70, 80, 100, 11210})
      Guides::tutorial_status->flag_list.push_back(
          std::make_shared<HttpRequest::Tutorial::SvTutorialFlag>(step, Guides::kSeen));
    // Runs when the game's data is loaded and the guides are settled, but before the drama begins.
    // Tests can therefore still change flags, base data or the dice here.
    prepare();
    begin(drama);
  }
  static void begin(int drama = 201) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("LiveTest", drama);
    ASSERT_TRUE(comes("MiniGame.MG01"));
  }
  static bool flyerComes() {
    return waitsFor("a flyer", [] { return bool(platform::Node::any("WaitingroomEntry")); });
  }
  static void tapCard(int slot) {
    platform::InputFeed::tap(
        platform::EventSystem::screenPoint(*hand().node().find("cards/card_" + std::to_string(slot))));
    frames(4);
  }
  static bool menuComes() {
    return waitsFor("a menu", [] { return game() && game()->MenuButton; });
  }
  static bool cardsCome() {
    // The cards can be seen while one is still being played, so they count as ready only when no
    // action is under way.
    return waitsFor("cards", [] { return hand().node().activeInTree() && !hand().IsAction; });
  }
  // Plays the cards that help most, or those that help least.
  static void playCards(bool kindly) {
    auto cards = Vexa::MGContext::data().DramaWaitingData->supportCommond;
    std::set<int> slots{0, 1, 2, 3};
    // A card's help is the sum of what it brings to the idols: gains of 3, 0 and 2 count as 5.
    auto help = [&](int slot) {
      auto results = game()->waitingRoom->CharData->GetSupportNavList(cards[slot]);
      return std::accumulate(results.begin(), results.end(), 0);
    };
    for (int left = hand().ActionCount; left > 0; --left) {
      ASSERT_TRUE(cardsCome());
      frames(20);  // they lie still
      // Playing well leaves the choice to the game's own AUTO. Otherwise the least helpful card
      // still in the hand is taken, and among equals the one with the lowest slot.
      int slot = kindly ? hand().AutoSelectCardId() : std::ranges::min(slots, {}, help);
      tapCard(slot);
      // A card that has been played must not be picked again.
      slots.erase(slot);
      // Exactly one action has to be gone. A tap that missed its card is noticed here and not at
      // the end of the drama.
      ASSERT_EQ(hand().ActionCount, left - 1);
    }
  }
  // Cheers for one idol after the other.
  static void cheer() {
    constexpr platform::Vec2 kFrom(667, 110);
    constexpr float kSideways[] = {0, 180, -180, 420, -420};
    // Drags upward from one point, in turn to five places side by side, with x at 667, 847, 487,
    // 1087 and 247. It stops as soon as the climax is over, or after 400 strokes.
    for (int i = 0; i < 400 && isAt(eState::AppealChance); ++i) {
      platform::InputFeed::drag(kFrom, kFrom + platform::Vec2(kSideways[i % 5], 260), 3);
      frames(6);
      // Takes a picture at strokes 10, 30, 50 and so on, numbered 0, 1, 2.
      if (i % 20 == 10) shot("drama_climax_" + std::to_string(i / 20));
    }
  }
  // Through the result to whatever comes behind it.
  static bool leaves() {
    // Puts the server's clock five minutes ahead, in milliseconds. Skipped or hurried dramas end
    // sooner than the server would believe.
    server::clockLead += 5 * 60'000;  // no drama is that short
    return waitsFor("an end", [] {
      // Between two scenes the name is empty, and that doesn't count as having arrived.
      if (!game() && !scene().empty() && scene() != "MiniGame.MG01") return true;
      // Without a button the tap goes to the lower edge, to move on what waits for a touch.
      platform::Vec2 tap(667, 20);
      for (const char* button : {"text:次へ", "text:閉じる"})
        if (auto point = Driver::tappable(button)) tap = *point;
      platform::InputFeed::tap(tap);
      frames(10);
      return false;
    });
  }
};

TEST_F(Drama, PlayedByHandFromTheFlyerToTheResult) {
  enter();
  ASSERT_TRUE(flyerComes());
  look("flyer", {4, 12, 16, 16});
  ASSERT_TRUE(menuComes());
  look("passion", {40, 60});
  ASSERT_TRUE(cardsCome());
  look("room", {30, 60});
  isLight();

  auto touch = platform::Touch::Phase::Began;
  auto card = platform::EventSystem::screenPoint(*hand().node().find("cards/card_1"));
  // The finger goes down and stays there while look() lets 20 frames pass. The matching end has to
  // follow, or later taps would meet a finger still on the screen.
  platform::InputFeed::touch(1, touch, card);
  look("hold", {20});
  platform::InputFeed::touch(1, platform::Touch::Phase::Ended, card);
  frames(4);
  ASSERT_TRUE(taps({"text:撮影情報"}));
  look("info", {30});
  ASSERT_TRUE(taps({"text:OK"}));
  frames(20);

  // Read from the game and not fixed, since the report is compared with it at the end.
  int plays = hand().ActionCount;
  for (int i = 0; i < plays; ++i) {
    ASSERT_TRUE(cardsCome());
    tapCard(hand().AutoSelectCardId());
    EXPECT_EQ(hand().ActionCount, plays - i - 1);
    look("card" + std::to_string(i), {10, 16});
    isLight();
    look("thanks" + std::to_string(i), {40, 20});
  }
  // From here the phases are awaited in the order in which the film runs through them. A phase
  // that is left out or comes too early makes its wait fail.
  ASSERT_TRUE(waitsFor("the director", [] { return game()->Director->node().active(); }));
  look("director", {30});
  ASSERT_TRUE(waitsFor("the shooting", [] { return isAt(eState::BGFilmFadeIn); }));
  for (int i = 0; i < 12; ++i) look("cuts" + std::to_string(i), {50});
  // Checked in the middle of the shooting, when music and voices have to be loaded.
  for (auto* sounds : {"bgm_drama_01", "voice_mg"})
    EXPECT_TRUE(QRVFW::CRI::Sound::Sheets::loaded(sounds)) << sounds << " is silent";
  ASSERT_TRUE(waitsFor("the climax", [] { return isAt(eState::AppealChance); }));
  cheer();
  ASSERT_TRUE(waitsFor("its pictures", [] { return isAt(eState::ClimaxCutStart); }));
  look("appeal", {30, 90, 90});
  // The state alone doesn't tell the result from other waiting; the menu has to be gone as well.
  ASSERT_TRUE(waitsFor("a result", [] { return isAt(eState::Wait) && !game()->MenuButton; }));
  look("result", {60, 100});
  ASSERT_TRUE(leaves());

  auto& room = report().supportActList;
  // The report has one entry more than cards were played. The first describes the start and so has
  // no gains.
  ASSERT_EQ(static_cast<int>(room.size()), plays + 1);
  EXPECT_TRUE(room[0].upValue.empty());
  ASSERT_EQ(report().photoList.size(), 5u);
  for (auto& cut : report().photoList) EXPECT_GT(cut.totalScore, 0);
  EXPECT_GT(report().specialAp.yellCnt, 5);
  EXPECT_EQ(Vexa::MGContext::data().resultScoreData.charScore.size(), 5u);
}

TEST_F(Drama, PlaysByItselfAndFast) {
  constexpr int kTroubles = 5;
  // Seeded just before the drama, so that nothing rolled during the start of the game shifts what
  // happens in it.
  enter(202, [] { server::dice.seed(kTroubles); });
  ASSERT_TRUE(menuComes());
  game()->MenuButton->IsOn(Button::Auto, true);
  ASSERT_TRUE(cardsCome());
  look("auto", {40});
  game()->MenuButton->IsOn(Button::Skip, true);
  ASSERT_TRUE(leaves());
  // Skipping speeds up the clock for the whole game, so the normal pace has to be back when the
  // drama is left.
  EXPECT_EQ(platform::Clock::scale(), 1);
  // Three cards and the entry for the start.
  EXPECT_EQ(report().supportActList.size(), 4u);
  EXPECT_EQ(report().photoList.size(), 5u);
  EXPECT_TRUE(report().specialAp.isSuccess);
}

TEST_F(Drama, IsExplainedAndCanBePausedAndGivenUp) {
  // Takes away 11210, the last step that enter() has marked as seen, so its guide appears.
  enter(201, [] { Vexa::Scenes::Tutorial::Manager::tutorial_status->flag_list.pop_back(); });
  look("guide", {40});
  // The flyer has to wait until the guide is closed.
  EXPECT_FALSE(platform::Node::any("WaitingroomEntry"));
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_TRUE(menuComes() && cardsCome());
  ASSERT_TRUE(taps({"pause/ui_btn_pause", "text:表示を消す"}));
  look("bare", {20});
  // With the display hidden there is no button left. A tap anywhere brings the pause menu back.
  platform::InputFeed::tap({667, 375});
  frames(20);
  look("pause", {10});
  ASSERT_TRUE(taps({"text:再開"}));
  frames(20);
  EXPECT_FALSE(game()->IsPause);
  // Positions count from the middle of the screen, so beyond 667 a mark would lie outside it.
  for (auto& idol : game()->waitingRoom->CharData->charStatusList)
    EXPECT_LT(std::abs(idol->charUI->node().position().x), 667) << "her mark isn't above her any more";
  platform::Tree::pause(true);  // the player has to answer a call
  platform::Tree::pause(false);
  frames(20);
  // Coming back from the interruption doesn't resume the game; the player has to do so.
  EXPECT_TRUE(game()->IsPause);
  ASSERT_TRUE(taps({"text:再開"}));
  frames(20);
  ASSERT_TRUE(taps({"pause/ui_btn_pause", "text:リタイア", "text:OK"}) && leaves());
  EXPECT_TRUE(report().photoList.empty());
  EXPECT_EQ(platform::Clock::scale(), 1);
}

// The same film twice: with cards that hardly help and no cheers, then with all that one can do.
TEST_F(Drama, PaysWhoPlaysItWell) {
  constexpr int kSameTroubles = 5;
  // Indexed by isWell: first the careless run, then the good one.
  int scored[2] = {};
  enter(201, [] { server::dice.seed(kSameTroubles); });
  for (bool isWell : {false, true}) {
    if (isWell) {
      ASSERT_TRUE(taps({"text:閉じる"}));  // the guide to where free plays end
      frames(20);
      // The same seed right before the second drama repeats the troubles of the first, so the two
      // scores differ by the play alone.
      server::dice.seed(kSameTroubles);
      begin();
    }
    ASSERT_TRUE(menuComes() && cardsCome());
    playCards(isWell);
    game()->MenuButton->IsOn(Button::Skip, true);
    ASSERT_TRUE(waitsFor("the climax", [] { return isAt(eState::AppealChance); }));
    // Skipping has only shortened the way to the climax. It ends here so that there is time to
    // cheer, and AUTO is off because it would win the climax without the player.
    game()->MenuButton->IsOn(Button::Skip, false);
    game()->MenuButton->IsOn(Button::Auto, false);
    if (isWell) cheer();
    ASSERT_TRUE(waitsFor("its pictures", [] { return isAt(eState::ClimaxCutStart); }));
    if (!isWell) look("sorry", {60});
    ASSERT_TRUE(waitsFor("a result", [] { return isAt(eState::Wait) && !game()->MenuButton; }));
    auto& result = Vexa::MGContext::data().resultScoreData;
    // The sum starts with the climax's score and adds that of each idol: 500 and five times 1000
    // make 5500.
    scored[isWell] = std::accumulate(result.charScore.begin(), result.charScore.end(), result.spAppealScore);
    EXPECT_EQ(report().specialAp.isSuccess, isWell);
    ASSERT_TRUE(leaves());
  }
  constexpr double kOneRank = 1.25;
  // The good run has to be more than a quarter better: 10,000 must grow beyond 12,500.
  EXPECT_GT(scored[1], scored[0] * kOneRank) << scored[0] << " grew to " << scored[1];
}

// Its pictures can't be had: neither those of the cuts nor those of the climax.
TEST_F(Drama, GoesOnWithoutPictures) {
  auto enterWithout = [] {
    // The base data is handed out as const, so the cast is needed to change the entry that the
    // drama will read. It has to happen in prepare, when the data is loaded and the scene isn't
    // open yet.
    auto& drama = const_cast<HttpRequest::Minigame::SvMinigameBase&>(
        *Vexa::Context::data().basedata()->GetMinigameBase(201));
    drama.timeline = drama.timeline_cm = "nowhere";
  };
  enter(201, enterWithout);
  ASSERT_TRUE(menuComes());
  game()->MenuButton->IsOn(Button::Skip, true);
  ASSERT_TRUE(leaves());
  // The cuts still have to be scored although nothing could be shown.
  EXPECT_EQ(report().photoList.size(), 5u);
}

// A chapter that ends with a film: its last day leads there and back into the story.
class FilmDay : public ChapterWalk {
 protected:
  FilmDay() { forgetLevels(); }
  void endsIn(int film, int daysBefore, std::initializer_list<int> chaptersBefore) {
    using namespace ::HttpRequest::Adv;
    constexpr int kScoreB = 3200;
    // Plays the earlier chapters by request alone. Each is ended before the next one starts.
    for (int chapter : chaptersBefore) {
      ask<ChapterStartRequest>(chapter);
      liveDays(40, kScoreB);
      ask<ChapterEndRequest>();
    }
    enterChapter(film);
    // Stops short of the film, so that its day is reached by walking through the scenes.
    liveDays(daysBefore, kScoreB);
    // Has to be written before the film opens, which then starts with skipping on.
    platform::Preferences::write("MGSkipFlg", 1);  // the player likes short films
    ASSERT_TRUE(walk("the film", kSkip, [] { return scene() == "MiniGame.MG01"; }));
    // The skipped film would be too short for the server's clock, as in leaves().
    server::clockLead += 5 * 60'000;
    ASSERT_TRUE(walk("the chapter's end", kSkip, [] { return scene() == "Training.ChapterResult"; }));
    EXPECT_EQ(Vexa::MGContext::data().DramaDeepResultData.photoList.size(), 5u);
  }
};
// Eleven days lie before the film, and chapter 100201 has to be cleared first.
TEST_F(FilmDay, EndsTheThirdChapter) { endsIn(100301, 11, {kChapter}); }
// Needs both earlier chapters, in the order of the story.
TEST_F(FilmDay, EndsTheFourthChapter) { endsIn(100401, 11, {kChapter, 100301}); }

}  // namespace
