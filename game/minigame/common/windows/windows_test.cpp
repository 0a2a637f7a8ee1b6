/*
 * Plays through the bar, the pause windows, the panel and the reward window as a player would,
 * pressing buttons by their labels and letting frames pass between steps. The fixture holds one
 * game with its bar; begin() makes both and can be called again for a second round. Results are
 * read from the game's flags, the clock's scale and which nodes are active.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/auto_play.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/common/windows/pause_panel.h"
#include "game/minigame/common/windows/reward_window.h"
#include "game/ui/items/item_icon.h"
#include "platform/core/clock.h"
#include "platform/files/preferences.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::Common {
namespace {

using platform::Callback;
using platform::Clock;
using Type = MGMenuButton::eButtonType;

class MiniGameWindowsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The saved speed-up outlives a bar, so it is removed before and after each test; otherwise one
  // test would start the next one sped up.
  MiniGameWindowsTest() { platform::Preferences::remove("MGSkipFlg"); }
  ~MiniGameWindowsTest() override { platform::Preferences::remove("MGSkipFlg"); }
  void begin() {
    game = platform::Node::create("game")->add<MGGameMain>();
    game->MenuButton = MGMenuButton::Create(game);
    ASSERT_TRUE(game->MenuButton);
    frames(1);
  }
  // Goes through the toggle, so the bar's listeners run as they do for a tap.
  void turn(Type type, bool on) { game->MenuButton->IsOn(type, on); }
  platform::Ref<MGGameMain> game;
};

TEST_F(MiniGameWindowsTest, ASpedUpGamePlaysByItselfAndNextTimeToo) {
  begin();
  turn(Type::Skip, true);
  EXPECT_TRUE(game->IsAuto);
  EXPECT_EQ(Clock::scale(), MGGameMain::PASSION_IN_SPEED_UP);
  // Auto going off has to take the speed-up with it.
  turn(Type::Auto, false);
  EXPECT_FALSE(MiniGameDataManager::IsSpeedUp);
  EXPECT_EQ(Clock::scale(), 1);
  // Create sets SPEED to the smaller factor, so the larger one is put in after begin().
  MGGameMain::SPEED = MGGameMain::SPEED_UP;
  turn(Type::Skip, true);
  EXPECT_EQ(Clock::scale(), 10);
  // Skip is still on here, so 1 is saved for the next bar.
  MGMenuButton::Dispose();
  EXPECT_EQ(Clock::scale(), 1);
  game->node().remove();
  frames(1);

  // The new bar finds the saved 1, turns Skip on and through it auto. The scale is 2 and not 10,
  // since Create has set SPEED anew.
  begin();
  EXPECT_TRUE(game->IsAuto);
  EXPECT_EQ(Clock::scale(), 2);
}

TEST_F(MiniGameWindowsTest, TheWindowOpensAndAnswersWhileTheGameStandsStill) {
  begin();
  int hidden = 0, back = 0;
  game->MenuButton->AddPauseBtnAction(MGMenuButton::PauseButton::HideUI,
                                      Callback<>::always([&] { ++hidden; }));
  game->MenuButton->SetActReturnByHideUI(Callback<>::always([&] { ++back; }));
  // Hidden before the display goes, to show later that bringing it back doesn't wake this button.
  game->MenuButton->SetEnable(Type::Skip, false);
  game->pause(true);  // the player has left the game for a moment
  EXPECT_TRUE(game->IsPause);
  // The clock's scale is 0 during these frames, yet the window must open and take a press.
  frames(15);
  press("表示を消す");
  frames(15);
  EXPECT_EQ(hidden, 1);
  auto shown = [this](Type type) { return game->MenuButton->GetToggle(type)->node().active(); };
  EXPECT_FALSE(shown(Type::Auto));

  platform::InputFeed::escape(true);  // as a tap anywhere would do
  frames(1);
  platform::InputFeed::escape(false);
  frames(15);
  EXPECT_EQ(back, 1);
  EXPECT_TRUE(shown(Type::Auto));
  EXPECT_FALSE(shown(Type::Skip));
  // The display is back but the pause isn't over: only the resume button ends it.
  EXPECT_EQ(Clock::scale(), 0);
  press("再開");
  frames(15);
  EXPECT_FALSE(game->IsPause);
  EXPECT_FALSE(game->MenuButton->PauseView());
  EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(MiniGameWindowsTest, TheBackKeyPausesAndGoesOn) {
  begin();
  // The key first clicks the pause button, then the open window's resume button, then pauses
  // again.
  for (bool paused : {true, false, true}) {
    frames(20);
    platform::InputFeed::escape(true);
    frames(1);
    platform::InputFeed::escape(false);
    EXPECT_EQ(game->IsPause, paused);
  }
}

TEST_F(MiniGameWindowsTest, GivingUpIsAskedOnceAndLeavesNothingBehind) {
  begin();
  int left = 0;
  // Runs after Dispose, so the clock must already be back to normal when the caller leaves.
  game->MenuButton->SetRetireAct(Callback<>::always([&] {
    ++left;
    EXPECT_EQ(Clock::scale(), 1);
  }));
  turn(Type::Pause, true);
  frames(15);
  press("リタイア");
  // A second press while the question is open must not bring up another. Cancelling then has to
  // make asking possible again.
  press("リタイア");
  frames(15);
  press("キャンセル");
  frames(15);
  press("リタイア");
  frames(15);
  press("OK");
  frames(15);
  EXPECT_EQ(left, 1);
  // The bar, the pause window and the question must all be gone from the UI root.
  EXPECT_TRUE(platform::Node::any("UI")->children().empty());
}

TEST_F(MiniGameWindowsTest, AStorysGameCantBeGivenUpAndFollowsItsAutoMode) {
  using AutoPlay = Training::ADVAutoPlayManager;
  // The bar looks at the auto mode only while it is being made, so the flag can go back right
  // after begin(). It sits in a shared instance that later tests see too.
  AutoPlay::Instance().isAutoPlay = true;
  AutoPlay::Instance().setAutoPlayType(AutoPlay::AutoPlayType::AUTO_MG, true);
  MGContext::data().SetAdvFlg(true, {}, false);
  begin();
  AutoPlay::Instance().isAutoPlay = false;
  EXPECT_TRUE(game->IsAuto);
  EXPECT_FALSE(game->IsSpeedUp);
  turn(Type::Pause, true);
  frames(15);
  // Button 0 is Retire.
  EXPECT_FALSE(game->MenuButton->PauseView()->BaseWindowView()->GetButton(0)->interactable());
}

TEST_F(MiniGameWindowsTest, APanelOfTheGamesOwnPausesItToo) {
  std::shared_ptr<platform::Node> panel;
  // The buttons call the menu's methods by name, so this covers the names in OPERATIONS as well as
  // the code. The menu starts inactive, and Pause() has to show it.
  platform::Templates::read("panel", R"(<node name="panel" namespace="Vexa.Scenes.MiniGame.Common">
      <MGGameMain/>
      <node name="menu" active="false">
        <MGPauseMenu mSubMenu="buttons" mMGGameMain="panel" mTapScreen="screen" mBackPanel="back" mConfirmationObj="ask"/>
        <node name="back"/><node name="ask" active="false"/>
        <node name="buttons"><MGPauseSubMenu/>
          <node name="hide"><Button onClick="menu:Hide"/></node><node name="retire"><Button onClick="menu:ConfirmationOpen"/></node>
        </node>
      </node>
      <node name="screen" active="false"><Button onClick="menu:Show"/></node></node>)",
                            [&](std::shared_ptr<platform::Node> root) { panel = std::move(root); });
  auto page = platform::Node::copy(panel.get(), QRVFW::uGUI::Manager::Root());
  game = page->component<MGGameMain>();
  auto menu = page->find("menu")->component<MGPauseMenu>();
  auto tap = [&](const char* button) { page->find(button)->component<platform::Button>()->click(); };
  auto shown = [&](const char* part) { return page->find(part)->activeInTree(); };
  menu->Pause();
  // Called twice on purpose: the game's Pause() works both ways, and a second one getting through
  // would resume it.
  menu->Pause();
  EXPECT_TRUE(game->IsPause);
  tap("menu/buttons/hide");
  EXPECT_TRUE(shown("screen") && !shown("menu/back") && !shown("menu/buttons"));
  tap("screen");
  EXPECT_TRUE(!shown("screen") && shown("menu/back") && shown("menu/buttons"));
  tap("menu/buttons/retire");
  EXPECT_TRUE(shown("menu/ask") && !shown("menu/buttons"));
  menu->ConfirmationClose();
  menu->OnButtonClose();
  EXPECT_FALSE(game->IsPause || shown("menu"));
  // Works again only because OnButtonClose has cleared the panel's IsPause.
  menu->Pause();
  menu->OnButtonEnd();
  EXPECT_TRUE(game->IsEnd && game->mRetireFlag);
}

// ---------------------------------------------------------------- what a program can give

TEST_F(MiniGameWindowsTest, PrizesAreListedByRankAndDropsInRowsOfFour) {
  // The second has a count of 0 and must not appear among the drops.
  std::string prize = R"({"type":2,"id":1,"num":3})", none = R"({"type":2,"id":1,"num":0})";
  addMasterData(R"({"Minigame":[{"id":7,"a_rank_prize":[)" + prize + "," + prize + R"(],"c_rank_prize":[)" +
                prize + R"(],"clear_prize":)" + prize + R"(,"drop_prize":[)" + prize + "," + none + "," +
                prize + "," + prize + "," + prize + "," + prize + "]}]}");
  auto window = UI::RewardItemWindow::View::Create(7);
  ASSERT_TRUE(window);
  using Icon = Vexa::Common::UI::Item::InactiveItemIconView;
  auto rows = [&](const char* page) {
    std::vector<std::size_t> icons;
    for (auto* row : window->node().find(std::string(page) + "/list/view/content")->children())
      icons.push_back(row->componentsBelow<Icon>(true).size());
    return icons;
  };
  // A has two prizes and C one; S and B have none and get no row.
  EXPECT_THAT(rows("ranks"), testing::ElementsAre(2, 1));
  // Six drops are listed and the one with count 0 falls out, so five remain: a full row and one
  // more.
  EXPECT_THAT(rows("drops"), testing::ElementsAre(4, 1));
  EXPECT_TRUE(window->node().find("ranks/first/icon")->componentBelow<Icon>());
  frames(15);
  press("ドロップ");
  EXPECT_TRUE(window->node().find("drops")->active());
  EXPECT_FALSE(window->node().find("ranks")->active());
  press("閉じる");
  frames(15);
  EXPECT_FALSE(window);
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::Common
