#pragma once

#include "app/testing/chapter_game.h"
#include "game/api/play/event_end.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/training/event/event_scene.h"

// The days of a chapter's story as the calendar hands them over, read by a finger that does what a reader
// would.
class StoryGame : public ChapterGame {
 protected:
  using Day = Vexa::Scenes::Training::Event::HandOver;
  using ScriptController = Vexa::Scenes::Drama::ScriptController;
  using ScriptEngine = Vexa::Scenes::Drama::ScriptEngine;

  static constexpr int kAllowed = 1, kRunning = 3, kPassed = 4;
  static std::shared_ptr<::HttpRequest::Adv::SvAdvCalendarBlock> nextBlock() {
    Day::resChapHome = ask<::HttpRequest::Adv::ChapterHomeRequest>();
    for (auto& block : Day::resChapHome->calendar->block_list)
      if (block->state == kAllowed || block->state == kRunning) return block;
    return nullptr;
  }
  // Begins the next day that has a story, and returns its block. The server puts the unit together.
  static int enterDay() {
    using namespace ::HttpRequest::Adv;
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

  // Leaves, wherever the story has led.
  static void goHome() {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
    comes("Home");
  }

  static platform::Ref<ScriptController> player() {
    auto root = platform::Node::any("DramaScene");
    return root ? root->component<ScriptController>() : nullptr;
  }
  static ScriptEngine& engine() { return *player()->component<ScriptEngine>(); }

  // The first one who can has the day's lesson.
  static std::string learner() {
    auto lesson = Day::res && Day::res->data ? Day::res->data->lesson : nullptr;
    if (lesson)
      for (auto& idol : lesson->chara_list)
        if (!idol->exclusion) return "idol_" + std::to_string(idol->chara_id);
    return "nobody";
  }
  // Until the story has gone.
  static void read(bool byTaps, int untilBlock = 10000) {
    waitsFor("end of the story", [&] {
      if (!player() || !player()->node().active()) return true;
      if (engine().IsStarted() && engine().SceneNum() >= untilBlock) return true;
      std::string idol = learner();
      for (const char* what : {"cell_select_talk1/root_cell_btn/btn", idol.c_str(), "text:次へ",
                               "ui_daily_result", "ui_skill_appeal", "txt_tap"})
        if ((byTaps || what != std::string_view("txt_tap")) && Driver::tappable(what))
          return taps({what}), false;
      return false;
    });
  }
};
