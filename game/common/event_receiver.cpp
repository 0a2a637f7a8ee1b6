/*
 * Finds the receiver beside an animator or adds one, so that repeated calls share one receiver and
 * its callbacks.
 */
#include "game/common/event_receiver.h"

KNOWN(Vexa::Common::Animation::EventReceiver)

namespace Vexa::Common::Animation {

platform::Ref<EventReceiver> EventReceiver::Of(const platform::Ref<platform::Animator>& animator) {
  auto receiver = animator->component<EventReceiver>();
  return receiver ? receiver : animator->node().add<EventReceiver>();
}

}  // namespace Vexa::Common::Animation
