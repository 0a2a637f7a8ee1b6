/*
 * Drives the way from the home screen to a chapter's first day by taps and the back key, and
 * checks which scene each step ends in. The helpers build on each other: openChapters() goes
 * through openCategories() and tapProduce(), and openFirstChapter() needs the chapter list to be
 * open. Server replies are altered before the scene that reads them is opened. Where the way to a
 * state doesn't matter, chapters are started and ended by direct requests instead of taps.
 */
#include "app/testing/chapter_game.h"
#include "game/training/chapters/category/category_scene.h"
#include "game/training/chapters/select/chapter_select_view.h"
#include "game/ui/screen/header.h"

namespace {

namespace Select = Vexa::Scenes::Training::ChapterSelect;
using platform::InputFeed;
using Header = Vexa::Common::UI::Header::Manager;

// From the home screen into a chapter, by taps on what a player sees.
class ChapterSelectTest : public ChapterGame {
 protected:
  // A path to a node and not a label, unlike the names that begin with "text:".
  static constexpr const char* kStart = "row_2/right";
  static constexpr int kChapter = 100201;

  ChapterSelectTest() { start(); }
  // Past the news of the day.
  static void tapProduce() {
    // Either the button or a window of news can come first. The window is closed before the button
    // is tapped.
    waitsFor("home", [] { return Driver::tappable("text:プロデュース") || Driver::tappable("text:閉じる"); });
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    ASSERT_TRUE(taps({"text:プロデュース"}));
  }
  static void openCategories() {
    tapProduce();
    comes("ChapterSelect.Category");
    frames(20);
  }
  static void openChapters() {
    openCategories();
    shot("chapter_categories");
    ASSERT_TRUE(taps({"doors/normal"}));
    comes("Training.ChapterSelect");
  }
  // Its window on what it asks for, which is the last one before it begins.
  static void openFirstChapter() {
    ASSERT_TRUE(taps({"text:太鼓のないまつり"}));
    frames(20);
    shot("chapter_detail");
    ASSERT_TRUE(taps({"text:次へ"}));
    ASSERT_TRUE(waitsFor("goals", [] { return Driver::tappable(kStart).has_value(); }));
    frames(20);
    shot("chapter_info");
  }
  // The key is held for two frames so that the press is noticed before the release, and the 30
  // frames after it give a window time to close.
  static void pressBack() {
    InputFeed::escape(true);
    frames(2);
    InputFeed::escape(false);
    frames(30);
  }
  // Ending each chapter right after its start uses up stamina without leaving one open, which
  // would lead to the restart scene instead of the categories. The header gets the head of each
  // reply so that the client knows what is left.
  static void spendStamina() {
    for (int i = 0; i < 3; ++i) {
      Header::SetHeadStatus(ask<::HttpRequest::Adv::ChapterStartRequest>(kChapter)->head);
      ask<::HttpRequest::Adv::ChapterEndRequest>();
    }
  }
};

TEST_F(ChapterSelectTest, LeadsFromHomeIntoAChapterAndBackIntoIt) {
  openChapters();
  frames(90);
  shot("chapter_select");
  openFirstChapter();
  ASSERT_TRUE(taps({kStart}));
  comes("Training.Calendar");
  frames(60);
  ASSERT_TRUE(taps({"text:進む"}));
  comes("Training.MemberProduce");

  // The player has put the phone away in its middle.
  switchOff();
  start();
  // The same button that led to the categories now leads to the restart scene, because the server
  // still has a running chapter.
  tapProduce();
  comes("Training.Restart");
  frames(40);
  shot("chapter_restart");
  ASSERT_TRUE(taps({"text:破棄"}));
  frames(30);
  // The question whether to discard the chapter is open here. The back key may close it but
  // mustn't count as consent, which the tap on 続きからスタート then confirms by finding the chapter still
  // there.
  pressBack();
  EXPECT_EQ(scene(), "Training.Restart") << "the back key gives nothing up";
  ASSERT_TRUE(taps({"text:続きからスタート"}));
  comes("Training.Calendar");
}

TEST_F(ChapterSelectTest, TheBackKeyLeavesStepByStep) {
  openChapters();
  frames(60);
  ASSERT_TRUE(taps({"text:太鼓のないまつり"}));
  frames(20);
  pressBack();
  EXPECT_EQ(scene(), "Training.ChapterSelect") << "only the window has closed";
  openFirstChapter();
  pressBack();
  EXPECT_EQ(scene(), "Training.ChapterSelect");
  pressBack();
  comes("ChapterSelect.Category");
  frames(30);
  pressBack();
  comes("Home");
}

TEST_F(ChapterSelectTest, AnotherScreenCanNameAChapter) {
  using Category = Vexa::Scenes::ChapterSelect::Category::Argument;
  // The chapter in the argument makes the category scene pass straight on to the chapter list.
  QRVFW::Scene::Manager::ChangeScene("ChapterSelect.Category", std::make_shared<Category>(kChapter, false));
  comes("Training.ChapterSelect");
  frames(60);
  pressBack();
  comes("ChapterSelect.Category");
  // Coming back, the scene could read its argument again and jump forward once more. Sixty frames
  // give it the chance to do so before the check.
  frames(60);
  EXPECT_EQ(scene(), "ChapterSelect.Category") << "it doesn't lead there again";
}

TEST_F(ChapterSelectTest, WithoutStaminaItOffersADrink) {
  // Spent before any scene is opened, so the tap on start meets too little stamina.
  spendStamina();
  openChapters();
  openFirstChapter();
  ASSERT_TRUE(taps({kStart}));
  frames(40);
  shot("chapter_recovery");
  ASSERT_TRUE(taps({"text:使用する", "text:OK"}));
  frames(40);
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(40);
  EXPECT_EQ(scene(), "Training.ChapterSelect");
  // The window with the goals has stayed open behind the recovery, so start can be tapped again
  // without choosing the chapter anew.
  ASSERT_TRUE(taps({kStart}));
  comes("Training.Calendar");
}

TEST_F(ChapterSelectTest, AChapterOpensBeforeThePlayersEyes) {
  alter("ChapterList.do", [](std::string reply) {
    auto entry = reply.find("\"chapter_id\":100201");
    // The search for "open_eff" begins at this chapter's id, so that the flag of a chapter listed
    // earlier isn't changed. The 12 is the length of "open_eff":0 with its quotes.
    return reply.replace(reply.find("\"open_eff\":0", entry), 12, "\"open_eff\":1");
  });
  openChapters();
  frames(22);
  shot("chapter_opens");
  // While the effect plays the chapter can't be entered. Sixty frames later the usual way in has
  // to work again.
  EXPECT_FALSE(Driver::tappable("text:次へ"));
  frames(60);
  openFirstChapter();
}

// However many open elsewhere, at last the player stands where the story goes on.
TEST_F(ChapterSelectTest, AClearedChapterLeadsToTheNextOne) {
  constexpr int kScoreB = 3200;
  ask<::HttpRequest::Adv::ChapterStartRequest>(kChapter);
  liveDays(40, kScoreB);
  ask<::HttpRequest::Adv::ChapterEndRequest>();
  using Category = Vexa::Scenes::ChapterSelect::Category::Argument;
  QRVFW::Scene::Manager::ChangeScene("ChapterSelect.Category", std::make_shared<Category>(kChapter, false));
  comes("Training.ChapterSelect");
  // Waiting for another group first proves that the view really went there. The wait for group 1
  // alone could be met before anything had moved.
  ASSERT_TRUE(waitsFor("another page", [] { return Select::View::instance->getChapterGroup() != 1; }));
  ASSERT_TRUE(waitsFor("the story", [] { return Select::View::instance->getChapterGroup() == 1; }));
  frames(60);
  shot("chapter_next");
  EXPECT_TRUE(Driver::tappable("text:次の月へ"));

  // By now an event can be played, too. Its door shows which one.
  alter("ChapterList.do", [](std::string reply) {
    constexpr std::string_view kEvent = R"("event_id":)";
    // Turns event 1 into event 2 at each place where it is named. One character replaces another,
    // so the text keeps its length and the search can go on one character further.
    for (auto at = reply.find(kEvent); at != reply.npos; at = reply.find(kEvent, at + 1))
      if (char& id = reply[at + kEvent.size()]; id == '1') id = '2';
    return reply;
  });
  QRVFW::Scene::Manager::ChangeScene("ChapterSelect.Category");
  comes("ChapterSelect.Category");
  frames(30);
  shot("chapter_doors");
  auto poster = platform::Node::any("doors")->find("event/poster")->component<platform::Image>();
  // The poster's picture carries the number of the event, which has to follow the altered id.
  EXPECT_EQ(poster->sprite()->name, "scene/chapters_event_2");
}

TEST_F(ChapterSelectTest, ARefusedStartIsToldAndLeavesARemedy) {
  constexpr int kPeriodIsOver = 20005, kUnknown = 30000;
  openChapters();
  frames(60);
  // The order matters: after the unknown error the chapter list is still there for another try,
  // while the expired period leads out to the categories, where openFirstChapter() wouldn't work.
  for (int code : {kUnknown, kPeriodIsOver}) {
    refuse("ChapterStart.do", code);
    openFirstChapter();
    ASSERT_TRUE(taps({kStart}));
    if (code == kPeriodIsOver) taps({"text:OK"});
    frames(60);
    allow("ChapterStart.do");
  }
  EXPECT_EQ(scene(), "ChapterSelect.Category");
}

TEST_F(ChapterSelectTest, NewPlayersAreLedIntoTheFirstChapter) {
  // The constructor has already started the game with the tutorial done. It has to be switched off
  // so that the altered status is read at the next start.
  switchOff();
  alter("TutorialStatus.do", [](std::string reply) {
    for (std::string step : {"60", "61"}) {
      std::string done = "\"id\":" + step + ",\"val\":1";
      // Finds, for step 60, the text "id":60,"val":1 and overwrites its last character, so the
      // step counts as not done.
      reply[reply.find(done) + done.size() - 1] = '0';
    }
    return reply;
  });
  switchOn();
  ASSERT_TRUE(taps({"picture", "text:OK"}));
  comes("ChapterSelect.Category");
  frames(20);

  // The guide covers all but what it points at.
  auto press = [](const platform::Ref<platform::Button>& button) {
    frames(60);
    // A real tap at the button's place on the screen and not a call to the button, so the guide's
    // cover can get in the way if it lies wrongly.
    InputFeed::tap(platform::EventSystem::screenPoint(button->node()));
    frames(10);
  };
  press(Vexa::Scenes::ChapterSelect::Category::View::instance->BtnNormal());
  comes("Training.ChapterSelect");
  frames(60);
  press(Select::View::instance->getItem(kChapter)->getButton());
  shot("chapter_guide");
  press(Select::RootSelectWindow::instance->getButton(1));
  // The button belongs to the window's frame, which sits above the named content in the tree.
  press(platform::Node::any("ui_adv_chapter_info_window")
            ->componentAbove<Vexa::Common::UI::BaseWindow::Frame>()
            ->GetButton(1));
  comes("Training.Calendar");
}

}  // namespace
