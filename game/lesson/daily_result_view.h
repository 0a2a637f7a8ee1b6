#pragma once

#include <vector>

#include "game/api/play/event_end.h"
#include "game/data/prize_data.h"
#include "game/lesson/goal_gauge.h"

namespace Vexa::Scenes::Drama {

// What a day brought, over the story: one page for each call of SetData. It goes on with a tap; the caller
// then removes it.
class DailyResultView final : public platform::Component {
 public:
  static constexpr std::size_t IDOLSKILLUP_MAX = 5;
  using Skills = std::vector<platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>>;

  // None when there is no such template; callers go on without it.
  static platform::Ref<DailyResultView> Create([[maybe_unused]] bool enableLetterBox) { return {}; }

  void SetData(const ::HttpRequest::Records<::HttpRequest::Adv::SvAdvCharaUpParam>&,
               const ::HttpRequest::Records<::HttpRequest::Adv::SvAdvMgmConditionUp>&) {}
  void SetData(const PrizeData::List&) {}
  void SetData(const Skills&) {}
  void isBonus(bool) {}
  void StartEntry(platform::Callback<> ended) { ended(); }
  void DisableEndButton() {}

  // Objects of other screens that show above the blur until they are given back.
  void AddObj(const platform::Ref<platform::Node>&) {}
  void ReturnItem() {}
  void DestroyItem() {}
  void SetGoalParam(const platform::Ref<Lesson::GoalParam::View>&, const Lesson::GoalParam::View::Border&) {}
  void StartScoreAnimation(int) {}
};

}  // namespace Vexa::Scenes::Drama
