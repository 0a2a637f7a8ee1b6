/*
 * Shows the sprite of a rank, or none for an unknown one, and sorts ranks into three grades.
 */
#include "game/minigame/parts/rank.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::Rank)

namespace Vexa::Scenes::MiniGame::MGResult {

void Rank::SetRank(int rank) {
  bool isKnown = rank >= 0 && rank < static_cast<int>(sprites.size());
  component<platform::Image>()->setSprite(isKnown ? sprites[rank] : nullptr);
  // Rank 2 gives 1, rank 4 gives 2, rank 5 gives 3.
  rankType = rank < 3 ? 1 : rank < 5 ? 2 : 3;
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
