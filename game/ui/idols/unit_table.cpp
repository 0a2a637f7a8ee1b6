/*
 * Builds the list of units on the first call and hands out that same list from then on.
 */
#include "game/ui/idols/unit_table.h"

namespace Vexa::Scenes::IdolInfo {

const std::vector<GroupCharaList>& getGroupList() {
  static const std::vector<GroupCharaList> units = {
      {{1, 2, 3, 4, 5}, 0}, {{6, 7, 8, 9}, 1}, {{10, 11, 12, 13}, 2}, {{14, 15, 16}, 3}, {{17, 18}, 4},
  };
  return units;
}

}  // namespace Vexa::Scenes::IdolInfo
