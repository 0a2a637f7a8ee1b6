#pragma once

#include "framework/ui/manager.h"
#include "game/common/event_receiver.h"
#include "platform/ui/canvas.h"

namespace Vexa::Common::UI {

// A strip of the main screens, which comes in with the animation "entry" and leaves with "out". It takes
// touches only while it stands in its place.
class Strip : public platform::Component {
 public:
  void Entry(platform::Callback<> entered = {});
  void Out(platform::Callback<> left = {});
  void SetBlockRaycasts(bool blocks);
  void SetInteractable(bool interactable);

  void awake() override;

 protected:
  platform::Ref<platform::Animator> root_anim;
  platform::Ref<Animation::EventReceiver> root_anim_event;
  platform::Ref<platform::CanvasGroup> canvas_group;

 private:
  void play(const char* trigger, platform::Callback<> ended);
};

// Holds the one strip of its kind; nothing happens while there is none. `Manager`, which derives from this,
// names the group in which it makes the view.
template <class Manager, class View>
class StripManager {
 public:
  static void Start() {
    if (_view) _view->Entry();
  }
  static void End() {
    if (_view) _view->Out();
  }
  static void Dispose() {
    QRVFW::uGUI::Manager::ClearGroup(Manager::GroupName);
    _view = {};
  }
  static void SetBlockRaycasts(bool blocks) {
    if (_view) _view->SetBlockRaycasts(blocks);
  }
  static void SetInteractable(bool interactable) {
    if (_view) _view->SetInteractable(interactable);
  }

 protected:
  static inline platform::Ref<View> _view;
};

}  // namespace Vexa::Common::UI
