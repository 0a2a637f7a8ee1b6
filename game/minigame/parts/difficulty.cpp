/*
 * Copies one star template into a row of five and shows a difficulty on it.
 */
#include "game/minigame/parts/difficulty.h"

KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::Difficulty)
KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::DifficultyStar)

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

void Difficulty::awake() {
  // OnSetDifficulty may have made the stars already, and a second run would add five more.
  if (!difficultyStarList.empty()) return;
  for (int i = 0; i < MAX; ++i) difficultyStarList.push_back(platform::Node::copy(star, &node()));
}

void Difficulty::OnSetDifficulty(int difficulty, int max, bool locked) {
  awake();  // it may still be hidden
  for (int i = 0; i < MAX; ++i) {
    auto& place = difficultyStarList[i];
    bool lit = i < difficulty;
    // Places from `max` on are hidden even when lit, so difficulty 5 of 4 shows four lit stars.
    place->setActive(i < max);
    place->find("01_on")->setActive(lit);
    place->find("01_off")->setActive(!lit);
    place->find("01_lock")->setActive(lit && locked);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
