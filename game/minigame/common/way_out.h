#pragma once

namespace Vexa::Scenes::MiniGame::Common {

// Where a game leads when it is over or given up: on with the chapter's day, or back to the choice of games.
// `wasPlayed` is false when the server didn't let it begin; then the day is still to be played, by hand.
void LeaveGame(bool wasPlayed);

}  // namespace Vexa::Scenes::MiniGame::Common
