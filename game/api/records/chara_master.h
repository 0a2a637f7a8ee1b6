#pragma once

#include "game/api/records/util.h"

// The master tables of idols, their units, schools, skills, styles and costumes.

namespace HttpRequest::Chara {

struct SvCharaImgBase {
  FIELDS(cos, face, file)
  int cos = 0, face = 0;  // 0, 0: the usual picture
  std::string file;
};
struct SvCharaBase {
  FIELDS(id, unit_id, alias, name, first_name, last_name, like_param, motion_id, age, birthday_m, birthday_d,
         blood_type, school_id, constellation, height, weight, birthplace, favorites, dislike, hobby,
         style_img_id, icon_s, icon_m, icon_l, icon_sdl, icon_sdm, voice)
  int id = 0, unit_id = 0;
  std::string alias, name, first_name, last_name;
  int like_param = 0;  // the favourite parameter, 1 to 6
  int motion_id = 0;   // from 1
  int age = 0, birthday_m = 0, birthday_d = 0;
  int blood_type = 0;  // 1 A, 2 B, 3 AB, 4 O
  int school_id = 0, constellation = 0;
  std::string height, weight, birthplace, favorites, dislike, hobby;
  int style_img_id = 0;
  Records<SvCharaImgBase> icon_s, icon_m, icon_l;
  Records<SvCharaImgBase> icon_sdl, icon_sdm;  // of the small 3D character
  std::string voice;
};

struct SvCharaLvBase {
  FIELDS(lv, total, skill_max)
  int lv = 0, total = 0, skill_max = 0;
};
struct SvCharaUnitBase {
  FIELDS(id, group_id, name, icon_m, list, is_npc, color)
  int id = 0, group_id = 0;
  std::string name, icon_m;
  Array<int> list;  // its members, as groups
  bool is_npc = false;
  Shared<Util::SvColor> color;
};
// One or several idols, as cards name them. An idol's own group bears her id.
struct SvCharaGroupBase {
  FIELDS(id, name, icon, logo, name_sub, alias, sign, list, color)
  int id = 0;
  std::string name, icon, logo, name_sub, alias, sign;
  Array<int> list;
  Shared<Util::SvColor> color;
};
struct SvCharaSchoolBase {
  FIELDS(id, name)
  int id = 0;
  std::string name;
};

struct SvCharaSkillBase {
  FIELDS(id, terms_out_id, name, text, icon, rarity, max_lv, mg_type, fire_type, fire_val, fire_timing,
         fire_target, fire_target_detail, fire_rate, fire_count, plus_effect, plus_target1, plus_target2,
         plus_val, type, val_a, val_b, val_c, val_d, val_e, val_f)
  int id = 0, terms_out_id = 0;
  std::string name, text, icon;
  int rarity = 0, max_lv = 0;
  int mg_type = 0;  // the mini-game it works in; 0: all
  int fire_type = 0, fire_val = 0, fire_timing = 0;
  int fire_target = 0;  // 1 herself, 2 a group, 3 all, 4 a unit, 5 a school, 6 an idol
  int fire_target_detail = 0;
  int fire_rate = 0;  // percent
  int fire_count = 0;
  int plus_effect = 0, plus_target1 = 0, plus_target2 = 0, plus_val = 0;
  int type = 0;
  float val_a = 0, val_b = 0;  // at level n: a + b n
  float val_c = 0, val_d = 0;  // the second effect: c + d n
  float val_e = 0, val_f = 0;
};
struct SvCharaSkillPackBase {
  FIELDS(id, chara, skill)
  int id = 0, chara = 0, skill = 0;
};
struct SvLinkSkillBase {
  FIELDS(id, name, text, object_file, prehab, icon, rarity, max_lv, score_value, value_up, minigame_type,
         minigame_id, chara1, chara2, chara3, chara4, chara5, open_condition, act)
  int id = 0;
  std::string name, text, object_file, prehab, icon;
  int rarity = 0, max_lv = 0;
  int score_value = 0, value_up = 0;  // at level 1, and for each further one
  int minigame_type = 0, minigame_id = 0;
  int chara1 = 0, chara2 = 0, chara3 = 0, chara4 = 0, chara5 = 0;  // 0: no one
  std::string open_condition;
  Shared<Util::SvJumpAction> act;
};

// One level of a style; it raises the level caps of parameters.
struct SvCharaStyleBase {
  FIELDS(id, level, type, name, character_id, para1_max_up, para2_max_up, para3_max_up, para4_max_up,
         para5_max_up, para6_max_up, recipe_id, coin, costume_id, icon)
  int id = 0, level = 0, type = 0;
  std::string name;
  int character_id = 0;
  int para1_max_up = 0, para2_max_up = 0, para3_max_up = 0, para4_max_up = 0, para5_max_up = 0,
      para6_max_up = 0;
  int recipe_id = 0, coin = 0, costume_id = 0;
  std::string icon;
};
struct SvCharaCostumeBase {
  FIELDS(id, name, character_id, group_id, icon)
  int id = 0;
  std::string name;
  int character_id = 0, group_id = 0;
  std::string icon;
};

struct SvModelControllerBase {
  FIELDS(id, data)
  int id = 0;
  std::string data;
};
struct SvCharaParamPairBase {
  FIELDS(id, chara_id, param_id)
  int id = 0, chara_id = 0, param_id = 0;
};

}  // namespace HttpRequest::Chara
