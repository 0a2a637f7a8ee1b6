#pragma once

#include "server/home/player.h"

namespace server {

// A photo shoot, as content/server/gacha.json has it.
struct Shoot : Gacha::SvGachaInfo {
  FIELDS_AFTER(SvGachaInfo, odds, last, chara_list, event, week, day, once)
  Array<int> odds, last;  // for each rarity from 1 up; for the last photo of several
  Array<int> chara_list;  // only these idols; all when there are none
  int event = 0;
  bool week = false;
  int day = 0;  // how often a day; 0: no limit
  bool once = false;

  int price() const { return multi > 0 ? cost * lineup_num : cost; }
  // The photos that it may take; when there is none of the rarity, those of the next lower one.
  std::vector<const Card::SvCardBase*> photos(int rarity) const;
};
struct ShootTable {
  static constexpr const char* kFile = "gacha";
  FIELDS(charge_point_max, list)
  int charge_point_max = 0;
  Records<Shoot> list;
};

// Those that can be taken at this moment, with their ends and the unit of the week.
std::vector<Shoot> shootsNow();
// Whether the player can still take one that costs nothing.
bool hasFreeShoot(const Player& player);

}  // namespace server
