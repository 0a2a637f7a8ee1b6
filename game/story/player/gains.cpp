/*
 * Decides whether a day's reply holds anything to show and, if so, builds the result panel and
 * hands control back through `done`. After a lesson the panel borrows the gauge and button places
 * of the lesson's view, and the learner's own row is left out. engine.lessonCharaSelect marks such
 * a lesson and feeds the skill count and the skill list, so it must stay filled until the panel
 * has closed. The closing callback gives things back, clears that list and only then calls `done`.
 */
#include "game/story/player/gains.h"

#include <algorithm>

#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/handover.h"
#include "game/lesson/daily_result_view.h"
#include "game/lesson/effect_skill_list.h"
#include "game/lesson/lesson_frame.h"
#include "game/lesson/parameter_up.h"
#include "game/story/engine/script_engine.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/training/resource_db.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Drama {

using Common::UI::CommonButton::ButtonView;
using platform::Callback;
using platform::Ref;
using Day = Training::Event::HandOver;
using LessonRow = ::HttpRequest::Adv::SvAdvLessonCharaSelect;
using ResourceDB = Training::Scene::ResourceDB;

namespace {

// Empty entries are dropped too: for learner 3, rows for 3, 5 and null leave only 5.
DailyResultView::ParamUps allBut(int learner, const DailyResultView::ParamUps& ups) {
  DailyResultView::ParamUps others(0);
  for (auto& up : ups)
    if (up && up->chara_id != learner) others.push_back(up);
  return others;
}
// Rows whose condition stayed the same don't count, so a list full of them opens no panel by
// itself.
bool isChanged(const DailyResultView::ConditionUps& conditions) {
  return std::ranges::any_of(conditions, [](auto& idol) { return idol && idol->old_cond != idol->cond; });
}

// Calls `each` for every row of the idol, not just the first. The score below thus ends up as the
// last row's, while the skills add up over all rows.
template <class Each>
void eachLessonOf(const ::HttpRequest::Records<LessonRow>& lessons, int idol, Each each) {
  for (auto& lesson : lessons)
    if (lesson && lesson->chara_id == idol) each(*lesson);
}

// The lesson's own gauge rises on the panel.
void lendGauge(const Ref<DailyResultView>& panel, const LessonFrame& frame) {
  auto gauge = frame.getLessonTop()->getGoalParam();
  if (gauge) panel->AddObj(gauge->node().parent());
  // Without a gauge the panel is still told so, with null, and without a day's data there is no
  // border and the score stays 0.
  panel->SetGoalParam(gauge, Day::res ? Day::res->mgm_border : nullptr);
  int score = 0;
  if (Day::res && Day::res->data && Day::res->data->lesson)
    eachLessonOf(Day::res->data->lesson->chara_list, frame.ChoiceCharaID(),
                 [&](auto& lesson) { score = lesson.score; });
  panel->StartScoreAnimation(score);
}

// A lesson's view lends its places for buttons, which move below the panel.
void lend(const Ref<DailyResultView>& panel, const Ref<platform::Node>& place, float x) {
  constexpr float kY = -290;
  panel->AddObj(place);
  place->setLocalPosition({x, kY, 0});
}

// The way on, and the photo skills that have worked.
void lendButtons(const Ref<DailyResultView>& panel, ScriptEngine& engine) {
  using QRVFW::uGUI::Manager;
  constexpr float kNext = 470, kSkills = 170;
  auto top = engine.lessonFrame->getLessonTop();
  int idol = engine.lessonFrame->ChoiceCharaID();
  // Paired with ResourceDB::Close in the closing callback of ShowGains. Both depend on isLesson,
  // so keep the two conditions alike.
  ResourceDB::Create();
  // The panel's own button gives way to the one made below, which calls OnEnd in its stead.
  panel->DisableEndButton();

  auto onButton = Manager::Create<ButtonView>("Prefabs/UI/Common/ui_btn_main_blue",
                                              {.root = top->getArrowRootR(), .group = "Event"});
  onButton->Setup("次へ", {panel.get(), [panel] {
                             Util::Sound::Player::PlayOk();
                             panel->OnEnd();
                           }});
  lend(panel, top->getArrowRootR(), kNext);

  std::size_t skills = 0;
  eachLessonOf(engine.lessonCharaSelect, idol, [&](auto& lesson) {
    // Counts skills, not cards: cards with 2 skills, none at all (null) and 1 skill give "x3".
    for (auto& card : lesson.card_list) skills += card ? card->skill_id.size() : 0;
  });
  // With no skill at work the second place isn't lent and stays with the lesson's view.
  if (skills == 0) return;
  auto skillButton = Manager::Create<ButtonView>("Prefabs/UI/Lesson/ui_btn_lesson_bonus",
                                                 {.root = top->getMainButtonRoot(), .group = "Event"});
  if (skillButton) {
    skillButton->SetAct(platform::Callback<>(&engine, [&engine, idol] {
      // Reads the rows when tapped, not now, which is why they are emptied only as the panel
      // closes.
      Result::EffectSkillList::View::Create(engine.lessonCharaSelect, {}, idol);
    }));
    skillButton->SetMultiTwoLineLabel("発動スキル", "x" + std::to_string(skills));
    // During automatic play the button shows the count but can't be tapped.
    skillButton->button()->setInteractable(!Training::ADVAutoPlayManager::Instance().isAutoPlay);
  }
  lend(panel, top->getMainButtonRoot(), kSkills);
}

void flashUp(int card, const Ref<platform::Node>& above) {
  auto photo = QRVFW::uGUI::Manager::Create<UI::ParameterUpCard>(
      "Prefabs/UI/Adv/ui_parameter_up_card", {.root = above, .group = ScriptEngine::GroupName});
  if (photo) photo->SetObject(platform::Templates::get("Prefabs/UI/Adv/piece/photo_flash"), card);
}

}  // namespace

void ShowGains(ScriptEngine& engine, const ::HttpRequest::Adv::ChapterEventEndResponse& day, Callback<> done,
               int choiceCard) {
  // Zero means no photo. The flash comes even if no panel follows.
  if (choiceCard != 0) flashUp(choiceCard, &engine.node());
  auto top = engine.lessonFrame ? engine.lessonFrame->getLessonTop() : nullptr;
  // A lesson's view alone isn't enough: without rows the reply is shown in full, learner included.
  bool isLesson = top && !engine.lessonCharaSelect.empty();
  auto ups = isLesson ? allBut(engine.lessonFrame->ChoiceCharaID(), day.up_param) : day.up_param;
  // After a lesson in which only the learner grew and no condition changed, `ups` is empty and no
  // panel is made.
  auto panel = !ups.empty() || isChanged(day.cond_list) ? DailyResultView::Create(true) : nullptr;
  if (!panel) {
    engine.lessonCharaSelect = {};
    return done();
  }
  panel->SetData(ups, day.cond_list);
  panel->isBonus(Day::HasBonusItem());
  // Runs when the panel ends. ReturnItem comes before the panel's node is removed, so what was
  // lent isn't removed with it, and `done` comes last because it may move the story on.
  panel->StartEntry({&engine, [&engine, panel, done, isLesson] {
                       panel->ReturnItem();
                       if (isLesson) {
                         panel->DestroyItem();
                         engine.lessonCharaSelect = {};
                         ResourceDB::Close();
                       }
                       panel->node().remove();
                       done();
                     }});
  // The gauge needs only the lesson's view; the buttons also need its rows.
  if (top) lendGauge(panel, *engine.lessonFrame);
  if (isLesson) lendButtons(panel, engine);
}

}  // namespace Vexa::Scenes::Drama
