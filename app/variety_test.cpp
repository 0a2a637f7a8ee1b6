/*
 * Plays variety shows from the choice of activities through the corners and the appeal chance, and
 * back to that choice. There are two ways in: by the door, as a player goes, or straight to a show
 * with a unit cut to size. Both end in the show's scene, from where playCorners must run before
 * playAppeal, since the one stops at the mode in which the other begins. The tests compare stamina
 * before and after, and the number of corners with the size of the unit.
 */
#include <gmock/gmock.h>

#include "app/testing/bag.h"
#include "app/testing/whole_game.h"
#include "game/chara/sd_character.h"
#include "game/data/tutorial.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/stamina.h"
#include "game/minigame/variety/appeal/appeal_scene.h"
#include "game/minigame/variety/corner/corner_action.h"

namespace {

using namespace Vexa::Scenes::MiniGame::MG02;
using AppealChance::MG02AppealChanceScene;
using Corner::CornerAction;
using UI::eModeType;
using Vexa::Scenes::MiniGame::Common::MGGameMain;

// Evenings with a variety show, by taps. Leaves pictures of their moments.
class Variety : public WholeGame {
 protected:
  static platform::Ref<UI::MG02SceneManager> show() {
    return MGGameMain::sMGGameMain.as<UI::MG02SceneManager>();
  }
  // Copes with there being no show yet, so it can serve as a condition while scenes change. The
  // two accessors below dereference the show at once and need one that is running.
  static bool isAt(eModeType mode) { return show() && show()->currentMode == mode; }
  static CornerAction& corner() { return *show()->cornerScene->GetCornerAction(); }
  static MG02AppealChanceScene& appeal() { return *show()->appealChanceScene; }
  static bool isPlaying() { return appeal().state == MG02AppealChanceScene::State::GamePlaying; }
  static int stamina() { return MGStaminaPoint::GetNowSp(); }
  static void tap() {
    platform::InputFeed::tap({667, 40});
    frames(12);
  }
  static void look(const std::string& moment) { shot("variety_" + moment); }

  void enterHome() {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
  }
  // Closes news and guides that lie above it.
  static bool reaches(const char* what) {
    // The condition acts as well as looks: each pass closes at most one window and then checks
    // again, so several windows on top of each other go one after another.
    return waitsFor(what, [what] {
      if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
      return Driver::tappable(what).has_value();
    });
  }
  static bool opensDoors() {
    return reaches("text:活動") && taps({"text:活動"}) && comes("MiniGame.MGModeSelect") &&
           reaches("doors/variety");
  }
  // By the door, with the unit that the deck proposes.
  static bool begins() {
    // Stops at the first step that fails, and the caller's ASSERT reports it.
    if (!taps({"doors/variety"}) || !reaches("text:決定")) return false;
    frames(20);
    look("shows");
    if (!taps({"text:決定"}) || !comes("MiniGame.MGDeck") || !reaches("text:準備完了")) return false;
    frames(60);
    look("deck");
    EXPECT_EQ(count("スキルとスペシャルアピールは使いません"), 1);
    return taps({"text:準備完了", "text:撮影開始"}) && comes("MiniGame.MG02");
  }
  // At once, with the first idols of the deck.
  static bool begins(int id, int idols) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("LiveTest", id);
    auto& play = Vexa::MGContext::data();
    // The scene change fills the play data some frames later. Cutting the unit before its five
    // idols are there would have nothing to cut, or be overwritten.
    if (!waitsFor("a unit", [&] { return play.GetGameId() == id && play.CharacterNum() == 5; })) return false;
    auto unit = play.GetMGUseCharDataList();
    unit.resize(idols);
    play.SetMGUseCharDataList(unit);
    if (!comes("MiniGame.MG02")) return false;
    auto& figures = play.SDCharaData().SDCharaDataAry;
    // The figures were made for five idols. Those beyond the shortened unit are hidden, so with
    // two idols the figures at 2, 3 and 4 go.
    for (std::size_t i = idols; i < figures.size(); ++i) figures[i]->node().setActive(false);
    return waitsFor("a title", [] { return isAt(eModeType::Opening); });
  }
  // Sends the first idol that is offered in each corner. Returns how many corners there were.
  static int playCorners(const std::string& name = {}) {
    int chosen = 0;
    // The limit of 200 passes ends a show that hangs; the count returned is then too small or the
    // appeal chance fails to start.
    for (int i = 0; i < 200 && !isAt(eModeType::AppealChance); ++i) {
      // The kitchen has to be looked for first: it wants its own button, and a plain tap wouldn't
      // get past it. It doesn't count as a choice.
      if (corner().kitchen->node().active()) {
        frames(10);
        if (!name.empty()) look(name + "kitchen");
        taps({"text:決定"});
        frames(15);
        if (!name.empty()) look(name + "cooked");
        frames(30);
        continue;
      }
      // Outside a choice a tap moves the talk on, and the loop looks again at where the show is.
      if (corner().mode != CornerAction::Mode::SelectIdol) {
        tap();
        continue;
      }
      frames(30);
      if (!name.empty()) look(name + std::to_string(chosen));
      corner().SelectCharaWithButton(0);
      ++chosen;
    }
    return chosen;
  }
  // From the appeal chance's curtain to the choice of activities. The row follows the finger from side to
  // side.
  static bool playAppeal(const std::string& name = {}) {
    auto see = [&](const char* moment) {
      if (!name.empty()) look(name + moment);
    };
    frames(20);
    see("curtain");
    tap();
    see("ready");
    if (!waitsFor("a game", isPlaying)) return false;
    for (int i = 0; i < 100 && isPlaying(); ++i) {
      // Even passes drag from 230 to 1330 - 230 = 1100, odd ones from 1100 back to 230, so a drag
      // begins where the last one ended.
      float from = i % 2 ? 1100.f : 230.f;
      platform::InputFeed::drag({from, 180}, {1330 - from, 180}, 24);
      frames(26);
      if (i == 4) see("game");
    }
    frames(20);  // taps are too early before that
    see("finish");
    tap();
    frames(20);
    see("bye");
    tap();
    frames(20);
    see("result");
    tap();
    return comes("MiniGame.MGModeSelect");
  }
};

TEST_F(Variety, AnEveningFromTheDoorToTheEnd) {
  enterHome();
  ASSERT_TRUE(opensDoors());
  // Taken before the show is paid for; the later checks compare with this value.
  int full = stamina();
  // The first run is behind this player, but no show.
  for (auto& flag : Vexa::Scenes::Tutorial::Manager::tutorial_status->flag_list)
    if (flag->id == 11220) flag->val = 0;
  ASSERT_TRUE(begins());
  EXPECT_LT(stamina(), full);

  // Taps belong to whatever explains the show, as long as it is there.
  ASSERT_TRUE(waitsFor("a title", [] { return isAt(eModeType::Opening); }));
  frames(20);
  look("guide");
  // Without the guide this tap would move the title on. That the mode is still Opening shows that
  // the guide took it.
  platform::InputFeed::tap({200, 100});
  frames(10);
  EXPECT_TRUE(isAt(eModeType::Opening));
  taps({"text:閉じる"});
  frames(20);
  look("title");
  EXPECT_EQ(show()->CharacterNum, 5);
  for (int slot = 0; slot < 5; ++slot)
    EXPECT_GT((*show()->charaManager->Item(slot)->mMGCharcterParam)[0], 0) << slot;

  EXPECT_EQ(playCorners("choice_"), 3);
  EXPECT_GT(show()->charaManager->Item(4)->mScore(), 0);
  ASSERT_TRUE(playAppeal("appeal_"));
  EXPECT_EQ(stamina(), full);

  // The device is switched off in the middle of another one.
  frames(30);
  // The last show ended at the choice of activities, so the doors needn't be opened again.
  ASSERT_TRUE(begins());
  EXPECT_LT(stamina(), full);
  switchOff();
  // The same device name means the same files, so the start asks for no new player: one tap on the
  // picture leads home. The server has kept running and must have given back the stamina of the
  // broken show.
  switchOn();
  ASSERT_TRUE(taps({"picture"}) && comes("Home"));
  frames(60);
  look("home");
  ASSERT_TRUE(opensDoors());
  EXPECT_EQ(stamina(), full);
}

TEST_F(Variety, SmallerUnitsPlayAsManyCornersAsTheyCan) {
  enterHome();
  changePlayer(files(), [](server::Player& player) {
    HttpRequest::Util::SvRewardPack got;
    for (int id : {303, 304})
      player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_MINIGAME, id, 1), 0);
  });
  // The id, the size of the unit and the corners expected: three idols fill three corners, two
  // fill two, and one alone goes straight to the appeal chance with none.
  struct {
    int id, idols, corners;
  } kShows[] = {{302, 3, 3}, {304, 2, 2}, {303, 1, 0}};
  for (auto [id, idols, corners] : kShows) {
    ASSERT_TRUE(begins(id, idols)) << id;
    // A guide may or may not lie above the title, so its absence is no failure.
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    frames(20);
    look(std::to_string(id));
    EXPECT_EQ(playCorners(std::to_string(id) + "_"), corners) << id;
    ASSERT_TRUE(playAppeal(std::to_string(id) + "_")) << id;
  }
}

}  // namespace
