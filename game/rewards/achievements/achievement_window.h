#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/rewards/achievements/achievement_cells.h"
#include "game/rewards/parts/prize_window.h"

namespace Vexa::Scenes::Achievement::AchievementDialog::UI {

// 達成条件: what is to be done for an achievement, and what it brings.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, txtDesc, StatusBar, SlashText, setCellRewardItem, setCarrerItem)
  static platform::Ref<View> CreateRecordWindow(const Record& record, platform::Callback<> closed);

 private:
  platform::Ref<QRVFW::uGUI::TextHyphenation> txtDesc;
  platform::Ref<platform::Image> StatusBar;
  platform::Ref<platform::Text> SlashText;
  platform::Ref<Rewards::PrizeRow> setCellRewardItem;
  platform::Ref<CellRewardCareerItem> setCarrerItem;
};

// 報酬獲得, with the titles that were won.
class PrizeView final : public Rewards::PrizeWindow {
 public:
  FIELDS_AFTER(PrizeWindow, setRewardRect, CareerBounusItem)
  // The titles are those of the records that `clearId` names.
  static platform::Ref<PrizeView> CreateRecordPriseWindow(const Pack& pack, const Records& recordList,
                                                          const std::vector<int>& clearId,
                                                          platform::Callback<> closed);

 private:
  platform::Ref<platform::Node> setRewardRect, CareerBounusItem;
};

}  // namespace Vexa::Scenes::Achievement::AchievementDialog::UI
