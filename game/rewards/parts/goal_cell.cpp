/*
 * Fills a row from the state and the numbers of a goal. SetGoal turns the state into two flags,
 * which choose the bar's sprite, the faces, the stamp and the button, while ShowProgress writes
 * the numbers and is shared with the mission window. The button is returned with no action of its
 * own, so the caller has to connect it.
 */
#include "game/rewards/parts/goal_cell.h"

#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/parts/amount.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Rewards::GoalCell)

namespace Vexa::Scenes::Rewards {

using platform::Button;
using platform::Ref;
using QRVFW::Server::GameDef;

void ShowProgress(const Goal& goal, const Ref<platform::Image>& bar, const Ref<platform::Text>& text) {
  // A negative max becomes 0 first, because clamp needs a lower bound that isn't above the upper
  // one. With val 9 and max 5 this gives 5 of 5, with val -2 it gives 0 of 5.
  int all = std::max(goal.max, 0), done = std::clamp(goal.val, 0, all);
  text->setText(amount(done) + "/" + amount(all));
  bar->setFillAmount(all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 0);
}

Ref<Button> GoalCell::SetGoal(const Goal& goal) {
  using Common::UI::CommonButton::ButtonManager;
  using Icon = Common::UI::Item::ItemIconView;
  bool isReached = goal.state == GameDef::MISSION_STATE_CLEARED;
  bool isReceived = goal.state == GameDef::MISSION_STATE_COMPLETE;

  node().setActive(true);
  if (goal.prize) {
    auto icon = QRVFW::uGUI::Manager::Create<Icon>(hasDetail ? Icon::TAPPABLE_PATH : Icon::ITEMICON_PATH,
                                                   {.root = setUiIconItem});
    icon->SetPrize(goal.prize, true);
    // The icon is smaller than elsewhere, the number on it isn't.
    icon->node().find("root/base/base_value_01")->setLocalScale(1.f / setUiIconItem->localScale());
    if (hasDetail) icon->AddItemDetailed(goal.prize, true);
  }
  if (isReached && reachedBar) statusBar->setSprite(reachedBar);
  ShowProgress(goal, statusBar, statusText);
  if (reachedFace) reachedFace->setActive(isReached);
  if (receivedFace) receivedFace->setActive(isReceived);
  ClearMark->setActive(isReceived);

  // Any state but these two ends here with a null button, so callers must check for it.
  if (!isReached && goal.state != GameDef::MISSION_STATE_RUNTIME) return {};
  auto button = isReached ? ButtonManager::CreateButton(ButtonManager::Type::BlueM, "受け取る", setButtonBlue)
                          : ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "詳細", setButtonWhite);
  button->node().rect()->stretch();
  return button->button();
}

void GoalCell::Stamp() {
  // SetGoal shows the mark only for a received goal, so the row must have been filled with that
  // state before. Without an animator the mark simply stays as it is.
  if (auto animator = ClearMark->component<platform::Animator>()) animator->setTrigger("fall");
}

}  // namespace Vexa::Scenes::Rewards
