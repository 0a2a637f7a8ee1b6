/*
 * Drives the calendar's smaller screens through a simulated frame clock and injected taps, and
 * checks what they show and when they report back. Each test creates a view, steps it with
 * frames(), and compares node states, texts and the running number of finished callbacks. The
 * views read their names, units and stage roles from the small set of master data the fixture
 * loads, so the ids in the tests must match it.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/auto_play.h"
#include "game/data/testing/master_data.h"
#include "game/training/calendar/bonus_cutins.h"
#include "game/training/calendar/chapter_windows.h"
#include "game/training/calendar/idol_info_rows.h"
#include "game/training/calendar/idol_info_window.h"
#include "game/training/calendar/talk_board.h"
#include "game/training/calendar/two_lines.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/idols/chara_info_cell.h"

namespace Vexa::Scenes::Training::Calendar {
namespace {

using namespace ::HttpRequest::Adv;
using platform::Callback;
using platform::InputFeed;
using testing::ElementsAre;

class CalendarPartsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The ids are tied together: characters 1 and 2 are in unit 2 and character 3 in unit 9, while
  // minigame 5 points to type 1 and brings the two cast names the stage roles are checked against.
  // Character 99, used further down, is left out on purpose.
  CalendarPartsTest() {
    addMasterData(R"({
      "Character": [{"id": 1, "alias": "a1", "name": "燈吾", "unit_id": 2}, {"id": 2, "alias": "a2", "name": "かがり", "unit_id": 2},
                    {"id": 3, "alias": "a3", "name": "ささら", "unit_id": 9}],
      "Minigame": [{"id": 5, "type": 1, "plus_param": 3, "cast1": "センター", "cast2": "メロディ"}],
      "MinigameType": [{"type": 1, "para": [false, true, true, false, false, true, false]}]})");
  }
  ~CalendarPartsTest() override { EndsWithStart::endAll(); }
  // Writes the shared singleton, so it also holds for views created later in the same test.
  static void setAuto(bool on) { ADVAutoPlayManager::Instance().isAutoPlay = on; }
  // May fire any number of times, and all views of a test share one counter. The expectations are
  // therefore running totals: a step that finishes one more view raises the number by exactly one.
  Callback<> counts() {
    return Callback<>::always([this] { ++calls; });
  }
  int calls = 0;
};

// ---------------------------------------------------------------- an idol with a line

TEST_F(CalendarPartsTest, ALineStaysUntilTheFirstTap) {
  auto board = UI::Talk::View::Create({}, {});
  board->SetText(1, "まつりまで二週間！");
  auto plates = board->node().find("names")->children();
  // All five plates are compared, so the check also fails if a second plate lights up beside the
  // right one.
  std::vector<bool> shown;
  for (auto* plate : plates) shown.push_back(plate->active());
  EXPECT_THAT(shown, ElementsAre(false, true, false, false, false));
  board->SetChara(3);
  EXPECT_FALSE(plates[1]->active()) << "her unit has no plate";

  // Sixty frames without a tap must leave the counter at 0. Two taps then follow three frames
  // apart, and the total of 1 proves that the second doesn't report the end again.
  board->Entry(counts());
  frames(60);
  EXPECT_EQ(calls, 0);
  for (int i = 0; i < 2; ++i) {
    InputFeed::tap({5, 5});
    frames(3);
  }
  frames(20);
  EXPECT_EQ(calls, 1);

  setAuto(true);
  UI::Talk::View::Create({}, {})->Entry(counts());
  frames(30);
  EXPECT_EQ(calls, 2) << "nobody taps in the AUTO mode";

  // A tip has its time.
  UI::Talk::View::Create({}, {})->EntryTips(counts(), 1, 0.5f);
  // The tap must not shorten a tip: the total is still 2 after 40 frames and reaches 3 within the
  // next 20.
  InputFeed::tap({5, 5});
  frames(40);
  EXPECT_EQ(calls, 2);
  frames(20);
  EXPECT_EQ(calls, 3);
}

// Nine characters stay on one line with 10 as the second argument, while eleven are parted. A
// comma wins even when the halves become uneven, as in 9 and 2. A text that already has a line
// break, or has no place to part it, comes back unchanged.
TEST(TwoLinesTest, PartsATextWhereItIsSpokenInTwo) {
  for (auto& [text, parted] : {
           // std::pair deduces const char* for both halves, so literals of different lengths still
           // fit into one list.
           std::pair{"樽は太鼓になれるか", "樽は太鼓になれるか"},
           std::pair{"となり町まで借りに行く", "となり町まで\n借りに行く"},
           std::pair{"こはぜの口上、かがりの添削", "こはぜの口上、\nかがりの添削"},
           std::pair{"たたけば鳴るもの、全部", "たたけば鳴るもの、\n全部"},
           std::pair{"まつりまで\n二週間なのであります", "まつりまで\n二週間なのであります"},
           std::pair{"ABCDEFGHIJKLMN", "ABCDEFGHIJKLMN"},
       })
    EXPECT_EQ(InTwoLines(text, 10), parted);
}

// ---------------------------------------------------------------- what nobody has planned

TEST_F(CalendarPartsTest, ABonusEpisodeComesByItselfAndAnActionWaitsForATap) {
  // No tap is sent, so only the cut-in's own course can raise the counter. Its mask must be gone
  // too, or it would linger over the next screen.
  UI::BonusEpisodeCutin::View::Create({}, {})->Entry(counts());
  frames(90);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(platform::Node::any("ui_common_mask"));

  auto action = UI::BonusIdolActionCutin::View::Create({}, {});
  action->Set({.mes = "大"});
  EXPECT_EQ(textAt(action->node(), "text"), "期待度：大");
  action->Entry(counts());
  // This tap comes right after Entry and must not count: 90 frames later the total is still 1.
  // Only the second tap, once the cut-in has come in, ends it.
  InputFeed::tap({600, 300});
  frames(90);
  EXPECT_EQ(calls, 1);
  InputFeed::tap({600, 300});
  frames(20);
  EXPECT_EQ(calls, 2);

  setAuto(true);
  UI::BonusIdolActionCutin::View::Create({}, {})->Entry(counts());
  frames(90);
  EXPECT_EQ(calls, 3);
}

// ---------------------------------------------------------------- the idols

class IdolInfoTest : public CalendarPartsTest {
 protected:
  using Window = Menu::IdolInfo::View;
  // One entry may hold several character ids, and is_entry tells whether it takes the stage. The
  // other values are fixed, so the tests differ only in who is there.
  static platform::Shared<SvAdvChara> idol(std::vector<int> ids, bool isEntry) {
    return std::make_shared<SvAdvChara>(SvAdvChara{.chara = std::move(ids),
                                                   .param = std::vector{0, 10, 20, 30, 40, 50, 60},
                                                   .card = std::vector{0},
                                                   .cond = 2,
                                                   .is_entry = isEntry});
  }
  // Minigame 5 is the one from the fixture's master data. A test that wants no stage sets
  // mgm_border to null afterwards.
  static std::shared_ptr<ChapterHomeResponse> home(std::vector<platform::Shared<SvAdvChara>> idols) {
    auto home = std::make_shared<ChapterHomeResponse>();
    home->calendar = std::make_shared<SvAdvCalendar>();
    home->calendar->chara_list = idols;
    home->mgm_border = std::make_shared<SvAdvMinigameBorder>(SvAdvMinigameBorder{.minigame_id = 5});
    return home;
  }
  // The idols' roles; "-" where none is shown.
  static std::vector<std::string> roles(const platform::Ref<Window>& window) {
    std::vector<std::string> found;
    for (auto& row : window->node().componentsBelow<Vexa::Common::UI::CellAdvCharaInfo>()) {
      auto job = row->node().find("list/job");
      found.push_back(job->active() ? textAt(*job, "txt") : "-");
    }
    return found;
  }
};

TEST_F(IdolInfoTest, TellsWhoStandsOnStage) {
  // Two of the three entries take the stage, and just those two get a row. If none does, as in the
  // second window, all are listed but without a role.
  auto stage = home({idol({1}, true), idol({99}, true), idol({2}, false)});
  auto window = Window::Create(stage, {}, false);
  ASSERT_TRUE(window);
  frames(10);
  EXPECT_THAT(roles(window), ElementsAre("センター", "パートナー")) << "nobody knows the second one";
  EXPECT_TRUE(window->node().componentBelow<Menu::IdolInfo::AdvCharaInfoTitle>());

  EXPECT_THAT(roles(Window::Create(home({idol({1}, false), idol({2}, false)}), {}, false)),
              ElementsAre("-", "-"));
  // The same reply is used again without its border, so the missing roles and title can only come
  // from that change.
  stage->mgm_border = nullptr;
  window = Window::Create(stage, {}, false);
  EXPECT_THAT(roles(window), ElementsAre("-", "-"));
  EXPECT_FALSE(window->node().componentBelow<Menu::IdolInfo::AdvCharaInfoTitle>());
}

TEST_F(IdolInfoTest, EachPageHasItsRows) {
  // The second entry holds two ids but still makes one row: two photo lists, and ten card images
  // at five for each.
  auto window = Window::Create(home({idol({1}, true), idol({2, 3}, true)}), counts(), false);
  frames(20);
  press("スキル");
  EXPECT_TRUE(window->node().find("skill/none")->active());
  press("フォト");
  EXPECT_EQ(window->node().componentsBelow<Menu::IdolInfo::PhotoList>().size(), 2u);
  EXPECT_EQ(window->node().componentsBelow<Vexa::Common::UI::CardImage::View>().size(), 10u);
  EXPECT_FALSE(window->node().find("total")->active());
  press("能力値");
  press("累積能力値");
  EXPECT_TRUE(window->node().find("sum")->active());
  EXPECT_FALSE(window->node().find("tabs")->active());
  press("獲得能力値/スキル");
  EXPECT_EQ(roles(window).size(), 2u);
  press("閉じる");
  frames(20);
  EXPECT_EQ(calls, 1);
}

// ---------------------------------------------------------------- windows without a template of their own

TEST_F(CalendarPartsTest, AWindowFillsWhatItsTemplateHas) {
  // The nodes are put together by hand, without a title. They have to exist before the component
  // is added, because it looks its parts up once in awake.
  auto root = platform::Node::create("window"), bg = platform::Node::create("bg", root);
  auto add = [&](const char* name, const platform::Ref<platform::Node>& parent) {
    return platform::Node::create(name, parent);
  };
  auto body = add("root", bg);
  add("txt01", body)->add<platform::Text>();
  add("txt03", body)->add<platform::Text>();
  auto place = add("bg", body);
  auto close = add("btn01", bg)->add<platform::Button>();
  auto window = root->add<ChapterInfoWindow>();
  // Lets start run, which hides the condition's background. It must come before condition(), whose
  // text it would otherwise blank.
  frames(1);
  EXPECT_FALSE(place->active());
  window->title("?");  // it has none
  window->content("内容");
  window->condition("条件");
  EXPECT_EQ(textAt(*root, "bg/root/txt01"), "内容");
  EXPECT_TRUE(place->active());
  // Registered twice on purpose: the second call replaces the first, so one click counts once.
  window->closeButtonCallback(counts());
  window->closeButtonCallback(counts());
  close->click();
  EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace Vexa::Scenes::Training::Calendar
