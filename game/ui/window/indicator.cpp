#include "game/ui/window/indicator.h"

#include "framework/ui/manager.h"

namespace Vexa::Common::UI {

void Indicator::StartView() {
  ++counter;
  if (_isActive && _view) return;
  if (!_view)
    _view = QRVFW::uGUI::Manager::Create<SimpleAnimView>("Prefabs/UI/Loading/ui_connecting",
                                                         {.layer = QRVFW::uGUI::Layer::Overlay});
  _isActive = true;
  if (_view) _view->Entry();
}

void Indicator::StopView() {
  counter = std::max(counter - 1, 0);
  if (counter > 0 || !std::exchange(_isActive, false)) return;
  if (_view) _view->Out();
}

void Indicator::Dispose() {
  if (_view) _view->node().remove();
  _view = {};
  counter = 0;
  _isActive = false;
}

}  // namespace Vexa::Common::UI
