#pragma once

#include "game/api/play/minigame_play.h"
#include "server/home/player.h"

namespace server {

// Adds a play's points to the units of its idols, and tells which of them rose in the ranking of the week.
::HttpRequest::Records<::HttpRequest::Rank::SvUnitRankingData> compete(Player& player, int game,
                                                                       const Array<int>& charas,
                                                                       const Array<int>& scores,
                                                                       int pointScore);

// When a week has ended: sends the prizes for the places in the gold stage, and lets units rise into it.
void closeWeek(Player& player);

}  // namespace server
