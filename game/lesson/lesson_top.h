#pragma once

#include "game/lesson/goal_gauge.h"

namespace Vexa::Scenes::Drama::Lesson::Top {

// The idols to choose from, with the places of the buttons below them.
class View final : public platform::Component {
 public:
  FIELDS(ui_btn_lesson_bonus_r, ui_btn_main_blue)
  platform::Ref<platform::Node> ui_btn_lesson_bonus_r, ui_btn_main_blue;
  platform::Ref<GoalParam::View> view_goal_param;
};

}  // namespace Vexa::Scenes::Drama::Lesson::Top
