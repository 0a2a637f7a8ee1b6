/*
 * Gives showMessage and addCp defaults that work without any screen, and holds the one instance
 * that everyone shares.
 */
#include "game/data/hooks.h"

#include "game/data/context.h"

namespace Vexa {

DataHooks::DataHooks() {
  showMessage = [](const SystemMessage& message) { platform::Log::warning(message.text); };
  addCp = [](auto& cp) {
    if (auto& user = Context::data().userdata().userData; user && cp) user->cp = cp;
  };
}

DataHooks& dataHooks() {
  static DataHooks hooks;
  return hooks;
}

}  // namespace Vexa
