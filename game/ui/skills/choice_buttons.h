#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI {

// The buttons below a list: "キャンセル" and "決定", or only one to close it when there is nothing to choose.
// Their callbacks come before the window closes.
inline void setChoiceButtons(BaseWindow::ContentViewBase* window, bool hasChoice,
                             const platform::Callback<>& cancel, const platform::Callback<>& decide) {
  using Color = BaseWindow::View::BUTTON_COLOR;
  using Type = BaseWindow::View::BUTTON_TYPE;
  auto closing = [window](const platform::Callback<>& act) {
    return platform::Callback<>(window, [window, act] {
      act();
      window->CloseWindow();
    });
  };
  window->BaseWindowView()->SetButtonType(hasChoice ? Type::Type2 : Type::Type1);
  if (hasChoice) {
    window->SetButton(0, "キャンセル", Color::Red, closing(cancel), false);
    window->SetButton(1, "決定", Color::Blue, closing(decide), false);
  } else {
    window->SetButton(0, "閉じる", Color::White, closing(cancel), false);
  }
}

}  // namespace Vexa::Common::UI
