#include "game/minigame/modes/mode.h"

#include "platform/core/classes.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

const Games& gamesOf(const MinigameSelectResponse& reply, eMinigameMode mode) {
  static const Games kNone;
  switch (mode) {
    case eMinigameMode::Live:
      return reply.live_list;
    case eMinigameMode::Drama:
      return reply.drama_list;
    case eMinigameMode::Variety:
      return reply.variety_list;
    default:
      return kNone;
  }
}

bool isOpen(const MinigameSelectResponse& reply, eMinigameMode mode) {
  std::string stage = kindOf(mode).scene;
  return !gamesOf(reply, mode).empty() && platform::findClass("Vexa.Scenes." + stage + ".Scene");
}

std::string focusKey(eMinigameMode mode) { return kindOf(mode).key + std::string("SelectGameID"); }

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
