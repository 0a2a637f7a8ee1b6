/*
 * Searches the boosts of the reply that opened the day for one item; without reply, data or boosts
 * the answer is no.
 */
#include "game/data/handover.h"

#include <algorithm>

namespace Vexa::Scenes::Training::Event {

bool HandOver::HasBonusItem() {
  constexpr int kBonusItem = 200000;
  auto boost = res && res->data ? res->data->boost : nullptr;
  return boost && std::ranges::find(boost->item, kBonusItem) != boost->item.end();
}

}  // namespace Vexa::Scenes::Training::Event
