/*
 * Checks the rules of AUTO with small hand-made scripts and records, and the settings window with
 * real presses. The rules need no screen: first() and last() take the place of chance, and the
 * dice is given as a number, so each expected idol or answer can be worked out by hand. The
 * window's test runs on a screen with its own data folder, and ends by making the settings load
 * again to see what was stored.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/training/calendar/autoplay/auto_rules.h"
#include "game/training/calendar/autoplay/settings_window.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Scenes::Training::Calendar {
namespace {

using namespace ::HttpRequest::Adv;
using testing::ElementsAre;

template <class T>
platform::Shared<T> shared(T value) {
  return std::make_shared<T>(std::move(value));
}
// Fixed picks for the lowest and the highest place, which show the two ends of what chance could
// give.
int first(int) { return 0; }
int last(int count) { return count - 1; }

// ---------------------------------------------------------------- days

TEST(AutoRulesTest, ADayPassesOnlyAsFarAsThePlayerAllows) {
  // Fields are separated by tabs and lines by line breaks. "Lesson" with a capital must be
  // recognised as well.
  constexpr const char *kTalk = "text\tこんにちは", *kLesson = "Lesson", *kStage = "text\t本番\nminigame",
                       *kChoice = "text\t?\nchoicetext\tA\t\t\t7\nchoicetext\tB\t\t\t9",
                       *kWays = "text\t?\nswitch\tkey\ttag_a\t1\t31\tkey\ttag_b\t2\t32";
  using Allowed = AutoRules::Allowed;
  struct Case {
    const char* script;
    Allowed allowed;
    bool passes;
    platform::Array<int> seenWays{};
  };
  // The ways 31 and 32 fail when only 31 was seen, pass when both were, in either order, and pass
  // unseen once unread days are allowed. A lesson stays closed without its own permission, and the
  // stage's minigame stops a day with everything allowed.
  for (auto& [script, allowed, passes, seen] : {
           Case{kTalk, {.days = true}, true},
           Case{kTalk, {.lessons = true}, false},
           Case{kLesson, {.lessons = true}, true},
           Case{kLesson, {.days = true, .choices = true, .unread = true}, false},
           Case{kStage, {true, true, true, true}, false},
           Case{kChoice, {.days = true}, false},
           Case{kChoice, {.days = true, .choices = true}, true},
           Case{kWays, {.days = true}, false, std::vector{31}},
           Case{kWays, {.days = true}, true, std::vector{32, 31}},
           Case{kWays, {.days = true, .unread = true}, true},
       }) {
    SvAdvChapterEvent day;
    day.read = shared(SvAdvReadBlock{.swt = seen});
    EXPECT_EQ(AutoRules::CanSkip(DayScript(script), day, allowed), passes) << script;
  }
}

TEST(AutoRulesTest, AnswersAsBeforeElseWithTheFirstAnswer) {
  // The first choice offers 7 and 8 on one line, the second offers 9.
  DayScript script("text\t?\nchoicetext\tA\t\t\t7\tB\t\t\t8\ntext\t!\nchoicetext\tC\t\t\t9");
  SvAdvChapterEvent day;
  // Nothing has been read yet, so the first answer of the last choice counts.
  EXPECT_EQ(AutoRules::Answer(script, day, last), 9);
  day.read = shared(SvAdvReadBlock{.cho = std::vector{7, 8}});
  // Two answers were given before, and last(2) is place 1, which holds 8.
  EXPECT_EQ(AutoRules::Answer(script, day, last), 8);
  // Earlier answers don't matter if the script has no choice.
  EXPECT_EQ(AutoRules::Answer(DayScript("text\t!"), day, last), -1);
}

// ---------------------------------------------------------------- idols

TEST(AutoRulesTest, SendsTheRecommendedTheStrongestOrAnyOtherIdolToALesson) {
  // The gain is the second of two values, so it is the sum over up_param that has to count.
  auto idol = [](int id, int score, int gain, bool excluded = false) {
    return shared(SvAdvLessonCharaSelect{
        .chara_id = id, .up_param = std::vector{0, gain}, .score = score, .exclusion = excluded});
  };
  AutoRules::Candidates idols(0);
  // An empty list must give -1 even for a dice of 0, which would otherwise ask for the recommended
  // idol.
  EXPECT_EQ(AutoRules::LessonIdol(idols, 0, first), -1);
  // Idol 1 has the best score and gain, but is excluded and must not turn up in any result.
  for (auto& one : {idol(1, 900, 90, true), idol(2, 50, 20), idol(3, 50, 10), idol(4, 10, 30), idol(5, 1, 1)})
    idols.push_back(one);
  // Idols 2 and 3 both score 50 without photos, so the earlier one wins.
  EXPECT_EQ(AutoRules::LessonIdol(idols, 0.25f, first), 2);
  // Place 2 holds idol 3, who now has one skill against none.
  idols[2]->card_list.push_back(shared(SvAdvCardEffect{.skill_id = std::vector{8}}));
  EXPECT_EQ(AutoRules::LessonIdol(idols, 0.25f, first), 3) << "as good, and a photo helps her";
  // The gains are 20, 10, 30 and 1, so idol 4 is the strongest.
  EXPECT_EQ(AutoRules::LessonIdol(idols, 0.5f, first), 4);
  // Without the recommended idol 3 and the strongest idol 4, idols 2 and 5 are left: first takes
  // 2, last takes 5.
  EXPECT_EQ(AutoRules::LessonIdol(idols, 1, first), 2);
  EXPECT_EQ(AutoRules::LessonIdol(idols, 1, last), 5);
  // Only the excluded idol 1 remains.
  idols.resize(1);
  EXPECT_EQ(AutoRules::LessonIdol(idols, 1, first), -1) << "nobody can learn";
}

TEST(AutoRulesTest, FillsTheUnitWithTheStrongestWhoAreFree) {
  using Member = AutoRules::Member;
  auto column = [](std::vector<int> idols, int chosen = -1, int deck = -1, bool locked = false) {
    return shared(SvAdvCharaColumn{
        .chara = std::move(idols), .is_lock = locked, .pre_select = chosen, .pre_deck = deck});
  };
  AutoRules::Columns columns(0);
  // The locked column takes no place. From 2, 3 and 4 idol 3 is taken, the next column gets 4, and
  // the one after it finds both taken and stays empty. Idol 5 was selected beforehand with deck 1,
  // and idol 7 would be the sixth, so she is left out.
  for (auto& one : {column({1}, -1, 2), column({9}, -1, -1, true), column({2, 3, 4}), column({3, 4}),
                    column({3, 4}), column({5, 6}, 5, 1), column({7})})
    columns.push_back(one);
  // Idol 2 has no power; among the others the lower id is stronger, 97 for idol 3 and 96 for idol
  // 4.
  auto power = [](int idol) { return idol == 2 ? 0 : 100 - idol; };
  EXPECT_THAT(AutoRules::Unit(columns, power),
              ElementsAre(Member{1, 2}, Member{3, -1}, Member{4, -1}, Member{-1, -1}, Member{5, 1}));
}

// ---------------------------------------------------------------- what it may do

class AutoSettingsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The settings outlive a test, so they are ended here before the next one starts.
  ~AutoSettingsTest() override { EndsWithStart::endAll(); }
  platform::ScratchData folder;
};

TEST_F(AutoSettingsTest, UnreadDaysCanPassOnlyWhereDaysPass) {
  using UI::AutoSettingWindow::AutoSettingCell;
  using Type = ADVAutoPlayManager::AutoPlayType;
  auto& settings = ADVAutoPlayManager::Instance();
  settings.isAutoPlay = true;
  auto window = UI::AutoSettingWindow::View::Create();
  ASSERT_TRUE(window);
  frames(20);
  // Opening the window has switched AUTO off.
  EXPECT_FALSE(settings.isAutoPlay);
  auto rows = window->node().componentsBelow<AutoSettingCell>();
  ASSERT_EQ(rows.size(), 10u);
  auto press = [&](int row, const char* side) {
    rows[row]->node().find(side)->componentBelow<platform::Button>()->click();
  };
  constexpr int kDays = 2, kUnread = 3;
  // Forbidding days must take the permission for unread days with it.
  press(kDays, "off");
  EXPECT_FALSE(settings.getAutoPlayTypeStatus(Type::SKIP_UNREAD_DAILY));
  press(kUnread, "on");
  EXPECT_FALSE(settings.getAutoPlayTypeStatus(Type::SKIP_UNREAD_DAILY)) << "it can't be pressed";
  press(kDays, "on");
  press(kUnread, "on");
  // Pressing "on" for days that are already on must leave the permission for unread ones alone.
  press(kDays, "on");
  EXPECT_TRUE(settings.getAutoPlayTypeStatus(Type::SKIP_UNREAD_DAILY));

  press(0, "off");
  ScreenTest::press("閉じる");
  // Drops the settings in memory, so the next Instance() has to take the value from what was
  // stored.
  EndsWithStart::endAll();
  EXPECT_FALSE(ADVAutoPlayManager::Instance().getAutoPlayTypeStatus(Type::AUTO_SKIP_DRAMA))
      << "it was stored";
}

}  // namespace
}  // namespace Vexa::Scenes::Training::Calendar
