/*
 * Plays lessons through the running game from the choice of an idol to the day's result, then
 * shows the single panels of a result with data made by hand. The story tests work on one shared
 * reply, Day::res: the fixture reads on to a day that has a lesson, and a test may change that
 * reply only before the lesson opens. The panel tests need no story, since they fill each view
 * themselves, show it and take it away before the next.
 */
#include "app/testing/story_game.h"
#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/data/tutorial.h"
#include "game/lesson/bonus_view.h"
#include "game/lesson/daily_result_view.h"
#include "game/lesson/lesson_frame.h"
#include "game/lesson/skill_appeal_get.h"
#include "game/ui/screen/system_bg.h"

namespace {

using namespace ::HttpRequest::Adv;
using Vexa::Scenes::Drama::LessonFrame;

// The first lesson of a chapter, from the choice to the player's reward.
class LessonDayTest : public StoryGame {
 protected:
  // Enters day after day. One without a lesson is read to its end and left for home, so that the
  // next can be entered. The loop stops inside the lesson's day, with its reply in Day::res. It
  // also stops when enterDay() gives zero.
  LessonDayTest() {
    start();
    enterChapter(100201);
    while (enterDay() && !Day::res->data->lesson) read(true), goHome();
  }
  ~LessonDayTest() override { end(); }

  // A picture every half second, until the lesson is over.
  static void film(const std::string& name) {
    // At most 40 pictures, the first at once and the others 15 frames apart. The number has two
    // digits, 07 or 23, so that the files sort in the order they were taken.
    for (int i = 0; i < 40 && frame().IsOpen() && !frame().IsChoiced(); ++i, frames(15))
      shot("lesson_" + name + "_" + std::to_string(i / 10) + std::to_string(i % 10));
  }
  static LessonFrame& frame() { return *engine().lessonFrame; }
  // Reads on until the lesson begins.
  static bool opens() {
    // This runs again on each try of waitsFor, so it taps just what can be tapped at that moment,
    // and neither of the two has to appear.
    for (const char* what : {"text:閉じる", "txt_tap"})  // the news of the home screen, the story
      if (Driver::tappable(what)) taps({what});
    // The player is asked for first, because frame() follows the engine's pointer without a check.
    return player() && frame().IsOpen();
  }
  static bool untilChoice() {
    // The outcome of this wait isn't looked at. If the lesson never opens, the wait for the choice
    // fails too, and that is what the tests assert.
    waitsFor("the title", [] { return opens(); });
    frames(20);
    shot("lesson_title");
    return waitsFor("the choice", [] { return Driver::tappable(learner()).has_value(); });
  }
  // Asks the server anew at each call and adds up all the abilities of that idol, so two calls
  // around a lesson show what it brought. An idol who isn't in the chapter's list gives 0.
  static int abilityOf(int idol) {
    auto home = ask<ChapterHomeRequest>();
    int sum = 0;
    for (auto& member : home->calendar->chara_list)
      if (member->chara[0] == idol)
        for (int value : member->param) sum += value;
    return sum;
  }
};

TEST_F(LessonDayTest, WhoeverIsChosenLearnsWhatWasPromised) {
  ASSERT_TRUE(untilChoice());
  frames(20);
  shot("lesson_choice");
  // This refers into the day's reply and is still read after the lesson, so the reply has to live
  // that long.
  auto& chosen = *Day::res->data->lesson->chara_list[0];
  // Taken before the decision, as the server's numbers change with the lesson. Only sums are
  // compared: with 40 before and gains of 3, 0 and 2, the end has to be 45.
  int before = abilityOf(chosen.chara_id), promised = 0;
  for (int gain : chosen.up_param) promised += gain;
  std::string idol = learner();
  ASSERT_TRUE(taps({idol.c_str()}));
  frames(10);
  shot("lesson_chosen");
  constexpr int kYukata = 800;
  // The costume's id is the idol's id with a 3 behind it, so idol 6 gets 63. It has to be set
  // before the decision, because the wait below looks for the model that follows from it.
  CharaData::getByCharaId(chosen.chara_id)->data->style->equip_costume_id = chosen.chara_id * 10 + 3;
  ASSERT_TRUE(taps({"text:これで決定！"}));
  EXPECT_TRUE(waitsFor("her in what she wears", [] {
    auto place = platform::Node::any("ModelBase");
    auto idol = place ? place->componentBelow<Vexa::Common::SDCharacter>() : nullptr;
    return idol && idol->mModelId == kYukata;
  }));
  // Remembered before the filming. The story has gone on once the engine's number is greater than
  // this.
  int block = engine().SceneNum();
  film("show");
  // She has been seen to gain: nothing tells it again.
  ASSERT_TRUE(waitsFor("the story", [&] {
    // Checked on each try of the wait, so even a panel that shows up briefly on the way to the
    // story is noticed.
    EXPECT_FALSE(Driver::tappable("ui_daily_result") || Driver::tappable("text:次へ"));
    return engine().SceneNum() > block;
  }));
  frames(20);
  shot("lesson_over");
  EXPECT_EQ(abilityOf(chosen.chara_id), before + promised);
  read(true);
  EXPECT_TRUE(comes("Training.Calendar"));
}

TEST_F(LessonDayTest, TheFirstOneIsExplained) {
  constexpr int kFlag = QRVFW::Server::TutorialFlagDef::STEP_ADV_CHAPTER_LESSON_1;
  using Progress = Vexa::Scenes::Tutorial::Manager;
  // Makes the guide new again for a player who may have seen it. Only the list in memory is
  // changed, and this must happen before the lesson opens.
  for (auto& flag : Progress::tutorial_status->flag_list)
    if (flag->id == kFlag) flag->val = 0;
  ASSERT_EQ(Progress::CheckTutorialStatus(kFlag), 0);
  waitsFor("the lesson", [] { return opens(); });
  waitsFor("the guide", [] { return Driver::tappable("ui_tutorial_guide").has_value(); });
  frames(60);
  ASSERT_TRUE(taps({"ui_tutorial_guide"}));
  frames(60);
  shot("lesson_guide");
  // She points at the one in the middle, who is chosen by that tap and decided on by the next.
  auto middle = platform::EventSystem::screenPoint(frame().getLessonTop()->GetSelectFrame(2)->node());
  // The point comes from the frame's own node, so the tap hits the middle one wherever the layout
  // puts her.
  platform::InputFeed::tap(middle);
  frames(30);
  EXPECT_EQ(frame().ChoiceID(), 2);
  ASSERT_TRUE(taps({"text:これで決定！"}));
  // The flag was 0 above, so any other value shows that the guide now counts as done.
  EXPECT_TRUE(waitsFor("the server's word", [] { return Progress::CheckTutorialStatus(kFlag) != 0; }));
}

TEST_F(LessonDayTest, TwoLearnTogetherWithTheHelpOfPhotos) {
  constexpr int kPairDay = 8;
  // The fixture has already entered a day with a lesson, which has to be left before the days can
  // be passed by.
  goHome();
  // A bonus that has come in between leaves no day to begin.
  for (auto next = nextBlock(); !next || next->id != kPairDay; next = nextBlock()) liveDays(1, 0);
  ASSERT_EQ(enterDay(), kPairDay);
  auto& lesson = *Day::res->data->lesson;
  ASSERT_TRUE(lesson.pair);
  // The photos are put into the reply while the lesson is still closed.
  for (auto& idol : lesson.chara_list) {
    // Any photos will do.
    idol->card_list.clear();
    for (auto& owned : CardData::getList()) {
      // Each idol gets the first five cards the player owns, or fewer if there aren't so many.
      // Both get the same ones.
      if (idol->card_list.size() == 5) break;
      auto card = std::make_shared<SvAdvCardEffect>();
      card->card_id = owned->base_data->id;
      for (auto& skill : owned->base_data->skill_list) card->skill_id.push_back(skill->id);
      card->tgt = {idol->chara_id, 8, 9};
      idol->card_list.push_back(card);
    }
  }
  ASSERT_TRUE(untilChoice());
  frames(20);
  std::string idol = learner();
  ASSERT_TRUE(taps({idol.c_str()}));
  frames(10);
  shot("lesson_pair_chosen");
  ASSERT_TRUE(taps({"text:フォト詳細"}));
  frames(20);
  shot("lesson_photos");
  // The window with the photos has to go first, as the decision is made on the screen below it.
  ASSERT_TRUE(taps({"text:閉じる", "text:これで決定！"}));
  film("pair");
  // What the partner has gained is still to be told.
  ASSERT_TRUE(waitsFor("the result", [] { return Driver::tappable("text:次へ").has_value(); }));
  frames(40);
  shot("lesson_partner");
  ASSERT_TRUE(taps({"text:発動スキル"}));
  frames(20);
  shot("lesson_skills");
  ASSERT_TRUE(taps({"text:閉じる", "text:次へ"}));
}

// The other panels of a day, and what fills the screen.
class DayResultTest : public ChapterGame {
 protected:
  DayResultTest() {
    start();
    background = Vexa::Common::UI::SystemBG::View::CreateSimple("Test");
  }
  ~DayResultTest() override { end(); }
  template <class View>
  static void closes(View view, const char* tap, const std::string& name) {
    // A failed assertion leaves only this function. The test goes on with the next panel.
    ASSERT_TRUE(view);
    frames(40);
    shot("lesson_" + name);
    ASSERT_TRUE(taps({tap}));
    frames(20);
    EXPECT_FALSE(Driver::tappable(tap)) << name;
  }
  // Kept so that the test can tell this node from the others when it hides everything else.
  platform::Ref<Vexa::Common::UI::SystemBG::View> background;
};

TEST_F(DayResultTest, EachIsSeenAndClosed) {
  using Panel = Vexa::Scenes::Drama::DailyResultView;
  using Skill = Vexa::Scenes::Drama::UI::SkillAppealGet::View;
  waitsFor("news", [] { return Driver::tappable("text:閉じる").has_value(); });
  taps({"text:閉じる"});
  // Takes the level before and the level after, with 5 as the highest: 4 and 5 is a skill that
  // reaches its top, 0 and 1 one that was not there before.
  auto skill = [](int idol, int id, int old, int lv) {
    auto got = std::make_shared<::HttpRequest::Chara::SvCharaSkillGet>();
    got->old_lv = old;
    got->skill = std::make_shared<::HttpRequest::Chara::SvCharaSkill>();
    got->skill->id = id, got->skill->chara_id = idol, got->skill->lv = lv, got->skill->max_lv = 5;
    return got;
  };
  // The data goes in before the entry starts. The function handed over with it removes the node at
  // the end, which is why closes() then finds nothing to tap.
  auto open = [](auto fill) {
    auto panel = Panel::Create(false);
    fill(*panel);
    panel->StartEntry({panel.get(), [panel] { panel->node().remove(); }});
    return panel;
  };
  constexpr int first = 1, kAppeal = 2;
  closes(open([&](Panel& panel) {
           panel.SetData(Panel::Skills{skill(1, first, 1, 2), skill(6, first + 1, 4, 5)});
         }),
         "ui_daily_result", "skill_page");
  closes(open([&](Panel& panel) { panel.SetData(std::vector{6, 7, 8, 9, 1}); }), "ui_daily_result",
         "unit_page");
  closes(open([&](Panel& panel) {
           PrizeData::List prizes;
           for (int id : {1, 2, 1001, 4001}) {
             auto prize = std::make_shared<::HttpRequest::Util::SvPrizeCore>();
             prize->type = 2, prize->id = id, prize->num = 3;
             prizes.push_back(std::make_shared<PrizeData>(prize));
           }
           panel.SetData(prizes);
           panel.isBonus(true);
         }),
         "ui_daily_result", "item_page");

  // Nothing but the background behind them.
  for (auto* other : std::vector(QRVFW::uGUI::Manager::Root()->children()))
    other->setActive(other == &background->node());
  auto photos = std::make_shared<SvAdvCharaSkillTarget>();
  for (auto& card : CardData::getList())
    if (photos->card_id.size() < 2) photos->card_id.push_back(card->base_data->id);
  auto learned = Skill::Create(skill(6, first, 0, 1), photos, {});
  learned->Play();
  frames(60);
  shot("lesson_skill");
  // No tap ends this view here, so it is removed by hand and doesn't lie under the next picture.
  learned->node().remove();

  auto appeal = std::make_shared<::HttpRequest::Chara::SvCharaLinkSkillGet>();
  appeal->old_lv = 4;
  appeal->skill = std::make_shared<::HttpRequest::Chara::SvCharaLinkSkill>();
  appeal->skill->id = kAppeal, appeal->skill->lv = appeal->skill->max_lv = 5;
  // The same view also tells of an appeal. It gets a title where the skill had its photos.
  auto together = Skill::Create(appeal, "第1話 太鼓のないまつり", {});
  together->Play();
  frames(60);
  shot("lesson_appeal");
  together->node().remove();

  auto boost = std::make_shared<SvAdvBoostInfo>();
  boost->item = {200001, 200002};
  for (int idol : {6, 7, 8})
    boost->cparam.push_back(
        std::make_shared<SvAdvBoostCharaInfo>(idol, ::HttpRequest::Array<int>{0, 10, 10, 10, 10, 10, 10}));
  // The totals are pairs of their own, 1 with 20 and 2 with 10. They are not added up from the
  // idols' lines above.
  boost->total = {std::make_shared<::HttpRequest::Util::SvKV_IntInt>(1, 20),
                  std::make_shared<::HttpRequest::Util::SvKV_IntInt>(2, 10)};
  Vexa::Scenes::Drama::Lesson::Top::BonusView::Create({}, boost, Vexa::Sound::SE::SE_00_0002);
  frames(20);
  shot("lesson_bonus");
  ASSERT_TRUE(taps({"text:合計"}));
  frames(10);
  shot("lesson_bonus_total");
  ASSERT_TRUE(taps({"text:炭谷 燈吾"}));
  frames(10);
  shot("lesson_bonus_idol");
  ASSERT_TRUE(taps({"text:OK"}));
}

}  // namespace
