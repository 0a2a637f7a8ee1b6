#pragma once

#include <vector>

namespace Vexa::Scenes::IdolInfo {

// A unit, as screens list it.
struct GroupCharaList {
  std::vector<int> chara_id;  // its members
  int color_index;            // the place of its colours in ColorAssign
};

// All units in the order of their pages; always the same list.
const std::vector<GroupCharaList>& getGroupList();

}  // namespace Vexa::Scenes::IdolInfo
