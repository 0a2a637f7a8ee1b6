/*
 * Fills the first result page with its rank and goal rows, wires the two buttons, and hands
 * animation ends and events to callbacks. awake builds the buttons and the event receiver that the
 * other methods use, so it has to run before them. SetMissionParamSet lays the goal rows out,
 * SetMissionGoal starts them, and updateGoalParam raises isGoalParamEnd once they are all finished
 * or disabled. Layout and start both skip null missions, so they need the same list to agree on
 * the rows.
 */
#include "game/training/result/result_view.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/training/condition_info.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::View)

namespace Vexa::Scenes::Training::ChapterResult {

using platform::Callback;
using QRVFW::uGUI::Manager;
using HeadTitle = Vexa::Common::UI::HeadTitle::Manager;

void View::awake() {
  mainAnimEventReceiver = Vexa::Common::Animation::EventReceiver::Of(AnimRoot);
  next_ = Manager::Create<ButtonView>("Prefabs/UI/Common/ui_btn_sp_blue", {.root = nullButtonSpBlue});
  bottomNextEventButton = next_->button();
  detail_ = Manager::Create<ButtonView>("Prefabs/UI/Common/ui_btn_m_white",
                                        {.root = node().find("anim_root/null_ui_btn_m_white")});
  detailConfirmButton = detail_->button();
  // The handler reads onClickNextScene at the tap, so SetNextButton may still set or replace it
  // after awake.
  bottomNextEventButton->onClick().add({this, [this] {
                                          onClickNextScene();
                                          Util::Sound::Player::PlayOk();
                                        }});
  _parameterSkillView->chapterResultView = this;
}

void View::start() {
  next_->component<Vexa::Common::UI::CommonButton::SpButtonView>()->animator()->setTrigger("entry");
  for (auto& goal : goalParam) goal.Init();
}

void View::destroy() { HeadTitle::Dispose(); }

void View::SetViewInit(const std::string& title, const std::string& subTitle) {
  constexpr int kHelp = 14;
  constexpr float kWidth = 454;
  HeadTitle::Create({.title = title, .info = subTitle, .help_id = kHelp, .width = kWidth});
  HeadTitle::Start();
  next_->SetOneLineLabel("NEXT");
  detail_->SetOneLineLabel("詳細確認");
}

// ---------------------------------------------------------------- animations

void View::SetAnimTrigger(std::string_view trigger, Callback<> ended, Callback<int> event) {
  // An empty ended or event leaves the handler of an earlier call in place. Both are set before
  // the trigger so that nothing the animation sends is missed.
  if (ended)
    mainAnimEventReceiver->onEnd = {this, [this, ended = std::move(ended)](int) {
                                      // Cleared before the call, because ended may register a new
                                      // onEnd through SetAnimTrigger, which a later reset would
                                      // wipe out.
                                      mainAnimEventReceiver->onEnd = nullptr;
                                      ended();
                                    }};
  if (event) mainAnimEventReceiver->onEvent = std::move(event);
  AnimRoot->setTrigger(trigger);
}

void View::ChangeIdol(Callback<> change) {
  // The first event after idol_out, whatever its number, makes the swap. Its handler is removed
  // first, so events of idol_entry don't call change again.
  SetAnimTrigger("idol_out", {}, {this, [this, change = std::move(change)](int) {
                                    mainAnimEventReceiver->onEvent = nullptr;
                                    change();
                                    SetAnimTrigger("idol_entry");
                                  }});
}

// ---------------------------------------------------------------- the first page

void View::SetClearRank(int rank) {
  static constexpr const char* kRanks[] = {"mission", "D", "C", "B", "A", "S"};
  constexpr int kPassed = 3;
  // Ranks 1 to 5 stand for D to S. Rank 2 shows C with clearedInfo hidden, 3 shows B with it
  // active; 0 or 6 falls back to the mission icon, also with it active.
  bool isRank = rank > 0 && rank < static_cast<int>(std::size(kRanks));
  clearedInfo->setActive(!isRank || rank >= kPassed);
  RankChapterSet->find("clear_rank/ui_rank_icon")
      ->component<platform::Image>()
      ->setSprite(sprManager->GetSprite(std::string("ui_icon_rank_") + kRanks[isRank ? rank : 0]));
}

// The rank has the page for itself.
void View::hideGoals() {
  constexpr float kToTheMiddle = 250;
  auto goals = RankChapterSet->find("user_chapter_goal_details");
  // Both mission methods come here when the list is empty. Without this check the second call
  // would shift the parts again, to 500 instead of 250.
  if (!goals->active()) return;
  goals->setActive(false);
  for (const char* part : {"clear_rank", "cleared", "failed"}) {
    auto rect = RankChapterSet->find(part)->component<platform::Rect>();
    rect->setAnchoredPosition(rect->anchoredPosition() + platform::Vec2{kToTheMiddle, 0});
  }
}

void View::SetMissionParamSet(int chapter, const Missions& missions) {
  // Set even for an empty list, since updateGoalParam doesn't report the end without it.
  isLaidOut = true;
  if (missions.empty()) return hideGoals();
  auto goals = AdvConditionInfo::getClearBase(chapter);
  for (auto& row : goalParam) row.isDisp(false);
  std::size_t row = 0;
  for (std::size_t i = 0; i < missions.size() && row < goalParam.size(); ++i) {
    // A null mission uses up no row, yet i moves on, so goals stay paired by index: with only
    // missions 0 and 2 present, rows 0 and 1 get goals 0 and 2.
    if (!missions[i]) continue;
    auto* goal = i < goals.size() ? goals[i].get() : nullptr;
    auto& mission = *missions[i];
    goalParam[row++].setUp(goal ? goal->text.value_or("") : "", goal ? goal->reward_icon : "",
                           mission.progress, mission.complete, mission.is_get);
  }
}

void View::SetMissionGoal(const Missions& missions) {
  if (missions.empty()) return hideGoals();
  std::size_t row = 0;
  for (auto& mission : missions)
    if (mission && row < goalParam.size()) goalParam[row++].start();
}

void View::updateGoalParam() {
  std::size_t ended = 0;
  // Update stands on the left of the || so that disabled rows are updated, too.
  for (auto& row : goalParam) ended += row.Update() || !row.isEnabled();
  if (isLaidOut && ended == goalParam.size()) isGoalParamEnd = true;
}

void View::skipGoalParam() {
  for (auto& row : goalParam) row.Skip();
}

}  // namespace Vexa::Scenes::Training::ChapterResult
