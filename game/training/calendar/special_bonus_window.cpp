/*
 * Opens a window with a single close button that tells the player which percentage the special
 * photos add to the chapter.
 */
#include "game/training/calendar/special_bonus_window.h"

KNOWN(Vexa::Scenes::Training::Calendar::ScheduleSPeffect)

namespace Vexa::Scenes::Training::Calendar {

platform::Ref<ScheduleSPeffect> ScheduleSPeffect::Create(const std::string& title, const Bonus& bonus,
                                                         platform::Callback<> closed) {
  auto window = CreateBase<ScheduleSPeffect>(
      title, "Prefabs/Scenes/Training/Calendar/UI/ui_marathon_special_bonuse_window", {});
  if (!window) return {};
  // The delegate and the texts go in before OpenWindow, so the window is complete when it appears.
  if (closed) window->SetCloseWindowDelegate(std::move(closed));
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {}, true);
  window->Setup(bonus);
  window->OpenWindow();
  return window;
}

void ScheduleSPeffect::Setup(const Bonus& bonus) {
  txt_dsc01->setText("特効フォトにより以下のボーナスが発生しています。");
  txt_dsc02->setText(
      "※上記数値はチャプター開始時の物です。\n　最新の数値と特効対象のフォトはイベントTOPで確認してください"
      "。");
  // The value is taken as a whole percentage: 20 is shown as 20%.
  txt_value->setText(std::to_string(bonus.v) + "%");
}

}  // namespace Vexa::Scenes::Training::Calendar
