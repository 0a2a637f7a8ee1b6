/*
 * Plays days of a story chapter through the client's own screens, then asks the server whether it
 * counts them as passed. A test brings in the chapter's scripts, enters a day, waits until a line
 * is being written, and reads on by taps or by a switch. The routes live in the same process, so
 * one test can swap the answer that ends a day and hand it back later. The last test skips the
 * calendar and fills the shared state of Day by hand before it changes scenes.
 */
#include "app/testing/story_game.h"
#include "framework/sound/voice_player.h"
#include "game/data/card_data.h"
#include "game/story/player/gains.h"
#include "game/story/script/skip_log.h"
#include "game/story/windows/choice_frame2.h"
#include "server/route.h"

namespace {

using namespace ::HttpRequest::Adv;
using Vexa::Scenes::Drama::ScriptManager;

// From a day's first line to the server's word that it has passed.
class StoryTest : public StoryGame {
 protected:
  StoryTest() { start(); }
  // Routes outlast a test, so a swapped answer has to go back even when an assertion ended the
  // test early. In tests that never took it, own_ is empty and the route stays as it is.
  ~StoryTest() override {
    end();
    if (own_) eventEnd().answer = own_;
  }
  static server::Route& eventEnd() { return server::routes()["ChapterEventEnd.do"]; }
  // Asks for the calendar anew, so the verdict is the server's and not what the client remembers.
  // An id that is in no block counts as not passed.
  static bool isPassed(int id) {
    goHome();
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
  frames(60);
  shot("story_line");
  // The menu, and the log of what has been said.
  ASSERT_TRUE(taps({"txt_tap", "txt_tap", "btn_menu"}));
  frames(20);
  shot("story_menu");
  ASSERT_TRUE(taps({"text:ログ"}));
  frames(20);
  shot("story_log");
  using Voices = QRVFW::CRI::Sound::Voice::Player;
  // Silence first: whatever plays after the tap was started by the tap, not left over from the
  // line.
  Voices::Stop();
  ASSERT_TRUE(taps({"voice"}));
  EXPECT_TRUE(Voices::IsPlaying(0)) << "what was spoken can be heard again";
  ASSERT_TRUE(taps({"text:閉じる", "btn_menu", "btn_auto", "hide"}));
  EXPECT_FALSE(Driver::tappable("btn_menu"));
  // By itself nothing comes back, and nothing is missed meanwhile.
  int block = engine().SceneNum();
  // Auto mode was switched on just before the buttons were hidden, so an unchanged block after 300
  // frames shows that hiding holds the story back.
  frames(300);
  EXPECT_EQ(engine().SceneNum(), block);
  EXPECT_FALSE(Driver::tappable("btn_auto"));
  ASSERT_TRUE(taps({"txt_tap"}));
  EXPECT_TRUE(Driver::tappable("btn_auto") && player()->isAutoMode());
  read(true);
  EXPECT_TRUE(isPassed(day));

  day = enterDay();
  ASSERT_TRUE(taps({"btn_auto"}));
  EXPECT_TRUE(player()->isAutoMode());
  // A photo that helped flashes up above the story, which goes on.
  Vexa::Scenes::Drama::ShowGains(engine(), {}, {},
                                 static_cast<int>(CardData::getList().front()->base_data->id));
  frames(15);
  shot("story_photo_flash");
  read(false, 6);
  EXPECT_GE(engine().SceneNum(), 6);
  ASSERT_TRUE(taps({"btn_skip"}));
  // Skipping takes the place of auto mode; the two aren't on together.
  EXPECT_FALSE(player()->isAutoMode());
  EXPECT_FALSE(engine().IsTextActive()) << "words that rush by are seen whole";
  read(false);
  EXPECT_TRUE(isPassed(day));
  auto skipped = Vexa::Scenes::Drama::SkipLog::ADVSkipLogTool::GetSkipLog();
  // The list holds one element, the second day. The first was read by taps and must not be in it.
  EXPECT_EQ(skipped, std::vector{day});
}

TEST_F(StoryTest, ADayGoesOnAfterAKillAndAfterAFailure) {
  constexpr int kChapter = 100201;
  enterChapter(kChapter);
  int day = enterDay();
  waitsFor("first line", [&] { return player() && engine().IsTextActive(); });
  switchOff();
  start();
  // Only the scripts are brought in again. enterChapter would also ask the server to start the
  // chapter, which is already under way.
  loadScripts(kChapter);
  EXPECT_EQ(enterDay(), day);

  // The server won't end it: the player is told once, though the story was skipping, and gets out.
  own_ = eventEnd().answer;
  int asked = 0;
  // Counts each call, and refuses with the code that ChapterGame calls kHandedBack, so the screen
  // that asked has to deal with it.
  eventEnd().answer = [&asked](auto&, auto&) {
    ++asked;
    QRVFW::Http::Response refusal;
    refusal.res_code = 30000;
    return "{" + server::commonMembers(refusal) + "}";
  };
  // The condition does the playing, too: it takes the first answer of a choice and turns skipping
  // on when it finds it off.
  waitsFor("message", [&] {
    if (Driver::tappable("cell_select_talk1/root_cell_btn/btn"))
      taps({"cell_select_talk1/root_cell_btn/btn"});
    if (player() && engine().IsStarted() && !player()->isSkipMode() && Driver::tappable("btn_skip"))
      taps({"btn_skip"});
    return Driver::tappable("text:OK").has_value();
  });
  // Time for a second request to show itself before they are counted.
  frames(60);
  EXPECT_EQ(asked, 1);
  shot("story_failure");
  ASSERT_TRUE(taps({"text:OK"}));
  waitsFor("way out", [&] { return !player() || !player()->node().active(); });
  // Must come before the day is read again, or its end would be refused once more.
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
  // The story takes up the block after the game's: with the game at the end of block 4, counted
  // from 0, it stands at 5.
  EXPECT_EQ(engine().SceneNum(), stage + 1);
  read(true);
}

}  // namespace
