#pragma once

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/core/component.h"

namespace Vexa::Common::Animation {

// Stands beside an animator and hands on what its animations report. Each callback holds one listener.
class EventReceiver final : public platform::Component {
 public:
  OPERATIONS(OnAnimationEvent, OnAnimationEnd)
  platform::Callback<int> onEvent, onEnd;

  void OnAnimationEvent(int id) { onEvent(id); }
  void OnAnimationEnd(int id) { onEnd(id); }
  void Clean() { onEvent = onEnd = nullptr; }

  // The one on the animator's object, added when there is none.
  static platform::Ref<EventReceiver> Of(const platform::Ref<platform::Animator>& animator);
};

}  // namespace Vexa::Common::Animation
