/*
 * Makes each new part from the node `obj`, below the given parent, and hands back that part's own
 * LightweightCard with its nodes.
 */
#include "game/ui/cards/light_parts.h"

#include "framework/ui/manager.h"

KNOWN(Vexa::Scenes::PhotoStrengthen::LightweightCard)
KNOWN(Vexa::Scenes::PhotoStrengthen::PartsList)

namespace Vexa::Scenes::PhotoStrengthen {

platform::Ref<LightweightCard> LightweightCard::getObj(const platform::Ref<platform::Node>& parent) const {
  return QRVFW::uGUI::Manager::Create<LightweightCard>(obj, {.root = parent});
}

}  // namespace Vexa::Scenes::PhotoStrengthen
