#pragma once

#include <optional>
#include <string_view>

#include "game/api/player/home.h"
#include "server/home/player.h"

namespace server {

// A mission or an achievement as the player stands with it now. Achievements belong to an idol (tab 3), a
// unit + 100 (tab 4) or to the producer (tab 5, 0).
using Goal = Home::SvHomeRecode;
std::vector<Goal> missions(const Player& player);
std::vector<Goal> achievements(const Player& player);

// The one for doing this that takes the fewest times more, the producer's or with an idol or unit.
std::optional<Goal> nearestAchievement(const Player& player, std::string_view counts);

// The producer's next achievement for doing this `times` times, whether it is to be seen yet or not.
std::optional<Goal> nextAchievement(std::string_view counts, int times);

// Those that can be collected.
int countCleared(const std::vector<Goal>& goals);

// The titles won with an idol, a unit + 100, or by the producer (0).
Records<Chara::SvAward> awards(const Player& player, int about);

}  // namespace server
