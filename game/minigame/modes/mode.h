#pragma once

#include <string>

#include "game/api/play/minigame_select.h"
#include "game/api/records/minigame_master.h"
#include "game/minigame/common/kind.h"

// The kinds of mini-games between which a player chooses.
namespace Vexa::Scenes::MiniGame::MGMusicSelect {

using ::HttpRequest::Minigame::MinigameSelectResponse;
using ::HttpRequest::Minigame::SvMinigameBase;
using ::HttpRequest::Minigame::SvMinigameData;

enum class eMinigameMode : std::int32_t { Live, Drama, Variety, Num, Non };
inline const Kind& kindOf(eMinigameMode mode) { return Kind::of(static_cast<int>(mode) + 1); }

using Games = ::HttpRequest::Records<SvMinigameData>;
// None for another mode.
const Games& gamesOf(const MinigameSelectResponse& reply, eMinigameMode mode);

// Whether there is something to play.
bool isOpen(const MinigameSelectResponse& reply, eMinigameMode mode);

// Where the device remembers the game that was chosen last.
std::string focusKey(eMinigameMode mode);

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
