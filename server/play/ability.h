#pragma once

#include "game/api/records/parameters.h"
#include "server/home/player.h"

namespace server {

constexpr int kParams = Chara::kParameters;  // numbered from 1

// What an idol can do, in chapters and on stage alike: for each parameter her level and a share of what her
// photos stand for. The list begins with parameter 0, which there isn't.
Array<int> abilityOf(const Player& player, const Chara::SvChara& idol, const Array<int>& photos);

// The strongest photos that show her, as many as a deck takes.
Array<int> strongestPhotos(const Player& player, int chara);
// Her main deck. Her strongest photos fill the places that it leaves free.
Array<int> mainDeck(const Player& player, int chara);

}  // namespace server
