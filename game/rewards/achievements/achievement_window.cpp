/*
 * Builds the two windows around an achievement: its condition with progress and rewards, and the
 * prizes just received with the career titles among them. Each factory fills its window completely
 * before opening it, and returns null if the window could not be made.
 */
#include "game/rewards/achievements/achievement_window.h"

#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Achievement::AchievementDialog::UI::View)
KNOWN(Vexa::Scenes::Achievement::AchievementDialog::UI::PrizeView)

namespace Vexa::Scenes::Achievement::AchievementDialog::UI {

using platform::Callback;
using platform::Ref;

Ref<View> View::CreateRecordWindow(const Record& record, Callback<> closed) {
  auto window = CreateBase<View>("達成条件", "Prefabs/Scenes/Achievement/UI/ui_reward_window",
                                 {.layer = QRVFW::uGUI::Layer::UI});
  // The caller still hears that the window is closed, so it does not wait for one that never
  // opened.
  if (!window) return closed(), nullptr;
  window->txtDesc->SetText(record->cond);
  Rewards::ShowProgress(*record, window->StatusBar, window->SlashText);
  // Prize and title are independent; a record may bring either, both or neither, and the unused
  // part is hidden.
  window->setCellRewardItem->node().setActive(record->prize != nullptr);
  if (record->prize) window->setCellRewardItem->SetPrize(PrizeData(record->prize));
  window->setCarrerItem->node().setActive(record->renk > 0);
  if (record->renk > 0) window->setCarrerItem->SetCareerPrizeItem(record->renk, record->career);
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    {window.get(), [] { Util::Sound::Player::PlayCancel(); }}, true);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

Ref<PrizeView> PrizeView::CreateRecordPriseWindow(const Pack& pack, const Records& recordList,
                                                  const std::vector<int>& clearId, Callback<> closed) {
  auto window =
      Make<PrizeView>("Prefabs/Scenes/Achievement/UI/ui_achievement_window", pack, std::move(closed));
  if (!window) return window;
  // The outer loop makes the titles follow clearId: for {7, 3} the title of record 7 comes first.
  // Ids without a record, or with a renk of 0, add nothing.
  for (int id : clearId)
    for (auto& record : recordList)
      if (record->id == id && record->renk > 0)
        QRVFW::uGUI::Manager::Create<CellRewardCareerItem>(window->CareerBounusItem,
                                                           {.root = window->setRewardRect})
            ->SetCareerPrizeItem(record->renk, record->career);
  window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::Achievement::AchievementDialog::UI
