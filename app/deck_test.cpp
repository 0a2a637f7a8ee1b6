/*
 * Puts together a team for a stage and follows it to the show, by hand and with AUTO. DeckTest
 * opens the deck directly for a given game, while StageDayTest first lives through a chapter until
 * its stage day and enters by the title card. Both wait in deckComes() until the idols are loaded,
 * since the tests then read the deck's own objects. Refused requests check that the player gets
 * back to a screen where the team can be changed or the chapter continued.
 */
#include "app/testing/story_game.h"
#include "game/data/auto_play.h"
#include "game/data/tutorial.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"

namespace {

using namespace Vexa::Scenes::MiniGame::MGDeck;
using Vexa::MGContext;
using Vexa::MiniGameDataManager;

// A team for the stage, put together by taps. Leaves pictures of its panels.
class DeckTest : public StoryGame {
 protected:
  DeckTest() { start(); }
  // Looked up anew on each call, because the manager goes with its scene. It is null while the
  // deck isn't there, which lets waitsFor() poll it.
  static platform::Ref<MGDeckManager> deck() {
    auto manager = platform::Node::any("MGDeckScene");
    return manager ? manager->component<MGDeckManager>() : nullptr;
  }
  // The scene's name alone isn't enough: its front view has to exist and no idol may still be
  // loading. The frames after that let the screen settle.
  static bool deckComes() {
    bool isThere = comes("MiniGame.MGDeck") && waitsFor("idols", [] {
                     return deck() && deck()->frontView && MiniGameDataManager::LoadingCount == 0;
                   });
    frames(50);
    return isThere;
  }
  // Drawing five filmed idols takes a while.
  static void look(const std::string& name) {
    // Drawing is on just for the two frames before the picture and stays off afterwards, so the
    // long waits between pictures cost little.
    platform::Window::setDrawing(true);
    frames(2);
    shot(name);
    platform::Window::setDrawing(false);
  }
  static bool enter(int game) {
    // The game has to be set before the scene changes, as the deck is made for it.
    MGContext::data().SetGameId(game);
    QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGDeck");
    return deckComes();
  }
  static void tapSlot(int slot) {
    // A slot's position counts from the middle of the screen, a tap from its corner. A slot at
    // (-200, 50) is tapped at (467, 425).
    platform::Vec2 place(deck()->middleView->CharFrameList()->Item(slot)->node().position());
    platform::InputFeed::tap(place + platform::Vec2(667, 375));
    frames(20);
  }
  // Lives through the days before the chapter's stage.
  static std::shared_ptr<::HttpRequest::Adv::ChapterEventStartResponse> reachStage() {
    using namespace ::HttpRequest::Adv;
    // Ends day after day by request until one brings a stage. Forty is only a bound against a
    // chapter without one, in which case the result is empty.
    for (int i = 0; i < 40; ++i) {
      auto block = nextBlock();
      bool isBonus = Day::resChapHome->calendar->sudden_info != nullptr;  // it has come in between
      if (!block && !isBonus) return {};
      // A bonus day has no block, so it is tested first and block isn't touched then. A day
      // already running is asked for; another one is started.
      auto day = isBonus || block->state == kRunning ? ask<ChapterEventInfoRequest>()
                                                     : ask<ChapterEventStartRequest>(block->id);
      // Returned without ending the day, because its stage is still to be played by the caller.
      if (day->data && day->data->minigame_id) return day;
      // The last idol who isn't excluded takes the lesson. If -1 remains, the day had no lesson
      // and is ended without a choice.
      int learner = -1;
      if (day->data && day->data->lesson)
        for (auto& idol : day->data->lesson->chara_list)
          if (!idol->exclusion) learner = idol->chara_id;
      using Numbers = ::HttpRequest::Array<int>;
      if (learner == -1)
        ask<ChapterEventEndRequest>();
      else
        ask<ChapterEventEndRequest>(Numbers{-1}, learner, Numbers(), Numbers(6, -1));
    }
    return {};
  }
  // The score that the deck predicts, which rises and falls with the team and so shows whether a
  // change has arrived.
  static int shownScore() { return deck()->frontView->ScoreCheck()->ParamInfo()->PredictionScore; }
};

TEST_F(DeckTest, ATeamIsChosenByHandAndGoesOnStage) {
  ASSERT_TRUE(enter(101));
  look("deck");
  int before = shownScore();
  EXPECT_GT(before, 0);
  tapSlot(3);
  look("deck_skill");
  ASSERT_TRUE(taps({"change"}));
  frames(60);
  look("deck_idol");
  ASSERT_TRUE(taps({"parameter"}));
  frames(20);
  look("deck_parameter");
  ASSERT_TRUE(taps({"text:キャンセル"}));
  frames(20);

  // Her own icon takes her off the stage; without her nobody goes on.
  int idol = deck()->idolAt(3);
  auto icons = deck()
                   ->frontView->CharSelect()
                   ->node()
                   .componentsBelow<Vexa::Common::UI::SDCharaIconView::SDCharaIconView>();
  auto tapIdol = [&](int id) {
    for (auto& icon : icons)
      if (icon->CharId() == id) icon->node().componentBelow<platform::Button>()->click();
    frames(30);
  };
  tapIdol(idol);
  EXPECT_EQ(deck()->idolAt(3), 0);
  look("deck_empty");
  ASSERT_TRUE(Driver::tappable("text:OK"));
  // The place is kept from before the first tap. The later ones hit whatever has taken the
  // button's place by then.
  auto button = *Driver::tappable("text:OK");
  for (int i = 0; i < 6; ++i) {  // an impatient finger; 準備完了 comes to the same place
    platform::InputFeed::tap(button);
    frames(4);
  }
  EXPECT_FALSE(Driver::tappable("text:閉じる")) << "it has asked who is missing";
  frames(20);
  EXPECT_LT(shownScore(), before);
  ASSERT_TRUE(taps({"text:準備完了"}));
  frames(20);
  look("deck_missing");
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(20);

  // Too little stamina leads to what recovers it.
  deck()->frontView->ScoreCheck()->UseSp()->UserSp = 0;
  auto ready = deck()->frontView->ScoreCheck()->SpBtn()->button();
  // Two clicks with no frame between them have to open the window once, so that a single 閉じる is
  // enough to get back.
  for (int twice = 0; twice < 2; ++twice) ready->click();
  ASSERT_TRUE(waitsFor("recovery", [] { return Driver::tappable("text:閉じる").has_value(); }));
  look("deck_stamina");
  ASSERT_TRUE(taps({"text:閉じる"}));
  waitsFor("stamina", [] { return deck()->frontView->ScoreCheck()->UseSp()->UserSp > 0; });
  frames(20);

  // The recommendation fills the place again.
  ASSERT_TRUE(taps({"text:おすすめ"}));
  frames(20);
  look("deck_recommend");
  ASSERT_TRUE(taps({"text:すべて"}));
  frames(20);
  ASSERT_TRUE(taps({"text:閉じる"}));
  // The recommended idols are loaded anew, and the team is checked only when they are there.
  waitsFor("idols", [] { return MiniGameDataManager::LoadingCount == 0; });
  EXPECT_TRUE(deck()->CheckCharaSet());
  frames(30);
  look("deck_full");

  ASSERT_TRUE(taps({"text:準備完了"}));
  ASSERT_TRUE(waitsFor("items", [] { return Driver::tappable("text:ライブ開始").has_value(); }));
  frames(40);
  look("deck_item");
  ASSERT_TRUE(taps({"text:ライブ開始"}));
  frames(25);
  look("deck_leaving");
  EXPECT_TRUE(comes("MiniGame.MG00"));
  EXPECT_EQ(MGContext::data().GetMGUseCharDataList().size(), 5u);
}

// A refused start leads back to the items, with the deck that the server keeps.
TEST_F(DeckTest, ARefusedStartLeadsBackToTheItems) {
  // Items that the server no longer has.
  for (int id = 4001; id <= 4007; ++id) {
    auto item = std::make_shared<::HttpRequest::Item::SvItem>();
    // Each item gets an id of its own, such as 904001 for item 4001. They exist in the client's
    // data alone, so the server can't accept their use.
    item->uniq_id = 900000 + id;
    item->id = id;
    item->num = 3;
    ItemData::update(item);
  }
  ASSERT_TRUE(enter(101));
  refuse("MinigameDeckFixed.do");
  ASSERT_TRUE(taps({"text:準備完了"}));
  frames(30);
  // After a refusal the button must not stay pressed, or the second tap on it would do nothing.
  EXPECT_FALSE(deck()->frontView->ScoreCheck()->isPressToNext) << "the deck can still be changed";
  allow("MinigameDeckFixed.do");
  ASSERT_TRUE(taps({"text:準備完了"}));
  ASSERT_TRUE(waitsFor("items", [] { return Driver::tappable("text:ライブ開始").has_value(); }));
  frames(40);
  // Picks the first and the third item, which the start then tries to use.
  for (auto& icon : {0, 2})
    deck()
        ->frontView->ItemSelect()
        ->itemPageView->iconViewList.at(icon)
        ->node()
        .componentBelow<platform::Button>()
        ->click();
  frames(10);
  look("deck_items");
  ASSERT_TRUE(taps({"text:ライブ開始"}));
  frames(36);
  look("deck_using");
  ASSERT_TRUE(waitsFor("message", [] { return Driver::tappable("text:OK").has_value(); }));
  look("deck_refused");
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(waitsFor("items", [] { return Driver::tappable("text:ライブ開始").has_value(); }));
  frames(40);
  look("deck_restart");
  EXPECT_TRUE(deck()->CheckCharaSet());
  // No item is picked again, and this time the start goes through with the same team.
  ASSERT_TRUE(taps({"text:ライブ開始"}));
  EXPECT_TRUE(comes("MiniGame.MG00"));
  EXPECT_FALSE(MGContext::data().IsRestart);
}

// The stage day of a chapter with AUTO on: its title card, its deck, its show.
struct StageDayTest : DeckTest {
  void begin() {
    using namespace ::HttpRequest::Adv;
    enterChapter(100201);
    auto day = reachStage();
    ASSERT_TRUE(day);
    // What the calendar would otherwise hand over is set by hand: the day's reply, the flag for a
    // stage within a story, and the game. All of it has to be there before the title card opens.
    Day::res = day;
    auto& play = MGContext::data();
    play.SetAdvFlg(true, platform::Callback<>::always([] {}), false);
    play.SetGameId(day->data->minigame_id);
    QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGAdvToMg");
    ASSERT_TRUE(comes("MiniGame.MGAdvToMg"));
    // The title card loads the idols, and the first of them is needed for the comparison below.
    ASSERT_TRUE(waitsFor("idols", [&] { return !play.SDCharaData().SDCharaDataAry.empty(); }));
    frames(60);
    look("deck_title");
    using Auto = Vexa::Scenes::Training::ADVAutoPlayManager;
    Auto::Instance().setAutoPlayType(Auto::AutoPlayType::AUTO_MG_SKILL, true);
    // Switched on while the title card is showing. No tap follows, so the way to the deck has to
    // be found without the player.
    Auto::Instance().isAutoPlay = true;
    auto idol = play.SDCharaData()[0];
    ASSERT_TRUE(deckComes());
    // Compares with the idol taken from the title card: the deck has to use the same one and not
    // load her a second time.
    EXPECT_TRUE(deck()->models()->idol(0) == idol) << "she has come along";
  }
  // Taps the guide away meanwhile.
  template <class Condition>
  void watchUntil(Condition condition) {
    // Waits at most 40 times 15 frames, which is 600. It gives no verdict of its own, so the
    // caller checks what has come of it.
    for (int i = 0; i < 40 && !condition(); ++i) {
      // While this flag is 0 its guide is still to be read and holds up the game. Without it no
      // tap is made, so that AUTO is left to itself.
      if (Vexa::Scenes::Tutorial::Manager::CheckTutorialStatus(10030) == 0)
        platform::InputFeed::tap({667, 300});
      frames(15);
    }
  }
};

TEST_F(StageDayTest, AutoGoesOnStage) {
  begin();
  look("deck_story");
  if (Driver::tappable("ui_tutorial_guide_window")) frames(30);
  watchUntil([] { return scene() != "MiniGame.MGDeck"; });
  EXPECT_TRUE(comes("MiniGame.MG00"));
}

// What hasn't been played isn't over.
TEST_F(StageDayTest, ARefusedShowLeadsBackToTheCalendar) {
  begin();
  refuse("MinigameStart.do", 60000);
  watchUntil([] { return scene() != "MiniGame.MGDeck"; });
  // The show's scene still opens, and it is there that the refusal is told.
  ASSERT_TRUE(comes("MiniGame.MG00") &&
              waitsFor("a word", [] { return Driver::tappable("text:OK").has_value(); }));
  ASSERT_TRUE(taps({"text:OK"}));
  EXPECT_TRUE(comes("Training.Calendar"));
  // Both AUTO and the mark of a stage within a story have to be cleared, or they would act on
  // whatever is played next.
  EXPECT_FALSE(Vexa::Scenes::Training::ADVAutoPlayManager::Instance().isAutoPlay);
  EXPECT_FALSE(MGContext::data().GetAdvFlg());
}

TEST_F(StageDayTest, ARefusedDeckIsLeftToThePlayer) {
  begin();
  refuse("MinigameDeckFixed.do");
  // AUTO has tried and been refused. The button for the player has to come back, and from here on
  // the test goes by hand.
  watchUntil([] { return Driver::tappable("text:準備完了").has_value(); });
  allow("MinigameDeckFixed.do");
  ASSERT_TRUE(taps({"text:準備完了"}));
  ASSERT_TRUE(waitsFor("items", [] { return Driver::tappable("text:ライブ開始").has_value(); }));
}

}  // namespace
