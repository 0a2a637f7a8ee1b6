#pragma once

#include "server/tables.h"

namespace server {

// How fast idols and their skills grow, and what they give that can grow no more.
struct Growth {
  static constexpr const char* kFile = "growth";
  struct Param {
    FIELDS(lv, favourite_lv, max_lv, exp, exp_step)
    int lv = 1, favourite_lv = 1, max_lv = 1;
    int exp = 0, exp_step = 0;  // from level 1 to 2, and more for each further one
  };
  struct Skill {
    FIELDS(exp, exp_step, over_gold)
    int exp = 0, exp_step = 0;
    int over_gold = 0;  // for one more of a skill at its highest level
  };
  struct Duplicate {
    FIELDS(rarity, gold, point, material)
    int rarity = 0, gold = 0, point = 0, material = 0;
  };
  FIELDS(param, skill, duplicate)
  Param param;
  Skill skill;
  Records<Duplicate> duplicate;
};

// Adds experience to what has a level; `needed` tells how much it takes from one level to the next.
::HttpRequest::Util::SvLvExpUp raise(::HttpRequest::Util::SvLvExp& state, int exp,
                                     const std::function<int(int lv)>& needed);

// The highest level of a card by its rarity and limit break, and its highest limit break.
int cardLvMax(int rarity, int limitBreak);
int cardLimitBreakMax(int rarity);

}  // namespace server
