#include "app/testing/show_player.h"
#include "framework/debug/menu.h"
#include "framework/debug/testing/scripted_gui.h"
#include "framework/sound/bgm_player.h"
#include "game/data/tutorial.h"
#include "game/debug/minigame/debug_window.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/live/live_main.h"
#include "platform/render/renderer.h"
#include "server/clock.h"

namespace {

using namespace Vexa::Scenes::MiniGame::MG00;
using Music = QRVFW::CRI::Sound::BGM::Player;

// A whole live show, from home to home. Leaves pictures of its moments.
class LiveShow : public ShowPlayer<WholeGame> {
 protected:
  static platform::Ref<MG00Main> game() { return show(); }
  static bool reaches(Mode mode) {
    return waitsFor("mode " + std::to_string(static_cast<int>(mode)),
                    [mode] { return !game() || game()->mMode >= mode; });
  }
  // Takes pictures of a moment, so many frames apart. A phone has to draw them, with all that lies over the
  // stage.
  static void look(const std::string& moment, std::initializer_list<int> steps) {
    int seen = 0;
    for (int step : steps) {
      frames(step);
      shot("live_" + moment + "_" + std::to_string(++seen));
      auto drawn = platform::Renderer::counts();
      EXPECT_LE(drawn.drawCalls, 120) << moment << ' ' << seen;
      EXPECT_LE(drawn.vertices / 3, 120000) << moment << ' ' << seen;
    }
  }

  // To where the song begins.
  void begin(int song = 101) {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
    // The first run is over, so there is a guide.
    using Guides = Vexa::Scenes::Tutorial::Manager;
    Guides::tutorial_status->flag_list.clear();
    for (int step : {20, 30, 40, 50, 61, 70, 80, 100})
      Guides::tutorial_status->flag_list.push_back(
          std::make_shared<HttpRequest::Tutorial::SvTutorialFlag>(step, Guides::kSeen));
    QRVFW::Scene::Manager::ChangeSceneNoReturn("LiveTest", song);
    ASSERT_TRUE(comes("MiniGame.MG00") &&
                waitsFor("a show", [] { return game() && game()->mMode >= Mode::Tutorial; }));
    look("guide", {40});
    ASSERT_EQ(game()->mMode, Mode::Tutorial);
    for (int i = 0; i < 20 && game()->mMode == Mode::Tutorial; ++i) {
      platform::InputFeed::tap({667, 375});
      frames(20);
    }
    ASSERT_TRUE(reaches(Mode::Game));
  }

  // Developers have their menu over the show, which hears nothing of what they press there.
  static void openDebugMenu() {
    using QRVFW::DebugMenu::Manager, QRVFW::DebugMenu::FlagType;
    platform::InputFeed::middleButton();
    frames(3);
    ASSERT_TRUE(Manager::Show());
    platform::InputFeed::tap({667, 545});  // the first panel, and in it the first again
    frames(4);
    platform::InputFeed::tap({667, 545});
    frames(4);
    shot("debug_menu_live");
    auto& flag = Manager::Instance()->flag();
    bool before = flag.GetFlag(FlagType::DisableLogAutoDisp);
    platform::InputFeed::tap({667, 555});
    frames(4);
    EXPECT_NE(flag.GetFlag(FlagType::DisableLogAutoDisp), before);
    flag.SetFlag(FlagType::DisableLogAutoDisp, before);
    platform::InputFeed::middleButton();
    frames(3);
    EXPECT_FALSE(Manager::Show());
  }

  // They also see what the show knows about its idols, and leave that by the back key.
  static void lookAtIdols() {
    Vexa::Scenes::MiniGame::MGDebug::MGDebugWindow::Create();
    ASSERT_TRUE(taps({"text:Debug"}));
    frames(5);
    shot("debug_window_idols");
    ASSERT_TRUE(taps({"text:スキル"}));
    frames(5);
    shot("debug_window_skills");
    for (bool down : {true, false}) platform::InputFeed::escape(down), frames(8);
    EXPECT_TRUE(Driver::tappable("text:Debug"));
    EXPECT_FALSE(game()->IsPause);
    game()->DebugWindow->remove();
  }

  // Through the result, if there is one, to whatever comes behind it.
  static bool leaves() {
    server::clockLead += 3 * 60'000;  // no song is that short
    return waitsFor("an end", [] {
      if (!game() && !scene().empty() && scene() != "MiniGame.MG00") return true;
      platform::Vec2 tap(667, 20);  // a guide is content with any place
      for (const char* button : {"text:次へ", "text:閉じる"})
        if (auto point = Driver::tappable(button)) tap = *point;
      platform::InputFeed::tap(tap);
      frames(10);
      return false;
    });
  }
};

TEST_F(LiveShow, PlayedWellItEndsWithASpecialAppeal) {
  begin();
  for (int part = 0; part < 5; ++part) {
    ASSERT_TRUE(nextTurn());
    if (part == 0) look("turn", {20}), openDebugMenu(), lookAtIdols();
    help(true);
    if (part == 1) look("given", {6, 60, 100});
  }
  ASSERT_TRUE(waitsFor("the appeal chance", [] { return game()->IsLinkSkill; }));
  tapStars(0.95f);
  EXPECT_TRUE(game()->mMGAppealChance->IsSuccess());
  look("special", {60, 160});
  ASSERT_TRUE(reaches(Mode::Result));
  look("result", {60, 100});
  ASSERT_TRUE(leaves());
  EXPECT_GT(gain(), 1.3) << "playing well has to pay";
  auto& result = Vexa::MGContext::data().resultScoreData;
  EXPECT_EQ(result.charScore.size(), 5u);
  EXPECT_GT(result.spAppealScore, 0);
  for (auto& part : Vexa::MGContext::data().LiveDeepResultData.supportActionList) {
    EXPECT_EQ(part.actionId, part.msgId) << "she got something else than was tapped";
    EXPECT_EQ(part.reactionType, 0);
  }
}

// Nobody does anything for two minutes. What is heard, the song's clock and the dance stay together, also
// after a pause and after a sprint.
TEST_F(LiveShow, LeftAloneItGoesOnInTimeWithTheMusic) {
  using Button = Vexa::Scenes::MiniGame::Common::MGMenuButton::eButtonType;
  begin();
  auto& stage = *game()->mTimelineManagerMG00->component<platform::Director>();
  double waits = 0;
  auto listen = [&](int seconds) {
    constexpr int kSettles = 30;
    double worst = 0;
    frames(kSettles);
    if (waits == 0) waits = stage.time() - game()->mSeqenceBar->time();
    for (int i = 0; i < seconds * 30 && game() && game()->mMode == Mode::Game; ++i) {
      double song = game()->mSeqenceBar->time();
      worst = std::max({worst, std::abs(Music::GetPosition() - song), std::abs(stage.time() - waits - song)});
      frames(1);
    }
    return worst;
  };
  EXPECT_LT(listen(15), 0.02);
  double before = game()->mSeqenceBar->time();
  Music::SetPosition(before + 1);  // as if the game had hung for a second
  frames(2);
  EXPECT_GT(game()->mSeqenceBar->time(), before + 1) << "a beat is heard twice";
  game()->MenuButton->IsOn(Button::Pause, true);
  frames(50);
  ASSERT_TRUE(taps({"text:再開"}));
  EXPECT_LT(listen(5), 0.02);
  game()->MenuButton->IsOn(Button::Skip, true);
  frames(3);
  game()->MenuButton->IsOn(Button::Auto, false);
  EXPECT_LT(listen(85), 0.02);  // through the appeal chance
  EXPECT_GT(Music::GetPosition(), 90);
  ASSERT_EQ(game()->mGameProcMode, MG00Main::GameProcMode::LinkSkillFalse);
  look("lost", {60});
  ASSERT_TRUE(leaves());
  EXPECT_LT(gain(), 1.13);
  auto& report = Vexa::MGContext::data().LiveDeepResultData;
  ASSERT_EQ(report.supportActionList.size(), 5u);
  EXPECT_EQ(report.supportActionList[3].reactionType, 4);
  EXPECT_GT(report.supportActionList[3].getTotalScore, 0);
  EXPECT_EQ(report.specialAppealData.tapResult[4], 20);
  EXPECT_EQ(Vexa::MGContext::data().resultScoreData.spAppealScore, 0);
}

TEST_F(LiveShow, PlaysByItselfAndFast) {
  using Button = Vexa::Scenes::MiniGame::Common::MGMenuButton::eButtonType;
  begin();
  game()->MenuButton->IsOn(Button::Auto, true);
  ASSERT_TRUE(nextTurn());
  EXPECT_FALSE(game()->mMG00Action->node().find("turn/choose/word")->activeInTree()) << "nobody can tap now";
  frames(200);
  shot("live_auto");
  game()->MenuButton->IsOn(Button::Skip, true);
  ASSERT_TRUE(leaves());
  EXPECT_EQ(platform::Clock::scale(), 1);
  auto& report = Vexa::MGContext::data().LiveDeepResultData;
  ASSERT_EQ(report.supportActionList.size(), 5u);
  for (auto& part : report.supportActionList) EXPECT_LT(part.reactionType, 3);
  EXPECT_EQ(report.specialAppealData.tapResult[1], 20);
  EXPECT_TRUE(report.specialAppealData.isSuccess);
  EXPECT_GT(report.specialAppealData.score, 0);
}

TEST_F(LiveShow, CanBeLeftAndGoneOnWith) {
  begin();
  ASSERT_TRUE(nextTurn());
  platform::Tree::pause(true);
  platform::Tree::pause(false);
  frames(20);
  EXPECT_TRUE(game()->IsPause);
  float rest = game()->GetItemLimit();
  frames(60);
  shot("live_pause");
  EXPECT_EQ(game()->GetItemLimit(), rest);
  ASSERT_TRUE(taps({"text:再開"}));
  frames(20);  // the window goes
  help(false);
  frames(20);
  ASSERT_TRUE(taps({"pause/ui_btn_pause", "text:リタイア"}));
  frames(20);
  shot("live_retire");
  ASSERT_TRUE(taps({"text:OK"}) && leaves());
  EXPECT_FALSE(game());
  EXPECT_FALSE(Music::Playing() && Music::GetPosition() > 5);
  EXPECT_EQ(platform::Clock::scale(), 1);
}

// In the middle of a show developers go on to any story, and back to the game.
TEST_F(LiveShow, IsLeftByTheDebugMenu) {
  begin();
  ASSERT_TRUE(nextTurn());
  QRVFW::Common::ScriptedGui gui;
  platform::InputFeed::middleButton();
  for (const char* text : {"シーン", "ストーリー"}) {
    frames(3);
    gui.pressed = text;
  }
  ASSERT_TRUE(comes("DramaTest"));
  for (const char* text : {"テスト", "Play"}) {
    ASSERT_TRUE(waitsFor(text, [&] { return gui.find(text) != nullptr; }));
    gui.pressed = text;
    frames(2);
  }
  ASSERT_TRUE(waitsFor("a story", [] { return Driver::tappable("txt_tap").has_value(); }));
  shot("debug_menu_story");
  platform::InputFeed::middleButton();
  frames(3);
  gui.pressed = "ホーム";
  ASSERT_TRUE(comes("Home") && taps({"text:はい", "text:ライブ開始"}));  // the unit has waited
}

}  // namespace
