/*
 * Holds the one state of a play, made on first use and emptied in place at a reset, so references
 * to it stay good.
 */
#include "game/minigame/common/mg_context.h"

#include "platform/core/loop.h"

KNOWN(Vexa::MGContext)

namespace Vexa {

MiniGameDataManager& MGContext::data() {
  static auto data = std::make_unique<MiniGameDataManager>();
  static const bool kReset = (platform::Loop::atReset([] { *data = {}; }), true);
  static_cast<void>(kReset);
  return *data;
}

platform::Ref<MGContext> MGContext::Get() {
  if (!Instance()) platform::Node::create("MGContext")->add<MGContext>();
  return Instance();
}

}  // namespace Vexa
