/*
 * Shows the candidates in a row, the partner, the parameters a lesson raises and the gauge of the
 * chapter's goal. Entrances and exits go through PlayOnce on one animator, which has separate
 * triggers for the whole view and for the goal info, so the goal can return without the
 * candidates. The frames report taps by their place in the list given to SetSelectFrame. The gauge
 * exists only after SetGoalParam has been given a border, and until then the methods for scores do
 * nothing.
 */
#include "game/lesson/lesson_top.h"

#include <algorithm>

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/lesson/play_once.h"

KNOWN(Vexa::Scenes::Drama::Lesson::Top::View)

namespace Vexa::Scenes::Drama::Lesson::Top {

using platform::Callback;

// ---------------------------------------------------------------- how it comes and goes

void View::Entry(Callback<> ended) {
  // An exit leaves the node inactive, so it has to be switched on before the animation can be
  // seen.
  node().setActive(true);
  root_anim->setTrigger("entry_goalinfo");
  PlayOnce(root_anim, "entry", std::move(ended));
  for (auto& idol : _view_cell_chara) idol->Entry();
}

void View::EntryGoalInfo(Callback<> ended) {
  // Makes the node active itself, since it is called after Out has hidden the whole view.
  node().setActive(true);
  PlayOnce(root_anim, "entry_goalinfo", std::move(ended));
}

void View::Out(Callback<> ended) {
  root_anim->setTrigger("out_goalinfo");
  leave("out", std::move(ended));
}
void View::OutGoalInfo(Callback<> ended) { leave("out_goalinfo", std::move(ended)); }

void View::leave(const char* trigger, Callback<> ended) {
  // The node stays active until the exit has played to its end. The caller's callback runs before
  // it is switched off.
  PlayOnce(root_anim, trigger, {this, [this, ended = std::move(ended)] {
                                  ended();
                                  node().setActive(false);
                                }});
}

// ---------------------------------------------------------------- the candidates

void View::SetSelectFrame(const std::vector<ChoiceCharaData>& candidates, Callback<int> select_act,
                          Callback<int> detail_act) {
  // The list is emptied before the old frames are removed, so it never holds a frame that is gone.
  for (auto& old : std::exchange(_view_cell_chara, {}))
    if (old) old->node().remove();
  for (int index = 0; auto& candidate : candidates) {
    auto made = QRVFW::uGUI::Manager::Create<CellChara::View>(
        cell, {.root = select_chara_base, .name = "idol_" + std::to_string(candidate.CharaId)});
    if (!made) return;
    made->SetStatus(candidate, index);
    // The index is copied into each callback; a reference would see the loop's later values.
    made->SelectBtn()->onClick().add({this, [select_act, index] { select_act(index); }});
    if (made->InfoBtn()) made->InfoBtn()->onClick().add({this, [detail_act, index] { detail_act(index); }});
    _view_cell_chara.push_back(made);
    ++index;
  }
  ResetLayout();
  for (auto& arrow : {select_chara_arrow_l, select_chara_arrow_r}) arrow->setActive(false);
}

View::Cell View::GetSelectFrame(int index) const {
  // A negative index becomes a huge number in this conversion and gets an empty cell, like one
  // past the end. Callers may therefore ask with -1.
  auto place = static_cast<std::size_t>(index);
  return place < _view_cell_chara.size() ? _view_cell_chara[place] : Cell();
}

// Searches by the idol's id, which differs from her place: in a row of 5, 3, 1, 2, 4 idol 2 is at
// place 3.
View::Cell View::GetFrameByCharaId(int id) const {
  auto found =
      std::ranges::find_if(_view_cell_chara, [id](auto& idol) { return idol && idol->charaId() == id; });
  return found == _view_cell_chara.end() ? Cell() : *found;
}

// ---------------------------------------------------------------- the lesson

void View::SetStatus(int lessonType) {
  auto type = Context::data().basedata()->GetLessonTypeBase(lessonType);
  // Values of 0,3,0,0,0,1,0 give two icons, for 1 and 5. An unknown type gives none, and
  // parameters without a sprite are left out.
  for (std::size_t param = 0; type && param < std::min(type->para.size(), param_sprite.size()); ++param) {
    if (type->para[param] <= 0) continue;
    auto icon = QRVFW::uGUI::Manager::Create(up_param_frame, {.root = up_param_base});
    icon->component<platform::Image>()->setSprite(param_sprite[param]);
    icon->setActive(true);
  }
  // This frame is only the pattern for the copies, which are switched on one by one.
  up_param_frame->setActive(false);
}

void View::SetPair(const Idol& idol, const std::string& rate) {
  pair_base->setActive(idol != nullptr);
  if (!idol) return;
  std::string name = idol->name;
  std::ranges::replace(name, ' ', '\n');  // the panel is narrow
  pair_name->setText(name);
  pair_state->setText("×" + rate + "倍");
  Util::Loader::Manager::LoadTexture("img_chara_" + idol->alias + "_s_00_0.png", "Lesson", pair_img);
}

// ---------------------------------------------------------------- the chapter's goal

void View::SetGoalParam(const Gauge::Border& border) {
  goal_param_base->setActive(border != nullptr);  // the prologue has no goal
  // The gauge is made for the first border and used again for later ones. A null border afterwards
  // only hides it.
  if (border && !_view_goal_param) _view_goal_param = Gauge::Create(goal_param_base);
  if (!_view_goal_param) return;
  if (border) _view_goal_param->SetSvData(border);
  _view_goal_param->node().setActive(border != nullptr);
}

void View::SetGoalPredict(int score) {
  if (_view_goal_param) _view_goal_param->SetPredictScore(score);
}
// Turns the border into a score first; without one the last prediction stays.
void View::SetGoalPredict(const Gauge::Border& border) {
  if (border) SetGoalPredict(Gauge::getScore(*border));
}
void View::SetGoalRecommend(int score) {
  if (_view_goal_param) _view_goal_param->SetReccomendedScore(score);
}

void View::StartScoreAnimation(int score) {
  if (!_view_goal_param) return;
  // The recommended mark belongs to the choice and goes before the real score climbs.
  _view_goal_param->SetActiveRecomendedMark(false);
  _view_goal_param->StartScoreAnimation(score);
}

}  // namespace Vexa::Scenes::Drama::Lesson::Top
