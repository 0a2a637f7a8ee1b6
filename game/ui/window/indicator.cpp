/*
 * Shows the connecting mark while requests run and keeps input away meanwhile. StartView and
 * StopView have to come in pairs: a start shows the mark if it isn't up, and the stop that brings
 * the count to zero hides it. The Wall is added to the node of the view once and then switched up
 * and down with it.
 */
#include "game/ui/window/indicator.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/ui/canvas.h"

namespace Vexa::Common::UI {

namespace {

using QRVFW::Scene::BackKey;

// Keeps the player's hands off.
class Wall final : public platform::Component, public QRVFW::Scene::IBackKey {
 public:
  void setUp(bool up) {
    up_ = up;
    // Applies the change at once instead of with the next frame.
    update();
    up ? BackKey::Mount(this) : BackKey::Unmount(this);
  }
  // A request that failed may hold up the others until the player has answered.
  void update() override {
    auto asks = QRVFW::Scene::Manager::CurrentScene().as<Scenes::Dialog::Scene>();
    component<platform::CanvasGroup>()->setCatchesTouches(up_ && !asks);
  }
  void OnBackKey() override {}

 private:
  bool up_ = false;
};

}  // namespace

void Indicator::hold(bool holds) {
  auto wall = _view->component<Wall>();
  if (!wall) wall = _view->node().add<Wall>();
  wall->setUp(holds);
}

void Indicator::StartView() {
  ++counter;
  // After a failed Create the flag is set but there is no view, so the next start tries again.
  if (_isActive && _view) return;
  if (!_view)
    _view = QRVFW::uGUI::Manager::Create<SimpleAnimView>("Prefabs/UI/Loading/ui_connecting",
                                                         {.layer = QRVFW::uGUI::Layer::Overlay});
  _isActive = true;
  if (!_view) return;
  hold(true);
  _view->Entry();
}

void Indicator::StopView() {
  // Two starts and one stop leave 1, and the mark stays. A stop that comes after Dispose leaves 0;
  // at -1 the next pair would be counted wrongly.
  counter = std::max(counter - 1, 0);
  if (counter > 0 || !std::exchange(_isActive, false) || !_view) return;
  hold(false);
  _view->Out();
}

void Indicator::Dispose() {
  if (_view) {
    hold(false);
    _view->node().remove();
  }
  _view = {};
  counter = 0;
  _isActive = false;
}

}  // namespace Vexa::Common::UI
