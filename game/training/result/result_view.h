#pragma once

#include "game/common/event_receiver.h"
#include "game/training/result/goal_row.h"
#include "game/training/result/idol_panel.h"
#include "game/training/result/producer_panel.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::Training::ChapterResult {

// The three pages of a chapter's result, with the best idol beside them: the rank with the chapter's goals,
// the producer, and the idols. The scene turns them.
class View final : public platform::Component {
 public:
  FIELDS(AnimRoot, CharacterSet, RankChapterSet, LevelEpisodeSet, AcquisitionParameterSet, nullButtonSpBlue,
         _playerLevelEpisodeView, _parameterSkillView, _idolView, goalParam, chapterFailedInfo, clearedInfo,
         sprManager)
  using Missions = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvConditionInfo>;

  void SetViewInit(const std::string& title, const std::string& subTitle);

  // ---- animations; `ended` is called once, `event` with each number that the animation sends

  void SetAnimTrigger(std::string_view trigger, platform::Callback<> ended = {},
                      platform::Callback<int> event = {});
  void ResetAnimTrigger(std::string_view trigger) { AnimRoot->resetTrigger(trigger); }
  void CleanAnimAction() { mainAnimEventReceiver->Clean(); }
  // While nobody can be seen, `change` puts another idol there.
  void ChangeIdol(platform::Callback<> change);

  // ---- the first page

  void SetClearRank(int rank);
  void enableChapterFailedInfo(bool shown) { chapterFailedInfo->setActive(shown); }
  void SetMissionParamSet(int chapter, const Missions& missions);
  void SetMissionGoal(const Missions& missions);  // lets them count
  bool isGoalParamEnd = false;
  void skipGoalParam();

  // ---- its parts

  const platform::Ref<PLevelEpisodeView>& playerLevelEpisodeView() const { return _playerLevelEpisodeView; }
  const platform::Ref<ParameterSkillView>& parameterSkillView() const { return _parameterSkillView; }
  const platform::Ref<IdolView>& idolView() const { return _idolView; }
  const platform::Ref<platform::Button>& buttonNext() const { return bottomNextEventButton; }
  const platform::Ref<platform::Button>& buttonDetail() const { return detailConfirmButton; }
  void SetNextButton(platform::Callback<> tapped) { onClickNextScene = std::move(tapped); }

  void awake() override;
  void start() override;
  void update() override { updateGoalParam(); }
  void destroy() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  using ButtonView = Vexa::Common::UI::CommonButton::ButtonView;
  void updateGoalParam();
  void hideGoals();
  platform::Callback<> onClickNextScene;

  platform::Ref<platform::Animator> AnimRoot;
  platform::Ref<Vexa::Common::Animation::EventReceiver> mainAnimEventReceiver;
  NodeRef CharacterSet, RankChapterSet, LevelEpisodeSet, AcquisitionParameterSet, nullButtonSpBlue,
      chapterFailedInfo, clearedInfo;
  platform::Ref<PLevelEpisodeView> _playerLevelEpisodeView;
  platform::Ref<ParameterSkillView> _parameterSkillView;
  platform::Ref<IdolView> _idolView;
  std::vector<GoalParam> goalParam;
  bool isLaidOut = false;  // the goals; until then all rows are hidden
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
  platform::Ref<ButtonView> next_, detail_;
  platform::Ref<platform::Button> bottomNextEventButton, detailConfirmButton;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
