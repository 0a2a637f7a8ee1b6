/*
 * Plays one chapter through its calendar and checks that screen and server agree on which day
 * comes next. The fixture starts the game and the chapter, requests such as those of passUnitDay()
 * move the server on without the screen, and load() or enter() then brings the calendar up in that
 * state. today() reads the screen, while passedDays() asks the server, so a lost or refused reply
 * shows as a difference or a standstill. Changes to the server's state, to replies or to the
 * guides' flags come before the loading that is to show them.
 */
#include "app/testing/story_game.h"
#include "framework/assets/manager.h"
#include "game/data/auto_play.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/story/engine/drama_asset_manager.h"
#include "game/training/calendar/calendar_scene.h"
#include "game/training/calendar/days/schedule_view.h"
#include "server/dice.h"
#include "server/route.h"

namespace {

using namespace ::HttpRequest::Adv;
using Vexa::Scenes::Training::ADVAutoPlayManager;
using Vexa::Scenes::Training::Calendar::ScheduleView;
using Def = QRVFW::Server::TutorialFlagDef;
using Switch = ADVAutoPlayManager::AutoPlayType;
using Tutorial = Vexa::Scenes::Tutorial::Manager;

// A chapter by its calendar: day after day, by taps and by AUTO, and through failures.
class CalendarTest : public StoryGame {
 protected:
  static constexpr int kChapter = 100201;

  CalendarTest() {
    server::dice.seed(7);  // no surprise on the first days
    start();
    ask<ChapterStartRequest>(kChapter);
  }
  // Through the chapter's loading, as from the chapter's choice.
  static void load() {
    Vexa::Context::data().userdata().SetCurrentChapter(kChapter);
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterLoading");
    comes("Training.Calendar");
  }
  // For tests that expect the plain calendar. Where a guide or window is to appear first, load()
  // is used alone, because returns() waits until the back button can be pressed.
  static void enter() {
    load();
    returns();
  }
  // The calendar is there and takes taps.
  static bool returns() {
    return waitsFor("the calendar",
                    [] { return scene() == "Training.Calendar" && Driver::tappable("line/back"); });
  }
  // Looks the view up anew each time, since the calendar is built again after a day. It may only
  // be called while the calendar's screen exists.
  static ScheduleView& days() {
    return *platform::Node::any("ui_chapter_schedule")->find("days")->component<ScheduleView>();
  }
  // Gives 0 while the calendar has no next day.
  static int today() { return days().autoNextBlockData() ? days().autoNextBlockData()->id : 0; }
  static int passedDays() {
    int count = 0;
    auto home = ask<ChapterHomeRequest>();
    for (auto& block : home->calendar->block_list) count += block->state == kPassed;
    return count;
  }
  // The server has put the unit together.
  static void passUnitDay() {
    // Day 1 is begun and ended by requests alone. Afterwards one day has passed and the calendar's
    // next day is 2, the numbers from which the tests below count.
    ask<ChapterEventStartRequest>(1);
    ask<ChapterEventEndRequest>();
  }

  // The server has done it, and the client hears otherwise.
  void losesReply(const std::string& path) {
    // Unlike refuse(), this lets the request reach the server and replaces only the reply. After a
    // day's end the day therefore counts as passed, though the game was told of a failure.
    alter(path, [](const auto&) { return refusal(); });
  }
  // As in a chapter that has been cleared.
  void allowAuto() { changeHome(R"("enable_auto":false)", R"("enable_auto":true)"); }
  void changeHome(const std::string& from, const std::string& to) {
    // The strings are captured by copy, because the change is applied to later replies, after this
    // call has returned. Only the first match in a reply is replaced, and a reply without one
    // stays as it is.
    alter("ChapterHome.do", [=](std::string reply) {
      if (auto at = reply.find(from); at != reply.npos) reply.replace(at, from.size(), to);
      return reply;
    });
  }

  // As if the player hadn't seen it.
  static void forget(std::initializer_list<int> guides) {
    // Changes only the client's copy of the flags; the server isn't told. It has to run before
    // load(), so that the guide appears when the calendar opens.
    for (auto& flag : Tutorial::tutorial_status->flag_list)
      if (std::ranges::find(guides, flag->id) != guides.end()) flag->val = 0;
  }
  static void followFirstGuide() {
    passUnitDay();
    forget({Def::STEP_ADV_CHAPTER_MAIN, Def::STEP_ADV_CHAPTER_CAL});
    load();
    frames(150);
    // Taps through the guide until the scene changes, eight times at most, so that a guide that
    // doesn't lead on ends the loop instead of holding it.
    for (int i = 0; i < 8 && scene() == "Training.Calendar"; ++i, frames(30)) {
      shot("calendar_guide_" + std::to_string(i));
      platform::InputFeed::tap({1170, 66});  // on the next button
    }
    comes("Training.Event");
  }
};

TEST_F(CalendarTest, ADayLeadsBackToTheCalendarWithTheNextOne) {
  passUnitDay();
  enter();
  frames(30);
  shot("calendar");
  EXPECT_EQ(today(), 2);
  // The day begins at once.
  ASSERT_TRUE(taps({"text:進む"}));
  int wait = 0;
  // Counts the frames until a next scene is set. The limit of 100 ends the loop if none comes, and
  // then the check for fewer than 15 fails.
  for (; !QRVFW::Scene::Manager::NextScene() && wait < 100; ++wait) frames(1);
  EXPECT_LT(wait, 15);
  comes("Training.Event");
  read(true);
  returns();
  frames(40);
  shot("calendar_next_day");
  EXPECT_EQ(today(), 3);

  // What was said can be read again.
  ASSERT_TRUE(taps({"text:太鼓が、ない"}));
  ASSERT_TRUE(waitsFor("the past day", [] { return Driver::tappable("text:会話ログ確認").has_value(); }));
  frames(15);
  shot("calendar_past_day");
  ASSERT_TRUE(taps({"text:会話ログ確認"}));
  frames(30);
  shot("calendar_log");
  ASSERT_TRUE(taps({"text:閉じる"}));
}

// The places of its stories have to be there; their voices are for the player to take or leave.
TEST_F(CalendarTest, FetchesWhatTheDeviceLacks) {
  using Store = QRVFW::Ab::Manager;
  loadScripts(kChapter);
  auto scripts = Vexa::Scenes::Drama::ScriptManager::Get()->scripts();
  auto place = Vexa::Scenes::Drama::DramaAssetManager::DownloadDramaAsset(scripts.at(0)).at(0);
  auto voice = Store::GetData("story_100201_02.awb");
  // Both files must be there before they are removed, or their absence later would prove nothing.
  for (auto& entry : {place, voice}) {
    ASSERT_TRUE(Store::Exists(entry));
    Store::RemoveCacheFile(entry);
  }
  auto begin = [](std::initializer_list<const char*> answers) {
    Vexa::Context::data().userdata().SetCurrentChapter(kChapter);
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterLoading");
    ASSERT_TRUE(taps(answers));
    frames(60);
    shot("calendar_loading");
    returns();
  };
  // Refusing the voices still fetches the place. The second loading finds the place there, so only
  // the question about the voices is left to answer.
  begin({"text:開始", "text:いいえ"});
  EXPECT_TRUE(Store::Exists(place));
  EXPECT_FALSE(Store::Exists(voice));
  begin({"text:はい"});
  EXPECT_TRUE(Store::Exists(voice));
}

TEST_F(CalendarTest, ADayThatWasLeftGoesOnAndCountsOnce) {
  passUnitDay();
  enter();
  // The game is switched off twice: here on the calendar, and below in the middle of a day, once
  // its first line shows that it has begun.
  switchOff();
  start();
  enter();
  ASSERT_TRUE(taps({"text:進む"}));
  comes("Training.Event");
  waitsFor("first line", [] { return player() && engine().IsTextActive(); });
  switchOff();
  start();
  enter();
  // The day broken off is still the next one, and only the unit day has passed. Reading it to its
  // end then adds exactly one, not two.
  EXPECT_EQ(today(), 2);
  EXPECT_EQ(passedDays(), 1);
  ASSERT_TRUE(taps({"text:進む"}));
  comes("Training.Event");
  read(true);
  returns();
  EXPECT_EQ(passedDays(), 2);
}

TEST_F(CalendarTest, ADayTurnsIntoTheLessonThatWasDrawn) {
  passUnitDay();
  enter();
  alter("ChapterEventStart.do", [](std::string reply) {
    constexpr std::string_view kIcon = R"("block_icon":)";
    // Replaces a single character, so it suits a value of one digit: "block_icon":4 becomes
    // "block_icon":1003.
    if (auto at = reply.find(kIcon); at != reply.npos) reply.replace(at + kIcon.size(), 1, "1003");
    return reply;
  });
  ASSERT_TRUE(taps({"text:進む"}));
  frames(40);
  shot("calendar_lesson_drawn");
  // After 40 frames the calendar is still there, because it first shows what was drawn. The tap
  // below cuts that short.
  EXPECT_EQ(scene(), "Training.Calendar");
  ASSERT_TRUE(taps({"ui_common_mask"})) << "a tap shows the end at once";
  EXPECT_TRUE(QRVFW::Scene::Manager::NextScene());
  comes("Training.Event");
}

TEST_F(CalendarTest, TheFirstRunIsLedIntoTheDay) {
  followFirstGuide();
  EXPECT_NE(Tutorial::CheckTutorialStatus(Def::STEP_ADV_CHAPTER_CAL), 0);
}

TEST_F(CalendarTest, TheFirstDayBeginsThoughTheStepIsRefused) {
  refuse("SetTutorialFlag.do");
  followFirstGuide();
  // The flag stays 0 because the server refused it, yet followFirstGuide() has reached the day.
  EXPECT_EQ(Tutorial::CheckTutorialStatus(Def::STEP_ADV_CHAPTER_CAL), 0);
}

TEST_F(CalendarTest, WhateverIsRefusedThePlayerCanGoOn) {
  passUnitDay();
  // Closes each notice of an error that comes up on the way, and ends once the given control can
  // be pressed.
  auto isThere = [](const char* what) {
    return waitsFor(what, [&] {
      if (Driver::tappable("text:OK")) taps({"text:OK"});
      return Driver::tappable(what).has_value();
    });
  };
  // Without the chapter there is only the way home.
  for (const char* path : {"ChapterScriptContainer.do", "ChapterHome.do"}) {
    refuse(path);
    Vexa::Context::data().userdata().SetCurrentChapter(kChapter);
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterLoading");
    frames(20);
    isThere("text:プロデュース");
    EXPECT_EQ(scene(), "Home") << path;
    allow(path);
  }
  // On the calendar all stays as it was.
  enter();
  // Each request is paired with the tap that sends it. Afterwards the button for the next day must
  // work again, whichever of the two was refused.
  for (auto& [path, what] : {std::pair{"ChapterBlockInfo.do", "text:メンバーを決める日"},
                             std::pair{"ChapterEventStart.do", "text:進む"}}) {
    refuse(path);
    ASSERT_TRUE(taps({what}));
    isThere("text:進む");
    EXPECT_EQ(scene(), "Training.Calendar") << path;
    allow(path);
  }
  // The day has begun, but nobody has heard of it.
  losesReply("ChapterEventStart.do");
  ASSERT_TRUE(taps({"text:進む"}));
  isThere("text:進む");
  allow("ChapterEventStart.do");
  // For the server this day has already begun, so the second start has to be accepted as well.
  ASSERT_TRUE(taps({"text:進む"}));
  comes("Training.Event");
}

TEST_F(CalendarTest, ItsWindowsLeadBackToIt) {
  passUnitDay();
  // A chapter of an event, in which the player's photos help.
  changeHome(R"("enable_auto":false)",
             R"("enable_auto":true,"boost":{"item":[300001],"e_ability":[{"k":1,"v":15}]})");
  forget({Def::FREE_WINDOW_AUTOPLAY});
  load();
  frames(150);
  shot("calendar_new_auto");
  EXPECT_EQ(Tutorial::CheckTutorialStatus(Def::FREE_WINDOW_AUTOPLAY), 0);
  ASSERT_TRUE(taps({"text:閉じる"}));
  returns();
  // Closing the window sends the flag to the server, so it is waited for rather than checked at
  // once.
  waitsFor("the server's word", [] { return Tutorial::CheckTutorialStatus(Def::FREE_WINDOW_AUTOPLAY) != 0; });
  auto looksAt = [](const char* picture) {
    frames(25);
    shot(picture);
    ASSERT_TRUE(taps({"text:閉じる"}));
    frames(15);
  };
  ASSERT_TRUE(taps({"text:特効"}));
  EXPECT_TRUE(waitsFor("bonus", [] { return Driver::tappable("text:閉じる"); }));
  looksAt("calendar_special_bonus");
  shot("calendar_with_badge");
  ASSERT_TRUE(taps({"text:AUTO設定"}));
  looksAt("calendar_auto_settings");
  ASSERT_TRUE(taps({"btn_menu", "text:チャプター\n情報"}));
  looksAt("calendar_chapter");
  ASSERT_TRUE(taps({"text:アイドル\n情報"}));
  frames(20);
  shot("calendar_idols");
  for (const char* page : {"スキル", "フォト", "能力値", "累積能力値"}) {
    // The joined string lives until the end of this whole expression, so the pointer is good for
    // as long as taps() uses it.
    ASSERT_TRUE(taps({("text:" + std::string(page)).c_str()}));
    frames(20);
    shot("calendar_idols_" + std::string(page));
  }
  looksAt("calendar_idols_sum");
  ASSERT_TRUE(taps({"text:チャプター\n終了"}));
  frames(25);
  shot("calendar_end");
  platform::InputFeed::escape(true);
  frames(2);
  platform::InputFeed::escape(false);
  frames(25);
  EXPECT_FALSE(Driver::tappable("text:チャプターを\n終了する")) << "the back key has closed it";
  EXPECT_EQ(scene(), "Training.Calendar");
}

TEST_F(CalendarTest, AutoLetsDaysPassUntilTheStage) {
  allowAuto();
  enter();
  frames(30);
  shot("calendar_first_day");
  // The unit day hasn't been passed here, unlike in the other tests of AUTO. This switch lets AUTO
  // get through that day by itself.
  ADVAutoPlayManager::Instance().setAutoPlayType(Switch::SKIP_MEMBER_PRODUCE, true);
  ASSERT_TRUE(taps({"text:AUTO"}));
  frames(10);
  shot("calendar_auto");
  constexpr int kStage = 17;
  waitsFor("the stage", [] {
    auto& day = Day::svAdvCalendarBlk;
    return scene() == "Training.Event" && day && day->id == kStage;
  });
  EXPECT_TRUE(ADVAutoPlayManager::Instance().isAutoPlay);
}

TEST_F(CalendarTest, AutoWaitsWhereThePlayerWantsToChoose) {
  passUnitDay();
  allowAuto();
  enter();
  ADVAutoPlayManager::Instance().setAutoPlayType(Switch::AUTO_ROUTE, false);
  ASSERT_TRUE(taps({"text:AUTO"}));
  waitsFor("two ways", [] { return days().autoPlayBlockDataList().size() == 2; });
  // Time in which AUTO could go on by itself; both ways must still be open afterwards.
  frames(90);
  shot("calendar_two_ways");
  EXPECT_TRUE(ADVAutoPlayManager::Instance().isAutoPlay);
  EXPECT_EQ(days().autoPlayBlockDataList().size(), 2u);
  // The tap chooses, and AUTO goes on from there.
  ASSERT_TRUE(taps({"text:空き樽を運ぶ"}));
  // More than five passed days means that AUTO has gone beyond the day that was tapped. The fifth
  // block of the list, checked below, is that day.
  ASSERT_TRUE(waitsFor("the days after it", [] { return passedDays() > 5; }));
  EXPECT_TRUE(ADVAutoPlayManager::Instance().isAutoPlay);
  auto home = ask<ChapterHomeRequest>();
  EXPECT_EQ(home->calendar->block_list[4]->state, kPassed);
  shot("calendar_way_taken");
}

TEST_F(CalendarTest, TheFirstPartingOfTheWaysIsExplainedOnce) {
  liveDays(3, 0);
  auto isExplained = [] { return Tutorial::CheckTutorialStatus(Def::FREE_CALENDAR_WAYS) != 0; };
  auto guide = [] {
    auto overlay = platform::Node::any("ui_tutorial_guide");
    return overlay && overlay->activeInTree();
  };
  // Forgets the guide again before each loading, so that it can be left once by the back key and
  // once by a tap on a way.
  auto comesBack = [&] {
    forget({Def::FREE_CALENDAR_WAYS});
    load();
    ASSERT_TRUE(waitsFor("the guide", guide));
    frames(90);
  };
  comesBack();
  shot("calendar_guide_ways");
  for (bool down : {true, false}) platform::InputFeed::escape(down);
  frames(10);
  EXPECT_FALSE(guide());
  EXPECT_EQ(scene(), "Training.Calendar");
  ASSERT_TRUE(waitsFor("the server's word", isExplained));

  // A tap on one of the ways takes it.
  comesBack();
  auto lower = days().autoPlayBlockItemList().at(1);
  // The id is read before the tap, since the view is gone once the day's scene has come. Both
  // lists are in the same order, so entry 1 of each is the same way.
  int id = days().autoPlayBlockDataList().at(1)->id;
  platform::InputFeed::tap(platform::EventSystem::screenPoint(lower->blockButton()->node()));
  comes("Training.Event");
  EXPECT_EQ(Day::svAdvCalendarBlk->id, id);
  EXPECT_TRUE(isExplained());
}

TEST_F(CalendarTest, AQuickTapLeavesNoGuideBehindInTheStory) {
  liveDays(3, 0);
  forget({Def::FREE_CALENDAR_WAYS});
  load();
  ASSERT_TRUE(waitsFor("the button", [] { return Driver::tappable("text:進む").has_value(); }));
  // Taps as soon as the button can be pressed, without the frames that other tests grant the guide
  // to appear.
  platform::InputFeed::tap(*Driver::tappable("text:進む"));
  ASSERT_TRUE(comes("Training.Event"));
  auto guide = platform::Node::any("ui_tutorial_guide");
  EXPECT_FALSE(guide && guide->activeInTree());
}

TEST_F(CalendarTest, AutoStopsWhenADayDoesNotEnd) {
  passUnitDay();
  allowAuto();
  enter();
  refuse("ChapterEventEnd.do");
  auto waitForEnd = [] {
    ASSERT_TRUE(taps({"text:AUTO"}));
    waitsFor("end of AUTO", [] {
      if (Driver::tappable("text:OK")) taps({"text:OK"});
      return !ADVAutoPlayManager::Instance().isAutoPlay && Driver::tappable("text:進む");
    });
  };
  waitForEnd();
  // The end was refused, so the server hasn't counted the day: it is still day 2, with one passed.
  // After the lost reply below the server has counted it, and the calendar moves to day 3 with two
  // passed.
  EXPECT_EQ(today(), 2);
  EXPECT_EQ(passedDays(), 1);
  losesReply("ChapterEventEnd.do");
  waitForEnd();
  allow("ChapterEventEnd.do");
  EXPECT_EQ(today(), 3);
  EXPECT_EQ(passedDays(), 2);

  // The calendar can't tell how things stand.
  ASSERT_TRUE(taps({"text:AUTO"}));
  // Refused only after AUTO has been started, so it is the calendar's later request that fails and
  // has to end AUTO.
  refuse("ChapterHome.do");
  waitsFor("end of AUTO", [] {
    if (Driver::tappable("text:OK")) taps({"text:OK"});
    return !ADVAutoPlayManager::Instance().isAutoPlay && Driver::tappable("text:進む");
  });
  allow("ChapterHome.do");
}

TEST_F(CalendarTest, ATapAnywhereStopsAuto) {
  passUnitDay();
  allowAuto();
  enter();
  ASSERT_TRUE(taps({"text:AUTO"}));
  // One day was passed by the fixture, so more than two means that AUTO has ended at least two by
  // itself.
  waitsFor("a day's end", [] { return passedDays() > 2; });
  // The condition itself taps, again and again, until a tap has been taken and AUTO is off.
  waitsFor("stop", [] {
    platform::InputFeed::tap({600, 300});
    frames(3);
    return !ADVAutoPlayManager::Instance().isAutoPlay;
  });
  waitsFor("the calendar", [] {
    // The result of a day may still be open; with AUTO off it has to be tapped away to reach the
    // calendar.
    if (Driver::tappable("ui_daily_result")) taps({"ui_daily_result"});
    return Driver::tappable("text:進む").has_value();
  });
  int day = today();
  // If AUTO were still running, it would start the next day within these frames.
  frames(60);
  EXPECT_EQ(today(), day);
}

}  // namespace
