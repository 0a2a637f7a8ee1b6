/*
 * Rebuilds the row of stars on every call, removing the old nodes before making new ones from the
 * template.
 */
#include "game/training/common/difficulty_icon.h"

#include "framework/ui/manager.h"

KNOWN(Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo::DifficultyIcon)

namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo {

void DifficultyIcon::createStar(int level, int baseLevel) {
  using Star = MiniGame::MGMusicSelect::DifficultyStar;
  for (auto& star : stars) star->node().remove();
  stars.clear();
  // Level 3 of 5 lights the stars 0 to 2. A level above baseLevel lights them all, and a baseLevel
  // of 0 leaves no stars.
  for (int i = 0; i < baseLevel; ++i) {
    stars.push_back(QRVFW::uGUI::Manager::Create<Star>(iconObj, {.root = root}));
    stars.back()->setEnable(i < level);
  }
}

}  // namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo
