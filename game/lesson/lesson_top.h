#pragma once

#include "game/lesson/cell_chara.h"
#include "game/ui/training/goal_gauge.h"
#include "platform/ui/layout.h"

namespace Vexa::Scenes::Drama::Lesson::Top {

// The candidates side by side, what the lesson raises, who joins in, and how the choice would help the
// chapter.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, pair_base, pair_name, pair_img, pair_state, select_chara_base, select_chara_arrow_l,
         select_chara_arrow_r, goal_param_base, up_param_base, up_param_frame, param_sprite,
         ui_btn_lesson_bonus_l, ui_btn_lesson_bonus_r, ui_btn_main_blue, cell)
  using NodeRef = platform::Ref<platform::Node>;
  using Gauge = GoalParam::View;
  using Cell = platform::Ref<CellChara::View>;
  using Idol = platform::Shared<const ::HttpRequest::Chara::SvCharaBase>;

  // `ended` comes when it has come in, or gone.
  void Entry(platform::Callback<> ended);
  void Out(platform::Callback<> ended);
  // Only the panel with the chapter's goal.
  void EntryGoalInfo(platform::Callback<> ended);
  void OutGoalInfo(platform::Callback<> ended);

  // They are told the cell's place.
  void SetSelectFrame(const std::vector<ChoiceCharaData>& candidates, platform::Callback<int> select_act,
                      platform::Callback<int> detail_act);
  void ResetLayout() { platform::rebuildLayout(*select_chara_base); }
  void SetStatus(int lessonType);
  // Without a partner the panel is hidden.
  void SetPair(const Idol& idol, const std::string& rate);

  // ---- the chapter's goal; without a border there is none

  void SetGoalParam(const Gauge::Border& border);
  void SetGoalPredict(int score);
  void SetGoalPredict(const Gauge::Border& border);
  void SetGoalRecommend(int score);
  void StartScoreAnimation(int score);

  // ---- its parts

  Cell GetSelectFrame(int index) const;
  Cell GetFrameByCharaId(int id) const;
  const platform::Ref<Gauge>& getGoalParam() const { return _view_goal_param; }
  // Places for the buttons of others.
  const NodeRef& getArrowRootL() const { return ui_btn_lesson_bonus_l; }
  const NodeRef& getArrowRootR() const { return ui_btn_lesson_bonus_r; }
  const NodeRef& getMainButtonRoot() const { return ui_btn_main_blue; }

  void awake() override { node().setActive(false); }

 private:
  void leave(const char* trigger, platform::Callback<> ended);

  platform::Ref<platform::Animator> root_anim;
  NodeRef pair_base, select_chara_base, select_chara_arrow_l, select_chara_arrow_r, goal_param_base,
      up_param_base, up_param_frame, ui_btn_lesson_bonus_l, ui_btn_lesson_bonus_r, ui_btn_main_blue;
  platform::Ref<platform::Text> pair_name, pair_state;
  platform::Ref<platform::RawImage> pair_img;
  std::vector<std::shared_ptr<platform::Sprite>> param_sprite;  // by the parameter's number
  NodeRef cell;                                                 // what the cells are copied from

  std::vector<Cell> _view_cell_chara;
  platform::Ref<Gauge> _view_goal_param;
};

}  // namespace Vexa::Scenes::Drama::Lesson::Top
