#include "app/testing/story_game.h"
#include "server/dice.h"

namespace {

// A new player's first chapter, from the home screen to the day of its stage, by what can be tapped.
class FirstChapterTest : public StoryGame {
 protected:
  static constexpr int kStage = 17;

  FirstChapterTest() {
    server::dice.seed(7);
    start();
  }
  static void enter() {
    waitsFor("home", [] { return Driver::tappable("text:プロデュース") || Driver::tappable("text:閉じる"); });
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    ASSERT_TRUE(
        taps({"text:プロデュース", "doors/normal", "text:太鼓のないまつり", "text:次へ", "row_2/right"}));
  }
  static int today() { return Day::svAdvCalendarBlk ? Day::svAdvCalendarBlk->id : 0; }

  // Whatever the screen offers next. Stories are read by `reading`: taps, or one of their switches.
  void goOn(const char* reading) {
    constexpr const char *kNext = "foot/next/face", *kTap = "txt_tap";
    std::string idol = learner();
    for (const char* what :
         {"text:開始", "cell_select_talk1/root_cell_btn/btn", "text:これで決定！", idol.c_str(), "text:決定",
          kNext, "text:次へ", "ui_daily_result", "ui_skill_appeal", "text:進む", reading}) {
      if (!Driver::tappable(what)) continue;
      bool isReadingByItself = player() && (player()->isAutoMode() || player()->isSkipMode());
      if (what == reading && reading != kTap && isReadingByItself) continue;
      if (what == kNext && !std::exchange(isUnitReady_, true)) taps({"foot/all/btn_anim_root", "text:OK"});
      taps({what});
      return;
    }
  }
  void play(const char* reading, int lastDay = kStage) {
    enter();
    while (today() < lastDay && !HasFailure()) {
      int day = today(), block = player() ? engine().SceneNum() : 0;
      waitsFor("more of day " + std::to_string(day), [&] {
        goOn(reading);
        return today() > day || (player() && engine().SceneNum() > block);
      });
    }
  }

 private:
  bool isUnitReady_ = false;  // everybody has been chosen
};

TEST_F(FirstChapterTest, IsPlayedByHandUntilItsStage) { play("txt_tap"); }
TEST_F(FirstChapterTest, IsSkippedUntilItsStage) { play("btn_skip"); }
TEST_F(FirstChapterTest, ReadsItselfThroughALesson) { play("btn_auto", 4); }

}  // namespace
