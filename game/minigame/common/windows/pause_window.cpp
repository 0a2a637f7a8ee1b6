#include "game/minigame/common/windows/pause_window.h"

#include "game/minigame/common/mg_context.h"
#include "game/ui/parts/touch_parts.h"

KNOWN(Vexa::Scenes::MiniGame::Common::Pause::View)
KNOWN(Vexa::Scenes::MiniGame::Common::RetireConfirmation::View)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Callback;
using platform::Ref;

Ref<Pause::View> Pause::View::Create(const std::string& title, Callback<> closed) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/Common/PauseMenu", {});
  if (!window) return {};
  auto button = [&](ePauseButtonType type) {
    return window->BaseWindowView()->GetButton(static_cast<int>(type));
  };
  button(ePauseButtonType::Retire)->setInteractable(!MGContext::data().GetAdvFlg());
  auto resume = button(ePauseButtonType::Resumption);
  auto key = resume->node().add<UIEscClicker>();
  key->setTgtObject(&resume->node());
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

Ref<RetireConfirmation::View> RetireConfirmation::View::Create(const std::string& title, Callback<> cancel,
                                                               Callback<> ok) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/Common/RetireConfirmation", {});
  if (!window) return {};
  window->SetButtonDelegate(0, std::move(cancel), false);
  window->SetButtonDelegate(1, std::move(ok), false);
  window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::MiniGame::Common
