#pragma once

#include "server/home/player.h"

namespace server {

// Whether the player has all that one of the idols' styles needs for its next level.
bool canStyleRise(const Player& player);

}  // namespace server
