#include <cstdlib>
#include <set>

#include "app/testing/story_game.h"
#include "game/data/card_data.h"
#include "game/data/tutorial.h"
#include "game/firstrun/opening_movie.h"
#include "game/home/home_scene.h"
#include "platform/files/preferences.h"
#include "server/clock.h"
#include "server/dice.h"

namespace {

using Tutorial = Vexa::Scenes::Tutorial::Manager;
using Step = QRVFW::Server::TutorialFlagDef;

// Somebody who has never seen the game: taps where the guide points, or else the one thing that leads on.
class FirstRunTest : public StoryGame {
 protected:
  FirstRunTest() {
    server::beginsWithFirstRun = true;
    hasDownloads = false;
    server::dice.seed(7);
  }
  ~FirstRunTest() override {
    server::beginsWithFirstRun = false;
    server::clockLead = 0;
  }

  static constexpr int kSteps[] = {Step::STEP_NAMEENTRY,
                                   Step::STEP_ADV_PROLOGUE,
                                   Step::STEP_MOVIE,
                                   Step::STEP_HOME_1,
                                   Step::STEP_ADV_CHAPTER_SELECT_CATEGORY,
                                   Step::STEP_ADV_CHAPTER_MAIN,
                                   Step::STEP_CHARASELECT_1,
                                   Step::STEP_HOME_2};
  // 0: there is none.
  static int nextStep() {
    for (int step : kSteps)
      if (Tutorial::CheckTutorialStatus(step) == 0) return step;
    return 0;
  }

  // The game was closed in the middle of something, and is opened again.
  void restart() {
    switchOff();
    switchOn();
  }

  static bool followGuide() {
    auto guide = platform::Node::any("ui_tutorial_guide");
    if (!guide || !guide->activeInTree()) return false;
    auto pointer = guide->find("pointer");
    platform::InputFeed::tap(platform::EventSystem::screenPoint(pointer->active() ? *pointer : *guide));
    frames(8);
    return true;
  }
  bool goOn() {
    if (followGuide()) return look("guide"), true;
    std::string idol = learner();
    for (const char* what : {"text:OK",           "text:はい",
                             "text:閉じる",       "text:はじめから",
                             "text:同意する",     "text:ダウンロード",
                             "text:開始",         "row_1/middle",
                             "text:決定",         "cell_select_talk1/root_cell_btn/btn",
                             "text:これで決定！", idol.c_str(),
                             "foot/next/face",    "text:次へ",
                             "ui_daily_result",   "ui_skill_appeal",
                             "text:進む",         "text:準備完了",
                             "text:ライブ開始",   "text:NEXT",
                             "row_2/right",       "cell_character_item",
                             "picture",           "txt_tap"}) {
      if (!Driver::tappable(what) || (what == std::string_view("picture") && scene() != "Title")) continue;
      look(what);
      return !Driver::tappable(what) || taps({what});  // a story may have gone on by itself
    }
    return false;
  }
  // Fails when nothing leads on for a while.
  template <class Condition>
  void plays(const std::string& until, Condition&& isThere) {
    constexpr int kPatience = 6000;  // a song is long
    for (int still = 0; !isThere(); ++still, frames(1)) {
      if (goOn()) still = 0;
      if (scene() == "MiniGame.MG00")
        server::clockLead += 1000 / 30;  // the show is quicker than its server thinks
      constexpr int kWhile = 60;
      if (leavesAll() && still % kWhile == kWhile - 1) picture(scene());
      if (still < kPatience) continue;
      shot("first_run_stuck");
      FAIL() << "nothing leads to " << until << " from " << scene();
    }
  }

  // EVERY_TAP=1 plays without interruptions and leaves a picture of each tap, and of what goes on in between,
  // not only of the first tap of its kind.
  static bool leavesAll() { return std::getenv("EVERY_TAP"); }

  void look(const std::string& what) {
    if (!seen_.insert(scene() + what).second && !leavesAll()) return;
    frames(30);  // what came in stands still by then
    picture(what);
  }
  std::string walk_ = "first_run";  // begins the names of its pictures

 private:
  void picture(std::string name) {
    std::ranges::replace(name, '/', '_');
    shot(walk_ + platform::format("_{0:000}_{1}", ++pictures_, name));
  }
  std::set<std::string> seen_;
  int pictures_ = 0;
};

TEST_F(FirstRunTest, LeadsFromTheTitleToHomeWhateverInterruptsIt) {
  switchOn();
  plays("the names", [] { return Driver::tappable("ui_entry_name/user").has_value(); });
  types("ui_entry_name/user", "🐟");
  ASSERT_TRUE(waitsFor("the rule", [] { return Driver::tappable("text:OK"); }));
  shot("first_run_refused_name");
  plays("the birthday", [] { return Driver::tappable("ui_entry_birth/month").has_value(); });
  types("ui_entry_birth/month", "２");  // as an input method for Japanese gives it
  types("ui_entry_birth/day", "30");
  for (int step : kSteps) {
    SCOPED_TRACE(step);
    plays("the step", [&] { return nextStep() == step; });
    ASSERT_FALSE(HasFailure());
    if (step != kSteps[0] && !leavesAll()) restart();
    if (step != Step::STEP_ADV_PROLOGUE || leavesAll()) continue;
    // Its chapter begins, and the server never hears that the step has.
    refuse("SetTutorialFlag.do");
    plays("the prologue", [] { return scene() == "Training.Event"; });
    allow("SetTutorialFlag.do");
    restart();
  }
  // The last guide was tapped where photos are taken; the first ones cost nothing.
  plays("the first shoot", [] { return Driver::tappable("ten/btn_gacha_root").has_value(); });
  EXPECT_FALSE(Tutorial::IsTutorial());
  EXPECT_EQ(Tutorial::NowTutorialID, 0);

  QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
  EXPECT_TRUE(waitsFor("the next story",
                       [] { return Driver::tappable("text:第1話「太鼓のないまつり」").has_value(); }));
  EXPECT_EQ(platform::Preferences::read("HomeInfoViewYear", -1), -1) << "the news waits for the second visit";
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
  EXPECT_TRUE(waitsFor("the news", [] { return Driver::tappable("text:閉じる").has_value(); }));
}

// What a newcomer does next: takes the first photos, and begins the first long chapter.
TEST_F(FirstRunTest, GoesOnWithPhotosAndTheFirstDay) {
  server::beginsWithFirstRun = false;
  walk_ = "first_evening";
  startAtHome();
  look("home");
  ASSERT_TRUE(taps({"bar/Menu5/button", "ten/btn_gacha_root"}));
  int shown = 0;
  plays("the photos", [&] {  // where a tap anywhere goes on
    constexpr int kLooked = 75;
    if (Driver::tappable("ui_btn_skip") && ++shown % kLooked == 0) platform::InputFeed::tap({667, 375});
    return Driver::tappable("text:後で撮り直す").has_value();
  });
  plays("the other shoots", [] { return Driver::tappable("one/btn_gacha_root").has_value(); });
  look("shoots");
  platform::InputFeed::escape(true);
  platform::InputFeed::escape(false);
  ASSERT_TRUE(comes("Home"));
  for (const char* what : {"text:プロデュース", "doors/normal", "text:太鼓のないまつり", "text:次へ",
                           "row_2/right", "text:進む", "foot/all/btn_anim_root", "text:OK"}) {
    ASSERT_TRUE(waitsFor(what, [&] { return Driver::tappable(what).has_value(); }));
    look(what);
    ASSERT_TRUE(taps({what}));
  }
  plays("the day", [] { return scene() == "Training.Event"; });
  plays("the next day", [] { return scene() == "Training.Calendar"; });
  frames(90);
  look("next day");
}

// Neither scene has anything to show by itself.
TEST_F(ChapterGame, WithoutAMovieOrAPrologueThePlayerGoesOn) {
  using QRVFW::Scene::Manager;
  start();
  Vexa::Scenes::Tutorial::MoviePlay::Scene::fileName = "unknown";
  Manager::ChangeSceneNoReturn("Tutorial.MoviePlay");
  comes("Tutorial.MoviePlay");
  ASSERT_TRUE(comes("Home"));
  refuse("ChapterHome.do");
  Manager::ChangeSceneNoReturn("Tutorial.CalendarSkip");
  ASSERT_TRUE(taps({"text:タイトルへ"}));
  EXPECT_TRUE(comes("Title"));
}

// ---------------------------------------------------------------- the choice of an idol

class IdolChoiceTest : public ChapterGame {
 protected:
  IdolChoiceTest() {
    start();
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Tutorial.CharaSelect");
    comes("Tutorial.CharaSelect");
    waitsFor("the idols", [] { return Driver::tappable("cell_character_item").has_value(); });
    frames(40);
  }
  static void choose() { ASSERT_TRUE(taps({"cell_character_item", "text:決定", "text:OK"})); }
};

TEST_F(IdolChoiceTest, ARefusedChoiceCanBeMadeAgain) {
  shot("choice");
  constexpr int kUnits = 5;
  for (int unit = 2; unit <= kUnits + 1; ++unit) {  // once around
    platform::InputFeed::tap(platform::EventSystem::screenPoint(*platform::Node::any("arrow_r")));
    frames(40);
    if (unit <= kUnits) shot("choice_unit_" + std::to_string(unit));
  }
  ASSERT_TRUE(taps({"cell_character_item"}));
  frames(40);
  shot("choice_profile");
  ASSERT_TRUE(taps({"text:ステータス"}));
  frames(10);
  shot("choice_status");
  ASSERT_TRUE(taps({"text:戻る"}));
  frames(20);
  refuse("CharaSelect.do");
  choose();
  frames(30);
  allow("CharaSelect.do");
  ASSERT_TRUE(taps({"cell_character_item", "text:決定"}));
  frames(30);
  shot("choice_confirm");
  ASSERT_TRUE(taps({"text:OK"}));
  frames(50);
  shot("choice_photo");
  ASSERT_TRUE(taps({"text:OK"}));
  ASSERT_TRUE(comes("Home"));
  // She is the one who greets there.
  auto& shown = Vexa::Scenes::Home::Scene::LocalHomeResponse->body->select_card;
  EXPECT_EQ(CardData::getByBaseId(shown[0]->base_id)->base_data->group_id, 1);
  frames(60);
  shot("choice_home");
}

TEST_F(IdolChoiceTest, AMovieOfAUnitPlaysFromTheList) {
  ASSERT_TRUE(taps({"text:MVをチェック"}));
  frames(40);
  shot("choice_movies");
  ASSERT_TRUE(taps({"text:ヒバナ", "text:開始"}));
  auto hidden = [] { return !Driver::tappable("text:MVをチェック"); };
  ASSERT_TRUE(waitsFor("the movie", [&] { return hidden() && !Driver::tappable("text:閉じる"); }));
  for (int seconds : {2, 5, 15}) {
    frames(30 * seconds - 30 * (seconds == 5 ? 2 : seconds == 15 ? 5 : 0));
    shot("choice_movie_" + std::to_string(seconds));
  }
  EXPECT_TRUE(waitsFor("the choice again", [&] { return !hidden(); }));
}

}  // namespace
