#pragma once

#include "game/minigame/parts/difficulty.h"

namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo {

// The stars that tell how hard a chapter's mini-game is.
class DifficultyIcon final : public platform::Component {
 public:
  FIELDS(iconObj, root)
  // As many as `baseLevel`, lit up to `level`. Those of an earlier call go.
  void createStar(int level, int baseLevel);

 private:
  platform::Ref<platform::Node> iconObj;  // the template of one
  platform::Ref<platform::Node> root;
  std::vector<platform::Ref<MiniGame::MGMusicSelect::DifficultyStar>> stars;
};

}  // namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo
