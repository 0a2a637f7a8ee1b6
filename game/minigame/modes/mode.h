#pragma once

#include <string>

#include "game/api/play/minigame_select.h"
#include "game/api/records/minigame_master.h"

// The kinds of mini-games between which a player chooses.
namespace Vexa::Scenes::MiniGame::MGMusicSelect {

using ::HttpRequest::Minigame::MinigameSelectResponse;
using ::HttpRequest::Minigame::SvMinigameBase;
using ::HttpRequest::Minigame::SvMinigameData;

// A type of the master data is the mode plus one.
enum class eMinigameMode : std::int32_t { Live, Drama, Variety, Num, Non };

using Games = ::HttpRequest::Records<SvMinigameData>;
// None for another mode.
const Games& gamesOf(const MinigameSelectResponse& reply, eMinigameMode mode);

// Whether there is something to play, and a stage to play it on.
bool isOpen(const MinigameSelectResponse& reply, eMinigameMode mode);

// Where the device remembers the game that was chosen last.
std::string focusKey(eMinigameMode mode);

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
