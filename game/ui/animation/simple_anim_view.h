#pragma once

#include "game/common/event_receiver.h"

namespace Vexa::Common::UI {

// A panel that comes in with the animation "entry" and leaves with "out", without an animator at once. It is
// hidden until then.
class SimpleAnimView : public platform::Component {
 public:
  FIELDS(root_anim, root_anim_event)

  // A request that hasn't ended yet is ended first.
  void Entry(platform::Callback<> ended = {});
  // Nothing happens, and nobody is called, while the panel is hidden.
  void Out(platform::Callback<> ended = {});
  void SetSpeed(float speed);

  void awake() override;

 protected:
  platform::Ref<platform::Animator> root_anim;
  platform::Ref<Animation::EventReceiver> root_anim_event;

 private:
  void finishPending();
  bool stays = false;  // it comes back while it is leaving: hidden in between, its animation would begin anew
};

}  // namespace Vexa::Common::UI
