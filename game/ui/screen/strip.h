#pragma once

#include "game/ui/animation/event_receiver.h"
#include "platform/ui/canvas.h"

namespace Vexa::Common::UI {

// A strip of the main screens, which comes in with the animation "entry" and leaves with "out". It takes touches
// only while it stands in its place.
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

}  // namespace Vexa::Common::UI
