/*
 * Writes a cost beside the amount held and marks the line when too little is there.
 */
#include "game/ui/items/cost_line.h"

#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::PhotoGrowth::CostLine)

namespace Vexa::Scenes::PhotoGrowth {

void CostLine::Show(std::optional<int> cost, int held) {
  // Without a cost nothing is short, and an exact match is enough: 5 held for 5 passes, 4 doesn't.
  bool isShort = cost && held < *cost;
  need->setText(cost ? amount(*cost) : "－");
  have->setText(amount(held));
  have->setColor(isShort ? tooFew : enough);
  less->setActive(isShort);
}

}  // namespace Vexa::Scenes::PhotoGrowth
