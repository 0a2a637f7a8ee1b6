/*
 * Checks the calendar's days on real templates, from the choice of the next day to the info
 * window. The fixture builds small calendars by hand and shows them in a ScheduleView, and the
 * tests then step frames, feed drags or wheel notches, and read positions and nodes. Positions are
 * measured in days of 232 units, so day 2 rests at x = -464. Nothing here asks a server: the info
 * window is filled straight through Setup.
 */
#include <gmock/gmock.h>

#include "framework/http/define.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/training/calendar/days/daily_info.h"
#include "game/training/calendar/days/schedule_view.h"
#include "game/ui/window/common_canvas.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Training::Calendar {
namespace {

using namespace ::HttpRequest::Adv;
using platform::Callback;
using testing::ElementsAre;

// These go into the blocks' state as they are, so they have to agree with the GameDef values that
// ScheduleItem compares against.
constexpr int kOpen = 1, kClosed = 2, kStarted = 3, kPassed = 4;

class DaysTest : public QRVFW::uGUI::ScreenTest {
 protected:
  struct Day {
    int id, day, row, state;
  };
  // Each Day becomes a block whose x is the day, counted from 0, and whose y is the row. Fields
  // not named here keep their defaults, so there is no icon text and no line.
  static SvAdvCalendar calendarOf(std::initializer_list<Day> days) {
    SvAdvCalendar calendar;
    calendar.block_list = ::HttpRequest::Records<SvAdvCalendarBlock>(0);
    calendar.line_list = ::HttpRequest::Records<SvAdvCalendarLine>(0);
    for (auto& [id, day, row, state] : days)
      calendar.block_list.push_back(std::make_shared<SvAdvCalendarBlock>(
          SvAdvCalendarBlock{.id = id, .state = state, .x = day, .y = row}));
    return calendar;
  }
  // The view is made on the "days" part of the screen's template, and one frame passes before a
  // test looks at it.
  static platform::Ref<ScheduleView> show(const SvAdvCalendar& calendar) {
    auto screen = platform::Templates::get("Prefabs/Scenes/Training/Calendar/UI/ui_chapter_schedule");
    auto canvas = Vexa::Common::UI::CommonCanvas::Create({}, "screen", QRVFW::uGUI::Layer::UI);
    auto view = QRVFW::uGUI::Manager::Create<ScheduleView>(screen->find("days"), {.root = &canvas->node()});
    view->Create(calendar, "Calendar");
    frames(1);
    return view;
  }
  // The day that stands where today belongs.
  static int shownDay(const platform::Ref<ScheduleView>& view) { return view->scroll()->Day(); }
};

TEST_F(DaysTest, KnowsWhatComesNextAndWhatAutoMayChoose) {
  struct Case {
    std::vector<Day> days;
    int next;
    std::vector<int> choices;
    bool isSudden = false;
  };
  // In the first case a started block is preferred to an open one listed before it, though both
  // may be chosen. The second takes the earlier of two open days, and the third has nothing to go
  // on with. In the last, a sudden event makes block 2 of the passed ones next, yet leaves no
  // choices.
  for (auto& [days, next, choices, isSudden] : {
           Case{{{1, 0, 0, kPassed}, {2, 1, 2, kOpen}, {3, 1, 0, kStarted}}, 3, {2, 3}},
           Case{{{1, 0, 1, kOpen}, {2, 1, 1, kOpen}}, 1, {1, 2}},
           Case{{{1, 0, 0, kPassed}, {2, 1, 0, kClosed}}, 0, {}},
           Case{
               {{1, 0, 0, kPassed}, {2, 1, 0, kPassed}, {3, 1, 1, kPassed}, {4, 2, 0, kClosed}}, 2, {}, true},
       }) {
    SvAdvCalendar calendar = calendarOf({});
    // calendarOf takes an initializer list, which a vector can't become, so each day passes
    // through a calendar of its own.
    for (auto& day : days) calendar.block_list.push_back(calendarOf({day}).block_list[0]);
    if (isSudden) calendar.sudden_info = std::make_shared<SvAdvCalendarSudden>();
    auto view = show(calendar);
    // Here 0 stands for no block, as the ids in these cases begin at 1.
    EXPECT_EQ(view->autoNextBlockData() ? view->autoNextBlockData()->id : 0, next);
    EXPECT_EQ(!view->autoNextBlockItem(), next == 0);
    std::vector<int> found;
    for (auto& block : view->autoPlayBlockDataList()) found.push_back(block->id);
    EXPECT_EQ(found, choices);
  }
}

TEST_F(DaysTest, DrawsTheWayThatWasTakenOnce) {
  auto calendar = calendarOf({{1, 0, 0, kPassed}, {2, 1, 1, kPassed}, {3, 2, 0, kPassed}, {4, 3, 0, kOpen}});
  auto view = show(calendar);
  // A second update with the same data must replace the lines, not add to them.
  view->UpdateBlockStatus(calendar);
  frames(1);
  auto lines = view->node().componentsBelow<ScheduleLine>();
  // Four days give two lines, 1 to 2 and 2 to 3. Day 4 hasn't been lived through, so no line leads
  // to it.
  ASSERT_EQ(lines.size(), 2u);
  for (int i = 0; auto& line : lines) {
    EXPECT_FALSE(line->node().find("0")->active());
    EXPECT_TRUE(line->node().find("1")->active()) << "it crosses one row";
    EXPECT_EQ(line->node().find("1")->localScale().y, i++ == 0 ? 1 : -1) << "down, then up again";
  }
}

TEST_F(DaysTest, ShowsWhatHasOpenedBeforeTheNextDay) {
  auto calendar = calendarOf({{1, 0, 0, kPassed}, {2, 1, 0, kOpen}, {3, 3, 1, kClosed}, {4, 5, 0, kClosed}});
  // Blocks 3 and 4 are the ones that open. They lie on days 3 and 5, while the day to be played is
  // day 1.
  for (int end : {3, 4})
    calendar.line_list.push_back(std::make_shared<SvAdvCalendarLine>(SvAdvCalendarLine{1, end, true}));
  auto view = show(calendar);
  bool isDone = false;
  std::vector<int> shown;
  view->StartRouteOpenAnimation(Callback<>::always([&] { isDone = true; }));
  for (int i = 0; i < 300 && !isDone; ++i) {
    frames(1);
    // The view counts as resting when its content is within one unit of the shown day's place, for
    // example -696 for day 3. Days that are only passed on the way are mostly left out by this.
    bool rests =
        std::abs(view->scroll()->content()->rect()->anchoredPosition().x + 232.f * shownDay(view)) < 1;
    if (rests && (shown.empty() || shown.back() != shownDay(view))) shown.push_back(shownDay(view));
  }
  EXPECT_TRUE(isDone);
  // Other resting places, such as the one at the start, are allowed. What matters is that both
  // opened days were visited and that day 1 comes last.
  EXPECT_THAT(shown, testing::IsSupersetOf({3, 5, 1}));
  EXPECT_EQ(shown.back(), 1);
  EXPECT_FALSE(platform::Node::any("ui_common_mask"));
}

TEST_F(DaysTest, ComesToRestOnADay) {
  auto view =
      show(calendarOf({{1, 0, 0, kPassed}, {2, 1, 0, kPassed}, {3, 2, 0, kOpen}, {4, 3, 0, kClosed}}));
  auto scroll = view->scroll();
  auto place = [&] { return scroll->content()->rect()->anchoredPosition().x; };
  bool isDone = false;
  view->StartEntry(true, Callback<>::always([&] { isDone = true; }));
  // The entry begins with the open day, day 2, already in place, before any frame has passed.
  EXPECT_EQ(place(), -2 * 232.f);
  frames(40);
  EXPECT_TRUE(isDone);

  // A drag of 180 to the right is less than a whole day, yet it comes to rest exactly on day 1.
  platform::InputFeed::drag({700, 300}, {880, 300}, 20);
  frames(80);
  EXPECT_EQ(place(), -232.f);
  // Far beyond the last day there is nothing to rest on.
  for (int i = 0; i < 4; ++i) {
    // Four long drags would go far past the end, but the last day is 3, so the content stops at
    // -696.
    platform::InputFeed::drag({1100, 300}, {300, 300}, 8);
    frames(90);
  }
  EXPECT_NEAR(place(), -3 * 232.f, 0.1f);

  // Each notch of the wheel is a day, also while the last one is still on its way.
  for (int notches : {-1, -1, -5, 1}) {
    // From day 3 the first two notches lead to 2 and 1. The -5 is held at day 0 and the last notch
    // leads to day 1. Two frames are too few to settle, so the days have to be counted from the
    // target, not from the place reached.
    scroll->onWheel(notches);
    frames(2);
  }
  frames(60);
  EXPECT_NEAR(place(), -232.f, 0.1f);

  // A finger ends a scroll that was under way; what waits for it goes on.
  isDone = false;
  scroll->MoveScrollBlockPosAnimation(0, Callback<>::always([&] { isDone = true; }));
  platform::InputFeed::drag({700, 300}, {760, 300}, 10);
  frames(8);
  // The callback has to run even though day 0 was never reached; otherwise whatever waits for the
  // scroll would hang.
  EXPECT_TRUE(isDone);
  EXPECT_NE(place(), 0);
}

TEST_F(DaysTest, TellsWhatCanComeOfADay) {
  addMasterData(
      R"({"ChapterBlockEffView": [{"id": 2, "name": "アイテム"}, {"id": 4, "name": "調子"}, {"id": 7, "name": "?"}]})");
  auto block = std::make_shared<SvAdvCalendarBlock>(SvAdvCalendarBlock{.id = 5, .state = kPassed});
  // Goes round View::Create, which would send a request.
  auto make = [] {
    return Vexa::Common::UI::BaseWindow::ContentViewBase::CreateBase<UI::DailyInfo::View>(
        "", "Prefabs/Scenes/Training/Calendar/UI/ui_daily_info_ui", {});
  };
  ChapterBlockInfoResponse reply;
  // Effect 99 isn't in the master data, so it has to be passed over without disturbing the others.
  reply.sel_eff = std::vector{2, 4, 7, 99};
  reply.condition = std::vector<std::string>{"一つめ", "二つめ"};
  auto window = make();
  window->Setup(block, reply);
  // Captures `window` by reference, so after the second make() it looks into the new window.
  auto isShown = [&](const char* path) { return window->node().find(path)->active(); };
  EXPECT_FALSE(isShown("about/effects/icons/1"));
  EXPECT_TRUE(isShown("about/effects/icons/2"));
  EXPECT_FALSE(isShown("about/effects/none"));
  // The block has no icon text, which hides the schedule part.
  EXPECT_FALSE(isShown("about/schedule"));
  EXPECT_EQ(textAt(window->node(), "about/effects/icons/4/txt"), "調子");
  EXPECT_EQ(textAt(window->node(), "about/conditions/txt"), "一つめ\n二つめ");
  EXPECT_EQ(window->BaseWindowView()->GetButtonNum(), 2) << "a past day can be read again";

  window = make();
  block->state = kClosed;
  block->icon = QRVFW::Server::IconDef::BLOCK_MINIGAME_LIVE;
  // An empty reply has neither effects nor conditions, so the fallback texts appear, the first of
  // them chosen by the minigame icon. The day isn't past, which leaves the closing button alone.
  window->Setup(block, {});
  EXPECT_TRUE(isShown("about/effects/none"));
  EXPECT_EQ(textAt(window->node(), "about/effects/none"), "レッスンの成果を見せる日です");
  EXPECT_EQ(textAt(window->node(), "about/conditions/txt"), "なし");
  EXPECT_EQ(window->BaseWindowView()->GetButtonNum(), 1);
}

}  // namespace
}  // namespace Vexa::Scenes::Training::Calendar
