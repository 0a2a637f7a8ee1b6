#include "app/testing/whole_game.h"
#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/data/connection.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/script/script_manager.h"
#include "game/story/script/skip_log.h"
#include "game/story/windows/choice_frame2.h"
#include "game/training/event/event_scene.h"
#include "server/route.h"

namespace {

using namespace ::HttpRequest::Adv;
using Day = Vexa::Scenes::Training::Event::HandOver;
using Vexa::Scenes::Drama::ScriptController;
using Vexa::Scenes::Drama::ScriptEngine;
using Vexa::Scenes::Drama::ScriptManager;

// The days of a chapter's story as the calendar hands them over, from their first line to the server's word
// that they have passed.
class StoryTest : public WholeGame {
 protected:
  StoryTest() { start(); }
  ~StoryTest() override {
    end();
    if (own_) eventEnd().answer = own_;
  }
  void start() {
    switchOn();
    waitsFor("Home", [&] {
      for (const char* what : {"picture", "text:はじめから", "text:同意する", "text:開始"})
        if (Driver::tappable(what)) taps({what});
      return scene() == "Home";
    });
  }

  template <class Request, class... Values>
  static std::shared_ptr<typename Request::ReplyRecord> ask(const Values&... values) {
    std::shared_ptr<typename Request::ReplyRecord> answer;
    bool isDone = false;
    Vexa::Connection::Http::Request(
        Request::Create(values...),
        Vexa::Connection::FinishedWith<typename Request::ReplyRecord>::always([&](auto& reply, int, auto&) {
          answer = reply;
          isDone = true;
        }));
    waitsFor(Request::kInfo.path, [&] { return isDone; });
    EXPECT_TRUE(answer) << Request::kInfo.path;
    return answer;
  }

  static void enterChapter(int chapter) {
    ask<ChapterStartRequest>(chapter);
    loadScripts(chapter);
  }
  static void loadScripts(int chapter) {
    auto store = ScriptManager::Get();
    store->load(chapter);
    waitsFor("kept scripts", [&] { return !store->isRunning(); });
    store->save(chapter, ask<ChapterScriptContainerRequest>(store->hash().value_or(""))->script_container);
    waitsFor("scripts", [&] { return !store->isRunning(); });
  }
  static constexpr int kAllowed = 1, kRunning = 3, kPassed = 4;
  static std::shared_ptr<SvAdvCalendarBlock> nextBlock() {
    Day::resChapHome = ask<ChapterHomeRequest>();
    for (auto& block : Day::resChapHome->calendar->block_list)
      if (block->state == kAllowed || block->state == kRunning) return block;
    return nullptr;
  }
  // Begins the next day that has a story, and returns its block. The server puts the unit together.
  static int enterDay() {
    for (;;) {
      auto block = nextBlock();
      if (Day::resChapHome->calendar->sudden_info) {  // a bonus may have come in between
        ask<ChapterEventEndRequest>();
        continue;
      }
      if (!block) return 0;
      auto start = block->state == kRunning ? ask<ChapterEventInfoRequest>()
                                            : ask<ChapterEventStartRequest>(block->id);
      if (start->deck_edit) {
        ask<ChapterEventEndRequest>();
        continue;
      }
      Day::res = start;
      Day::svAdvCalendarBlk = block;
      QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Event");
      comes("Training.Event");
      return block->id;
    }
  }

  static platform::Ref<ScriptController> player() {
    auto root = platform::Node::any("DramaScene");
    return root ? root->component<ScriptController>() : nullptr;
  }
  static ScriptEngine& engine() { return *player()->component<ScriptEngine>(); }
  // Until the story has gone; taps on whatever a reader would.
  static void read(bool byTaps, int untilBlock = 10000) {
    waitsFor("end of the story", [&] {
      if (!player() || !player()->node().active()) return true;
      if (engine().IsStarted() && engine().SceneNum() >= untilBlock) return true;
      if (engine().IsChoiceEnable()) {
        if (Driver::tappable("cell_select_talk1/root_cell_btn/btn"))
          taps({"cell_select_talk1/root_cell_btn/btn"});
      } else if (byTaps && Driver::tappable("txt_tap")) {
        taps({"txt_tap"});
      }
      return false;
    });
  }
  static server::Route& eventEnd() { return server::routes()["ChapterEventEnd.do"]; }
  // Leaves for the home screen, wherever the story has led.
  static bool isPassed(int id) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
    comes("Home");
    auto home = ask<ChapterHomeRequest>();
    for (auto& block : home->calendar->block_list)
      if (block->id == id) return block->state == kPassed;
    return false;
  }

  decltype(server::Route::answer) own_;
};

TEST_F(StoryTest, ADayIsReadByTapsByItselfAndSkipped) {
  enterChapter(100201);
  int day = enterDay();
  ASSERT_TRUE(day);
  waitsFor("first line", [&] { return player() && engine().IsTextActive(); });
  // The menu, and the log of what has been said.
  ASSERT_TRUE(taps({"txt_tap", "txt_tap", "btn_menu", "text:ログ", "text:閉じる", "btn_menu", "hide"}));
  EXPECT_FALSE(Driver::tappable("btn_menu"));
  read(true);
  EXPECT_TRUE(isPassed(day));

  day = enterDay();
  ASSERT_TRUE(taps({"btn_auto"}));
  EXPECT_TRUE(player()->isAutoMode());
  read(false, 6);
  EXPECT_GE(engine().SceneNum(), 6);
  ASSERT_TRUE(taps({"btn_skip"}));
  EXPECT_FALSE(player()->isAutoMode());
  read(false);
  EXPECT_TRUE(isPassed(day));
  auto skipped = Vexa::Scenes::Drama::SkipLog::ADVSkipLogTool::GetSkipLog();
  EXPECT_EQ(skipped, std::vector{day});
}

TEST_F(StoryTest, ADayGoesOnAfterAKillAndAfterAFailure) {
  constexpr int kChapter = 100201;
  enterChapter(kChapter);
  int day = enterDay();
  waitsFor("first line", [&] { return player() && engine().IsTextActive(); });
  switchOff();
  start();
  loadScripts(kChapter);
  EXPECT_EQ(enterDay(), day);

  // The server won't end it: the player is told, and gets out.
  own_ = eventEnd().answer;
  eventEnd().answer = [](auto&, auto&) {
    QRVFW::Http::Response refusal;
    refusal.res_code = 30000;
    return "{" + server::commonMembers(refusal) + "}";
  };
  waitsFor("message", [&] {
    if (Driver::tappable("cell_select_talk1/root_cell_btn/btn"))
      taps({"cell_select_talk1/root_cell_btn/btn"});
    if (Driver::tappable("txt_tap")) taps({"txt_tap"});
    return Driver::tappable("text:OK").has_value();
  });
  shot("story_failure");
  ASSERT_TRUE(taps({"text:OK"}));
  waitsFor("way out", [&] { return !player() || !player()->node().active(); });
  eventEnd().answer = own_;
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
  comes("Home");
  EXPECT_EQ(enterDay(), day);
  read(true);
  EXPECT_TRUE(isPassed(day));
}

TEST_F(StoryTest, AfterItsMiniGameAStoryGoesOnBehindIt) {
  enterChapter(100201);
  constexpr int kStage = 17;  // the day's script
  Day::resChapHome = ask<ChapterHomeRequest>();
  Day::res = std::make_shared<ChapterEventStartResponse>();
  Day::res->data = std::make_shared<SvAdvChapterEvent>();
  Day::res->data->script_type = 1;
  Day::res->data->script_id = 100201;
  Day::res->data->script_index = kStage;
  Day::res->data->minigame_id = 1;
  Day::eventEndResponse = std::make_shared<ChapterEventEndResponse>();
  Day::cbType = Vexa::Scenes::Drama::CallbackAdvType::MiniGame;
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Event");
  comes("Training.Event");
  auto script = *ScriptManager::Get()->script(1, 100201, kStage);
  auto blocks = Vexa::Scenes::Drama::ScriptParser::ParseTSV(script).sceneData;
  int stage = 0;
  while (blocks[stage].empty() || !blocks[stage].back().is("minigame")) ++stage;
  waitsFor("line", [&] { return player() && engine().IsStarted(); });
  EXPECT_EQ(engine().SceneNum(), stage + 1);
  read(true);
}

}  // namespace
