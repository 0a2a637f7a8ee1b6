#pragma once

#include <vector>

#include "game/api/play/event_end.h"
#include "game/data/prize_data.h"
#include "game/lesson/daily_result_cells.h"
#include "game/ui/training/goal_gauge.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::Drama {

// What a day brought, over the blurred story: one page for each call of SetData. A tap closes it, or the AUTO
// mode; the caller then removes it.
class DailyResultView final : public platform::Component {
 public:
  FIELDS(animator, titleText, paramParentObj, itemParentObj, rootTransform, bonusIcon, letterBoxObj,
         infoLabel)
  static constexpr std::size_t IDOLSKILLUP_MAX = 5;
  enum class DailyResultType : std::int32_t { PramaterUp, ItemGet, SkillLvUp, MemberProduce };
  using Skills = std::vector<platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>>;
  using ParamUps = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvCharaUpParam>;
  using ConditionUps = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvMgmConditionUp>;
  using NodeRef = platform::Ref<platform::Node>;
  using Gauge = Lesson::GoalParam::View;

  // None when there is no such template; callers go on without it.
  static platform::Ref<DailyResultView> Create(bool enableLetterBox);

  // ---- the page

  void SetData(const ParamUps& paramUpList, const ConditionUps& conditionUpList);
  void SetData(const PrizeData::List& prizes);
  void SetData(const Skills& skillList);           // the first IDOLSKILLUP_MAX
  void SetData(const std::vector<int>& idolList);  // of a unit that was put together by itself
  void isBonus(bool on) { bonusIcon->setActive(on); }
  DailyResultType type = DailyResultType::PramaterUp;

  // ---- its course

  void StartEntry(platform::Callback<> ended);
  void Entry(platform::Callback<> ended);
  void Out(platform::Callback<> ended);
  void OnEnd();  // only the first call counts
  // Taps don't close it any more; the AUTO mode still does.
  void DisableEndButton();

  // ---- objects of other screens that show above the blur until they are given back

  void AddObj(const NodeRef& obj);
  void ReturnItem();
  void DestroyItem();
  // Without a border nothing happens.
  void SetGoalParam(const platform::Ref<Gauge>& gauge, const Gauge::Border& border);
  void StartScoreAnimation(int score);

  void awake() override;
  void start() override;
  void destroy() override;

 private:
  struct ObjectHang {
    NodeRef baseTransform, Obj;
  };
  void begin(DailyResultType page, const char* title);
  void placeFacesInARow();
  void enlarge(std::size_t rows);  // a few are shown larger
  void SetAutoClose();
  static platform::Routine closeAfter(platform::Ref<DailyResultView> panel, float seconds);

  platform::Ref<platform::Animator> animator;
  platform::Ref<platform::Text> titleText;
  NodeRef paramParentObj, itemParentObj, rootTransform, bonusIcon, letterBoxObj;
  platform::Ref<DailyResultInfoLabel> infoLabel;

  std::vector<ObjectHang> disableBlurObject;
  platform::Ref<Gauge> _view_goal_param;
  platform::Callback<> cbEnd;
  bool isAlreadyOut = false, blurs_ = false;
};

}  // namespace Vexa::Scenes::Drama
