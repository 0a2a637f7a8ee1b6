/*
 * Logs a callback's exception, naming its owner's class unless the call ended the owner.
 */
#include "platform/core/callback.h"

namespace platform {

void logFailedCall(const Ref<const Tracked>& owner) {
  const Tracked* by = owner.get();
  Log::exception(by ? "a callback of " + className(typeid(*by)) : "a callback");
}

}  // namespace platform
