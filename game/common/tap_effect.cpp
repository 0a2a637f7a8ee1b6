/*
 * Shows an effect where the player touches the screen. Manager::Init builds a view with a fixed
 * number of effects and remembers the main camera; after that, each press found in update is
 * turned into a world position and given to the view, which uses its effects in turn.
 */
#include "game/common/tap_effect.h"

#include "framework/ui/manager.h"
#include "game/common/camera_registry.h"
#include "platform/input/input.h"

KNOWN(Vexa::Util::TapEffect::View)
KNOWN(Vexa::Util::TapEffect::Manager)

namespace Vexa::Util::TapEffect {

using platform::Ref;
using platform::Vec3;
using QRVFW::uGUI::Layer;

Ref<View> View::Create(int count) {
  using UI = QRVFW::uGUI::Manager;
  auto view = UI::Create<View>("Prefabs/Util/TapEffect/ui_tap_effect_base",
                               {.group = "TapEffect", .layer = Layer::Debug});
  while (view && count-- > 0) {
    auto effect = UI::Create("Prefabs/Util/TapEffect/ui_tap_effect",
                             {.root = view->null_eff_base, .layer = Layer::Debug});
    auto animator = effect ? effect->componentBelow<platform::Animator>(true) : nullptr;
    // Stops at the first failure, so both lists stay equally long, perhaps shorter than asked.
    if (!animator) break;
    view->eff_trans.push_back(effect);
    view->eff_anim.push_back(animator);
  }
  return view;
}

void View::Set(platform::Vec2 place) {
  // Also keeps the remainder below from dividing by zero.
  if (eff_anim.empty()) return;
  eff_anim[count]->setTrigger("entry");
  eff_trans[count]->setPosition(Vec3(place, 0));
  // Last among its siblings, the newest effect is drawn over the older ones.
  eff_trans[count]->setAsLast();
  count = (count + 1) % eff_anim.size();
}

void Manager::Init(int count) {
  // Later calls change nothing while the view exists, not even the number.
  if (_view) return;
  _view = View::Create(count);
  _cam = Cam::Manager::GetMainCamera();
}

void Manager::update() {
  using platform::Input;
  if (!_pause && _view && _cam && Input::pointerDown())
    _view->Set(platform::Vec2(_cam->screenToWorld(Vec3(Input::pointer(), 0))));
}

}  // namespace Vexa::Util::TapEffect
