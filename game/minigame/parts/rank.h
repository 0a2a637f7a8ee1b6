#pragma once

#include <vector>

#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MGResult {

// The medal of a mini-game's rank: 0 none, 1 D, 2 C, 3 B, 4 A, 5 S.
class Rank final : public platform::Component {
 public:
  FIELDS(sprites)
  void SetRank(int rank);
  int rankType = 0;  // how much it is worth: 1 below B, 2 for B and A, 3 for S

 private:
  std::vector<std::shared_ptr<platform::Sprite>> sprites;  // by rank
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
