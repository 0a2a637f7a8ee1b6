#pragma once

#include <set>

#include "app/testing/story_game.h"
#include "game/minigame/common/game_main.h"
#include "server/dice.h"
#include "server/play/calendar.h"
#include "server/tables.h"

// A finger that goes from the home screen through a whole chapter and back, by whatever the screen offers
// next. Leaves a picture of each thing that it meets for the first time; with CHAPTER=100501 in the
// environment some tests play that one, with a picture of each on every day, and give the second answers if
// there is an ANSWER.
class ChapterWalk : public StoryGame {
 protected:
  static constexpr int kChapter = 100201, kDays = 14;
  // How stories are read: by taps, or by one of their switches.
  static constexpr const char *kTaps = "txt_tap", *kAuto = "btn_auto", *kSkip = "btn_skip";

  ChapterWalk() {
    server::dice.seed(7);  // no surprise on the first days
    start();
  }
  ~ChapterWalk() override {
    for (auto& [chapter, level] : levels_) chapter->lv = level;
  }

  // Chapters are open to whoever has played those before, at any level.
  void forgetLevels() {
    for (auto& chapter : server::rules<server::Calendars>().list) {
      auto* open = const_cast<server::Calendars::Chapter*>(&*chapter);
      levels_.emplace(open, std::exchange(open->lv, 1));
    }
  }

  const char* const other_ = std::getenv("CHAPTER");
  const int chapter_ = other_ ? std::atoi(other_) : kChapter;

  // The day of the chapter, from 1, whose story is told; 0 before the first.
  static int today() { return Day::svAdvCalendarBlk ? Day::svAdvCalendarBlk->x + 1 : 0; }

  // A show that plays fast and without a screen would be over before the server believes it.
  static void keepServerInTime() {
    constexpr int kStep = 600;  // milliseconds
    if (Vexa::Scenes::MiniGame::Common::MGGameMain::sMGGameMain) server::clockLead += kStep;
  }
  int readingTaps_ = 0;  // how often the reader had to ask for their way of reading

  // Until that is so.
  template <class Condition>
  bool walk(const std::string& where, const char* reading, Condition isThere) {
    constexpr int kLongestWait = 900;
    for (int waited = 0, block = 0; !isThere(); ++waited) {
      if (waited > kLongestWait) {
        shot("stuck");
        ADD_FAILURE() << "no way to " << where << " from " << scene();
        return false;
      }
      int last = std::exchange(block, player() ? engine().SceneNum() : 0);
      if (goOn(reading) || block != last) waited = 0;
      frames(2);
      keepServerInTime();
    }
    return true;
  }

 private:
  static constexpr const char *kUnitReady = "foot/next/face", *kSpeed = "speed/ui_btn_mg_speedup",
                              *kAnswer = "cell_select_talk1/root_cell_btn/btn";

  // One tap, if there is anything to tap.
  bool goOn(const char* reading) {
    std::string idol = bestLearner(), door = "text:" + server::find(server::master().Chapter, chapter_)->sub;
    const char* answer = std::getenv("ANSWER") ? "cell_select_talk2/root_cell_btn/btn" : kAnswer;
    for (const char* what :
         {"text:OK",
          // home, chapters
          "text:プロデュース", "text:続きからスタート", "doors/normal", door.c_str(), "row_2/right",
          // the unit, stories, lessons
          "text:開始", answer, "text:これで決定！", idol.c_str(), "text:決定", kUnitReady, "text:次へ",
          "ui_daily_result", "ui_skill_appeal", "text:進む",
          // the stage, results
          "text:準備完了", "text:ライブ開始", "text:撮影開始", kSpeed, "text:NEXT", "text:閉じる", reading}) {
      if (!Driver::tappable(what) || isOn(what)) continue;
      if (what == door && scene() != "Training.ChapterSelect") continue;  // a day may have that name, too
      if (what == kUnitReady && !std::exchange(hasUnit_, true)) what = "foot/all/btn_anim_root";
      look(what == idol ? "idol" : what);
      readingTaps_ += what == reading;
      return taps({what});
    }
    return false;
  }
  static bool isOn(const std::string& what) {
    if (what == kSpeed) return Vexa::Scenes::MiniGame::Common::MGGameMain::IsSpeedUp;
    return player() &&
           ((what == kSkip && player()->isSkipMode()) || (what == kAuto && player()->isAutoMode()));
  }
  // Whoever thinks lets the idol learn who brings the unit furthest.
  static std::string bestLearner() {
    auto lesson = Day::res && Day::res->data ? Day::res->data->lesson : nullptr;
    int most = -1, best = 0;
    if (lesson)
      for (auto& idol : lesson->chara_list)
        if (!idol->exclusion && idol->score > most) most = idol->score, best = idol->chara_id;
    return "idol_" + std::to_string(best);
  }

  void look(std::string what) {
    std::string day = other_ ? std::to_string(today()) + "_" : "";
    if (!seen_.insert(day + scene() + what).second) return;
    what = what.substr(what.find(':') + 1);
    std::ranges::replace(what, '/', '_');
    std::string number = std::to_string(seen_.size());
    shot("chapter_" + std::string(3 - number.size(), '0') + number + "_" + day + what);
  }

  std::map<server::Calendars::Chapter*, int> levels_;  // which the player must have reached
  std::set<std::string> seen_;
  bool hasUnit_ = false;  // everybody has been chosen
};
