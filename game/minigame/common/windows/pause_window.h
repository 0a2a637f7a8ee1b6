#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::MiniGame::Common {

namespace Pause {

enum class ePauseButtonType : std::int32_t { Retire, HideUI, Resumption };

// The back key goes on with the game. One that belongs to a story can't be given up.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  static platform::Ref<View> Create(const std::string& title, platform::Callback<> closed);
  void SetClick(ePauseButtonType button, platform::Callback<> act) {
    SetButtonDelegate(static_cast<int>(button), std::move(act), false);
  }
};

}  // namespace Pause

namespace RetireConfirmation {

class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  // Neither answer closes it.
  static platform::Ref<View> Create(const std::string& title, platform::Callback<> cancel,
                                    platform::Callback<> ok);
};

}  // namespace RetireConfirmation

}  // namespace Vexa::Scenes::MiniGame::Common
