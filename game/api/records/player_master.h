#pragma once

#include "game/api/records/util.h"

// The master tables of cards, items, producer levels and tutorial guides.

namespace HttpRequest::Card {

struct SvCardIcon {
  FIELDS(type, s, m, l)
  int type = 0;  // a card shows the pictures of its own `disp_type`
  std::string s, m, l;
};
struct SvCardSkillBase {
  FIELDS(id, card_lv, text, icon)
  int id = 0, card_lv = 0;
  std::string text, icon;
};
struct SvCardEpisodeBase {
  FIELDS(rank, exp, name)
  int rank = 0, exp = 0;  // it opens with `exp` episode points
  std::string name;
};
struct SvCardBase {
  FIELDS(id, name, text, get_text, attr, icon, rarity, group_id, param, recipe, svoice, hvoice, skill_list,
         epsd)
  int id = 0;
  std::string name, text, get_text;
  Array<int> attr;
  Records<SvCardIcon> icon;
  int rarity = 0, group_id = 0;
  Array<int> param, recipe;    // for each parameter; for each step of the bloom
  std::string svoice, hvoice;  // cue sheets of the skill's cut-in and of the card itself
  Records<SvCardSkillBase> skill_list;
  Records<SvCardEpisodeBase> epsd;
};
// What it takes to reach a level, by rarity.
struct SvCardLvBase {
  FIELDS(rarity, lv, exp, gold, limitbreak, rate)
  int rarity = 0, lv = 0, exp = 0, gold = 0;
  int limitbreak = 0;  // the limit break that opens the level
  int rate = 0;        // of the parameters, in thousandths
};

}  // namespace HttpRequest::Card

namespace HttpRequest::Item {

struct SvItemBase {
  FIELDS(id, rarity, tab, type, group, name, text, is_limit, get_text, icon_s, act)
  int id = 0, rarity = 0, tab = 0, type = 0, group = 0;
  std::string name, text;
  bool is_limit = false;  // its stacks expire
  std::string get_text, icon_s;
  Shared<Util::SvJumpAction> act;
};
struct SvItemMgmBoostBase {
  FIELDS(id, effect_type, mgm_type, value)
  int id = 0, effect_type = 0, mgm_type = 0, value = 0;
};

}  // namespace HttpRequest::Item

namespace HttpRequest::User {

struct SvUserLvBase {
  FIELDS(lv, exp, deck_card, skill_size, max_ap)
  int lv = 0, exp = 0, deck_card = 0, skill_size = 0, max_ap = 0;
};

}  // namespace HttpRequest::User

namespace HttpRequest::Tutorial {

// A step of a guide. The keys are those under which the screen registers its buttons and targets.
struct SvTutorialGuideBase {
  FIELDS(guide_type, arrow_type, text, text_upper, image, target_key, spot_scale, button_key, action_name)
  int guide_type = 0;  // of the first step; 1: a paged window, else a talk
  int arrow_type = 0;
  std::string text, text_upper, image, target_key;
  float spot_scale = 0;
  std::string button_key, action_name;
};
struct SvTutorialBase {
  FIELDS(flag, list)
  int flag = 0;
  Records<SvTutorialGuideBase> list;
};

}  // namespace HttpRequest::Tutorial
