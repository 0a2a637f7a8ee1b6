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
  std::string stage = "Vexa.Scenes.MiniGame.MG0" + std::to_string(static_cast<int>(mode)) + ".Scene";
  return !gamesOf(reply, mode).empty() && platform::findClass(stage);
}

std::string focusKey(eMinigameMode mode) {
  static constexpr const char* kNames[] = {"Live", "Drama", "Variety"};
  auto index = static_cast<std::size_t>(mode);
  return (index < std::size(kNames) ? kNames[index] : "") + std::string("SelectGameID");
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
