#pragma once

#include "server/home/player.h"

namespace server {

// Gives what the player has earned by what was done so far, and doesn't have yet: special appeals, voices and
// chapters.
void unlock(Player& player, Util::SvRewardPack& pack);
// The chapter that brings it by itself; 0 when none does.
int chapterWith(int prizeType, int id);

}  // namespace server
