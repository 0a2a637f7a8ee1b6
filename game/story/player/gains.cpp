#include "game/story/player/gains.h"

#include <algorithm>

#include "game/lesson/daily_result_view.h"
#include "game/lesson/effect_skill_list.h"
#include "game/lesson/lesson_frame.h"
#include "game/story/engine/script_engine.h"
#include "game/training/common/auto_play.h"
#include "game/training/common/handover.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/training/resource_db.h"

namespace Vexa::Scenes::Drama {

using Common::UI::CommonButton::ButtonView;
using platform::Callback;
using platform::Ref;
using Day = Training::Event::HandOver;
using LessonRow = ::HttpRequest::Adv::SvAdvLessonCharaSelect;
using ResourceDB = Training::Scene::ResourceDB;

namespace {

bool isAnythingNew(const ::HttpRequest::Adv::ChapterEventEndResponse& day) {
  return !day.up_param.empty() ||
         std::ranges::any_of(day.cond_list, [](auto& idol) { return idol && idol->old_cond != idol->cond; });
}

template <class Each>
void eachLessonOf(const ::HttpRequest::Records<LessonRow>& lessons, int idol, Each each) {
  for (auto& lesson : lessons)
    if (lesson && lesson->chara_id == idol) each(*lesson);
}

// The lesson's own gauge rises on the panel.
void lendGauge(const Ref<DailyResultView>& panel, const LessonFrame& frame) {
  auto gauge = frame.getLessonTop()->view_goal_param;
  if (gauge) panel->AddObj(&gauge->node());
  panel->SetGoalParam(gauge, Day::res ? Day::res->mgm_border : nullptr);
  int score = 0;
  if (Day::res && Day::res->data && Day::res->data->lesson)
    eachLessonOf(Day::res->data->lesson->chara_list, frame.ChoiceCharaID(),
                 [&](auto& lesson) { score = lesson.score; });
  panel->StartScoreAnimation(score);
}

// Its places for buttons hold the way on, and the photo skills that have worked.
void lendButtons(const Ref<DailyResultView>& panel, ScriptEngine& engine, Callback<> next) {
  using QRVFW::uGUI::Manager;
  auto top = engine.lessonFrame->getLessonTop();
  int idol = engine.lessonFrame->ChoiceCharaID();
  ResourceDB::Create();
  panel->DisableEndButton();

  auto onButton = Manager::Create<ButtonView>("Prefabs/UI/Common/ui_btn_main_blue",
                                              {.root = top->ui_btn_lesson_bonus_r, .group = "Event"});
  onButton->Setup("次へ", std::move(next));
  panel->AddObj(top->ui_btn_lesson_bonus_r);

  std::size_t skills = 0;
  eachLessonOf(engine.lessonCharaSelect, idol, [&](auto& lesson) {
    for (auto& card : lesson.card_list) skills += card ? card->skill_id.size() : 0;
  });
  auto skillButton = Manager::Create<ButtonView>("Prefabs/UI/Lesson/ui_btn_lesson_bonus",
                                                 {.root = top->ui_btn_main_blue, .group = "Event"});
  if (skillButton) {
    skillButton->SetAct(platform::Callback<>(&engine, [&engine, idol] {
      Result::EffectSkillList::View::Create(engine.lessonCharaSelect, {}, idol);
    }));
    skillButton->SetMultiTwoLineLabel("発動スキル", "x" + std::to_string(skills));
    skillButton->button()->setInteractable(skills > 0 &&
                                           !Training::ADVAutoPlayManager::Instance().isAutoPlay);
  }
  panel->AddObj(top->ui_btn_main_blue);
}

}  // namespace

void ShowGains(ScriptEngine& engine, const ::HttpRequest::Adv::ChapterEventEndResponse& day,
               Callback<> done) {
  auto panel = isAnythingNew(day) ? DailyResultView::Create(true) : nullptr;
  if (!panel) return done();
  panel->SetData(day.up_param, day.cond_list);
  panel->isBonus(Day::HasBonusItem());
  panel->StartEntry({&engine, [panel, done] {
                       panel->ReturnItem();
                       panel->node().remove();
                       done();
                     }});
  if (!engine.lessonFrame || !engine.lessonFrame->getLessonTop()) return;
  lendGauge(panel, *engine.lessonFrame);
  if (engine.lessonCharaSelect.empty()) return;
  lendButtons(panel, engine, {&engine, [&engine, panel, done] {
                                panel->ReturnItem();
                                panel->DestroyItem();
                                panel->node().remove();
                                engine.lessonCharaSelect = {};
                                ResourceDB::Close();
                                done();
                              }});
}

}  // namespace Vexa::Scenes::Drama
