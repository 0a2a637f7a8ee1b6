/*
 * Builds the pause window and the question before giving up, each from its own template. Both
 * return an empty Ref when the window can't be made, so callers have to check. Buttons are set up
 * before OpenWindow.
 */
#include "game/minigame/common/windows/pause_window.h"

#include "game/minigame/common/mg_context.h"

KNOWN(Vexa::Scenes::MiniGame::Common::Pause::View)
KNOWN(Vexa::Scenes::MiniGame::Common::RetireConfirmation::View)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Callback;
using platform::Ref;

Ref<Pause::View> Pause::View::Create(const std::string& title, Callback<> closed) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/Common/PauseMenu", {});
  if (!window) return {};
  auto retire = window->BaseWindowView()->GetButton(static_cast<int>(ePauseButtonType::Retire));
  // The buttons are numbered by ePauseButtonType, so Retire is 0 in the template.
  retire->setInteractable(!MGContext::data().GetAdvFlg());
  window->SetBackKey(static_cast<int>(ePauseButtonType::Resumption));
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

Ref<RetireConfirmation::View> RetireConfirmation::View::Create(const std::string& title, Callback<> cancel,
                                                               Callback<> ok) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/Common/RetireConfirmation", {});
  if (!window) return {};
  // Button 0 cancels and 1 agrees. The caller's callbacks have to close the window themselves.
  window->SetButtonDelegate(0, std::move(cancel), false);
  window->SetButtonDelegate(1, std::move(ok), false);
  window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::MiniGame::Common
