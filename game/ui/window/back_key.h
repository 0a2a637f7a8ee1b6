#pragma once

#include "game/ui/parts/touch_parts.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::BaseWindow {

// The device's back key presses one of the window's buttons, as long as nothing covers it. Call it after the
// choice of the button row.
inline void CloseByBackKey(const platform::Ref<ContentViewBase>& window, int button = 0) {
  if (window) window->BaseWindowView()->GetButton(button)->node().add<UIEscClicker>();
}

}  // namespace Vexa::Common::UI::BaseWindow
