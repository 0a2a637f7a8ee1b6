#include "app/testing/chapter_game.h"
#include "app/testing/show_player.h"
#include "game/chara/sd_character.h"
#include "game/data/chara_data.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/live/live_main.h"
#include "game/minigame/modes/carousel.h"
#include "game/minigame/modes/mode_select.h"
#include "server/clock.h"

namespace {

using namespace Vexa::Scenes::MiniGame;
using Vexa::MGContext;
using Vexa::MiniGameDataManager;

// A player who chooses a game, plays it and comes back for the next one. Leaves pictures of the way.
class FreePlay : public ShowPlayer<ChapterGame> {
 protected:
  FreePlay() {
    start();
    homeIsFree();
  }
  // Closes the news.
  static bool homeIsFree() {
    return waitsFor("the home screen", [] {
      if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
      return Driver::tappable("text:活動").has_value();
    });
  }

  static void look(const std::string& name) {
    platform::Window::setDrawing(true);
    frames(2);
    shot("modes_" + name);
    platform::Window::setDrawing(false);
  }
  static platform::Ref<MGModeSelect::MGModeSelect> hub() {
    auto screen = platform::Node::any("MGModeSelect");
    return screen ? screen->component<MGModeSelect::MGModeSelect>() : nullptr;
  }
  static platform::Ref<MGDeck::MGDeckManager> deck() {
    auto screen = platform::Node::any("MGDeckScene");
    return screen ? screen->component<MGDeck::MGDeckManager>() : nullptr;
  }
  static const MGMusicSelect::RepertoirData* chosen() {
    auto list = platform::Node::any("games");
    return list ? list->component<MGMusicSelect::MGMusicSelect>()->GetSelectRepertoirData() : nullptr;
  }

  static void closeGuide() {
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    frames(30);
  }
  // To the doors, as from the home screen.
  static bool enter() {
    if (!taps({"text:活動"}) || !comes("MiniGame.MGModeSelect")) return false;
    frames(30);
    return true;
  }
  static bool openLive() {
    if (!taps({"doors/live"}) || !waitsFor("games", [] { return Driver::tappable("text:決定").has_value(); }))
      return false;
    frames(20);
    return true;
  }
  // Turns the list by so many games.
  static void turn(int cells) {
    platform::InputFeed::drag({660, 340}, {660, 340 + 150 * cells}, 12);
    frames(40);
  }
  static bool deckComes() {
    return comes("MiniGame.MGDeck") && waitsFor("idols", [] {
             return deck() && deck()->frontView && MiniGameDataManager::LoadingCount == 0 &&
                    (Driver::tappable("text:準備完了") || Driver::tappable("text:ライブ開始"));
           });
  }
  static bool goOnStage() { return taps({"text:準備完了", "text:ライブ開始"}) && comes("MiniGame.MG00"); }
  static bool begins() {
    return waitsFor("the song", [] { return show() && show()->mMode >= MG00::Mode::Game; });
  }
  // Lets the show play by itself, and taps through the result. A request may get lost on the way.
  bool playsToTheEnd(const std::string& lost = {}) {
    using Button = Common::MGMenuButton::eButtonType;
    if (!begins()) return false;
    show()->MenuButton->IsOn(Button::Auto, true);
    show()->MenuButton->IsOn(Button::Skip, true);
    server::clockLead += 3 * 60'000;  // no song is that short
    if (!lost.empty() && !sendsAgain(lost)) return false;
    return waitsFor("an end", [] {
      if (!show() && scene() == "MiniGame.MGModeSelect") return true;
      for (const char* button : {"text:次へ", "text:閉じる", "text:OK"})
        if (auto point = Driver::tappable(button)) platform::InputFeed::tap(*point);
      frames(10);
      return false;
    });
  }
  bool sendsAgain(const std::string& lost) {
    if (!waitsFor("a word about " + lost, [] { return Driver::tappable("text:リトライ").has_value(); }))
      return false;
    allow(lost);
    return taps({"text:リトライ"});
  }
  // The client is killed, and started again on the same device.
  void restart() {
    switchOff();
    switchOn();
    ASSERT_TRUE(taps({"picture"}));
  }
};

TEST_F(FreePlay, FromHomeToTheStageAndBack) {
  ASSERT_TRUE(enter());
  look("guide");
  closeGuide();
  look("doors");
  ASSERT_TRUE(openLive());
  look("games");
  int first = MGContext::data().GetGameId();
  ASSERT_TRUE(chosen() && !chosen()->isLock);

  turn(1);
  look("turned");
  ASSERT_NE(MGContext::data().GetGameId(), first);
  EXPECT_EQ(chosen()->id, MGContext::data().GetGameId());
  EXPECT_TRUE(hub()->ToNextBtn()->interactable());
  // Beyond the first is the last. It isn't open yet, and says why.
  turn(-2);
  EXPECT_EQ(chosen()->id, 108);
  EXPECT_TRUE(chosen()->isLock);
  EXPECT_FALSE(hub()->ToNextBtn()->interactable());
  platform::InputFeed::tap({700, 340});
  frames(20);
  look("locked");
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(20);
  turn(1);
  EXPECT_EQ(MGContext::data().GetGameId(), first);
  platform::InputFeed::tap({660, 190});  // the next one, and back
  frames(40);
  EXPECT_EQ(MGContext::data().GetGameId(), first + 1);
  platform::InputFeed::tap({660, 490});
  frames(40);
  EXPECT_EQ(MGContext::data().GetGameId(), first);

  ASSERT_TRUE(taps({"text:獲得アイテム"}));
  frames(20);
  look("drops");
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(20);
  ASSERT_TRUE(taps({"text:ライブ情報"}));
  frames(20);
  look("about");
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(20);

  ASSERT_TRUE(taps({"text:決定"}) && deckComes());
  frames(30);
  auto& forecast = *deck()->frontView->ScoreCheck()->ParamInfo();
  int promised = forecast.PredictionScore - forecast.specialAppealScore;
  for (auto& idol : deck()->SelectCharaList) idol.setSkillList = {};
  ASSERT_TRUE(taps({"stamina/card/more"}) && goOnStage());
  EXPECT_EQ(MGContext::data().UseSp, 2);
  ASSERT_TRUE(playsToTheEnd());

  // The parts bring what the deck promised; passion comes on top, and so would skills.
  int scored = 0;
  for (auto& part : MGContext::data().LiveDeepResultData.supportActionList)
    for (std::size_t i = 0; i < part.getScoreList.size(); ++i)
      scored += part.getScoreList[i] + part.subParamScoreList[i];
  EXPECT_EQ(scored, promised);

  ASSERT_TRUE(waitsFor("games", [] { return Driver::tappable("text:決定").has_value(); }));
  frames(30);
  look("back");
  EXPECT_EQ(chosen()->id, first);
  EXPECT_GT(chosen()->highScore, promised);
  ASSERT_TRUE(taps({"line/back"}));  // to the doors
  frames(40);
  look("closed");
  ASSERT_TRUE(taps({"line/back"}));
  EXPECT_TRUE(comes("Home"));
}

// Units that have conquered a ranking are named one by one. A kind without games can't be entered.
TEST_F(FreePlay, TheDoorsTellWhatIsNewAndWhatIsClosed) {
  alter("MinigameSelect.do", [](std::string reply) {
    for (auto [member, value] : {std::pair("stage_up_group_list", "[1,2]"), std::pair("live_list", "[]")}) {
      auto begin = reply.find('[', reply.find(member));
      auto end = reply.find(std::string_view(member) == "live_list" ? "],\"drama_list" : "]", begin);
      EXPECT_NE(end, reply.npos) << member;
      reply.replace(begin, end + 1 - begin, value);
    }
    return reply;
  });
  ASSERT_TRUE(enter());
  closeGuide();
  look("news");
  for (int unit : {1, 2}) {
    ASSERT_TRUE(taps({"text:閉じる"})) << unit;
    frames(30);
  }
  look("no_lives");
  EXPECT_FALSE(Driver::tappable("doors/live"));
}

// The client is killed during the song. Home asks; the stage begins again, or the game is given up.
TEST_F(FreePlay, AnInterruptedGameGoesOnOrIsGivenUp) {
  ASSERT_TRUE(enter());
  closeGuide();
  ASSERT_TRUE(openLive() && taps({"text:決定"}) && deckComes() && goOnStage() && begins());
  restart();
  ASSERT_TRUE(waitsFor("a question", [] { return Driver::tappable("text:はい").has_value(); }));
  frames(20);
  look("restart");
  refuse("MinigameRestart.do");
  ASSERT_TRUE(taps({"text:はい"}));
  frames(40);
  ASSERT_TRUE(Driver::tappable("text:はい")) << "the player can choose again";
  allow("MinigameRestart.do");
  ASSERT_TRUE(taps({"text:はい"}) && deckComes());
  EXPECT_TRUE(MGContext::data().IsRestart);
  EXPECT_EQ(MGContext::data().GetGameId(), 101);
  ASSERT_TRUE(taps({"text:ライブ開始"}) && comes("MiniGame.MG00") && begins());

  restart();
  ASSERT_TRUE(taps({"text:いいえ"}));
  frames(30);
  look("restart_give_up");
  ASSERT_TRUE(taps({"text:いいえ"}));  // not yet
  frames(30);
  ASSERT_TRUE(taps({"text:いいえ"}));
  frames(30);
  ASSERT_TRUE(taps({"text:はい"}));
  ASSERT_TRUE(homeIsFree());
  EXPECT_FALSE(MGContext::data().IsRestart);
  restart();
  ASSERT_TRUE(homeIsFree());
}

// Idols in costumes of their own change places at once, and bring them along.
TEST_F(FreePlay, NobodyChangesClothesForAnotherPlace) {
  for (auto& idol : CharaData::getList())
    idol->data->style->equip_costume_id = idol->base_data->id * 10 + 1 + idol->base_data->id % 2;
  MGContext::data().SetGameId(101);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGDeck");
  ASSERT_TRUE(deckComes());
  frames(30);
  look("costumes");
  auto models = deck()->models();
  int other = 1;
  while (other < 4 && models->idol(other)->mModelId == models->idol(0)->mModelId) ++other;
  auto first = models->idol(0), second = models->idol(other);
  ASSERT_NE(first->mModelId, second->mModelId);
  deck()->OnReplacementModel(0, other);
  EXPECT_EQ(MiniGameDataManager::LoadingCount, 0);
  EXPECT_TRUE(models->idol(0) == second && models->idol(other) == first);
  EXPECT_EQ(deck()->idolAt(0), second->mCharId);
  frames(40);
  look("costumes_changed");
}

// Whatever the server refuses, the player is told and stands somewhere from where it goes on.
TEST_F(FreePlay, EachRefusalLeavesAWayOut) {
  auto isTold = [](const char* picture) {
    if (!waitsFor("a word", [] { return Driver::tappable("text:OK").has_value(); })) return false;
    frames(20);
    look(picture);
    return taps({"text:OK"});
  };
  refuse("MinigameSelect.do");
  ASSERT_TRUE(taps({"text:活動"}) && isTold("refused") && comes("Home"));
  allow("MinigameSelect.do");
  ASSERT_TRUE(enter());
  closeGuide();
  refuse("MinigameDeckSelect.do");
  ASSERT_TRUE(openLive() && taps({"text:決定"}) && isTold("refused_deck") && comes("MiniGame.MGModeSelect"));
  allow("MinigameDeckSelect.do");

  // The start is refused, and the deck that the server kept, too.
  refuse("MinigamePreStart.do");
  refuse("MinigameRestart.do");
  ASSERT_TRUE(taps({"text:決定"}) && deckComes() && taps({"text:準備完了", "text:ライブ開始"}));
  ASSERT_TRUE(isTold("refused_start") && isTold("refused_restart") && comes("MiniGame.MGModeSelect"));
  EXPECT_FALSE(MGContext::data().IsRestart);
  allow("MinigamePreStart.do");
  allow("MinigameRestart.do");

  constexpr int kUnknown = 777;  // told by what all requests share
  refuse("MinigameStart.do", kUnknown);
  ASSERT_TRUE(taps({"text:決定"}) && deckComes() && goOnStage());
  ASSERT_TRUE(isTold("refused_song") && comes("MiniGame.MGModeSelect"));
  allow("MinigameStart.do");

  refuse("MinigameResult.do");
  ASSERT_TRUE(taps({"text:決定"}) && deckComes() && goOnStage() && playsToTheEnd());
}

// Wherever the network fails, the player tries again and goes on as if nothing had happened.
TEST_F(FreePlay, ALostRequestIsSentAgain) {
  const std::string road[] = {"MinigameSelect.do",   "MinigameDeckSelect.do", "MinigameDeckFixed.do",
                              "MinigamePreStart.do", "MinigameStart.do",      "MinigameResult.do"};
  for (auto& path : road) lose(path);
  ASSERT_TRUE(taps({"text:活動"}) && sendsAgain(road[0]) && comes("MiniGame.MGModeSelect"));
  frames(30);
  closeGuide();
  ASSERT_TRUE(openLive() && taps({"text:決定"}) && sendsAgain(road[1]) && deckComes());
  ASSERT_TRUE(taps({"text:準備完了"}) && sendsAgain(road[2]));
  ASSERT_TRUE(taps({"text:ライブ開始"}) && sendsAgain(road[3]) && sendsAgain(road[4]));
  ASSERT_TRUE(playsToTheEnd(road[5]));
  ASSERT_TRUE(waitsFor("games", [] { return Driver::tappable("text:決定").has_value(); }));
  EXPECT_GT(chosen()->highScore, 0);
}

}  // namespace
