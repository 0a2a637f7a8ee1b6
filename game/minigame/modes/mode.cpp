/*
 * Picks a mode's games out of the server's reply, treats a mode without games as closed, and
 * builds the key for its last choice.
 */
#include "game/minigame/modes/mode.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

const Games& gamesOf(const MinigameSelectResponse& reply, eMinigameMode mode) {
  // Static, because the caller gets a reference to it.
  static const Games kNone;
  switch (mode) {
    case eMinigameMode::Live: return reply.live_list;
    case eMinigameMode::Drama: return reply.drama_list;
    case eMinigameMode::Variety: return reply.variety_list;
    default: return kNone;
  }
}

bool isOpen(const MinigameSelectResponse& reply, eMinigameMode mode) { return !gamesOf(reply, mode).empty(); }

std::string focusKey(eMinigameMode mode) { return kindOf(mode).key + std::string("SelectGameID"); }

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
