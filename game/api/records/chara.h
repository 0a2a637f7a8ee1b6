#pragma once

#include "game/api/records/util.h"

// The player's idols and what they gain. Parameters are numbered 1 to 6: singing, fitness, talk, acting,
// appeal, education.

namespace HttpRequest::Chara {

struct SvCharaCore {
  FIELDS(id, rank, skill_max)
  int id = 0, rank = 0, skill_max = 0;
};

struct SvCharaParam : Util::SvLvExp {
  FIELDS_AFTER(Util::SvLvExp, type, plus_lv)
  int type = 0, plus_lv = 0;
};

struct SvEquipInfo {
  FIELDS(id, level, max_level, type)
  int id = 0, level = 0, max_level = 0, type = 0;
};
struct SvCostume {
  FIELDS(id)
  int id = 0;
};
struct SvStyleInfo {
  FIELDS(style1, style2, style3, costume_list, equip_costume_id)
  Shared<SvEquipInfo> style1, style2, style3;
  Records<SvCostume> costume_list;
  int equip_costume_id = 0;  // 0: none
};

struct SvChara : SvCharaCore {
  FIELDS_AFTER(SvCharaCore, param, style)
  Records<SvCharaParam> param;  // all six, in order
  Shared<SvStyleInfo> style;
};

struct SvCharaSkill : Util::SvLvExp {
  FIELDS_AFTER(Util::SvLvExp, id, chara_id)
  int id = 0, chara_id = 0;
};
struct SvCharaLinkSkill : Util::SvLvExp {
  FIELDS_AFTER(Util::SvLvExp, id)
  int id = 0;
};

// ---------------------------------------------------------------- gains

struct SvCharaParamUp : Util::SvLvExpUp {
  FIELDS_AFTER(Util::SvLvExpUp, type, param)
  int type = 0;
  Shared<SvCharaParam> param;  // after the gain
};
// An idol's growth in a finished chapter.
struct SvCharaUp : SvCharaCore {
  FIELDS_AFTER(SvCharaCore, lvup_text, old_rank, param)
  std::string lvup_text;
  int old_rank = 0;
  Records<SvCharaParamUp> param;  // only those that grew
};
struct SvCharaParamMaxLvUp {
  FIELDS(id, type, old_max_lv, max_lv)
  int id = 0, type = 0, old_max_lv = 0, max_lv = 0;
};
struct SvCharaSkillGet : Util::SvLvExpUp {
  FIELDS_AFTER(Util::SvLvExpUp, skill)
  Shared<SvCharaSkill> skill;
};
struct SvCharaLinkSkillGet : Util::SvLvExpUp {
  FIELDS_AFTER(Util::SvLvExpUp, skill)
  Shared<SvCharaLinkSkill> skill;
};
struct SvCostumeGet {
  FIELDS(id, chara_id)
  int id = 0, chara_id = 0;
};

// An award of an idol, a unit or the producer.
struct SvAward {
  FIELDS(id, name, text, cond, time)
  int id = 0;
  std::string name, text, cond;
  std::int64_t time = 0;  // when it was won, in milliseconds
};

// ---------------------------------------------------------------- the choice of the first idol

struct SvCharaSelect {
  FIELDS(chara, card, text)
  int chara = 0, card = 0;
  std::string text;
};
struct SvCharaUnitSelect {
  FIELDS(unit_id, list)
  int unit_id = 0;
  Records<SvCharaSelect> list;
};

struct SvCharaInfo {
  FIELDS(id, chara_data, skill_data)
  int id = 0;
  Shared<SvChara> chara_data;
  Records<SvCharaSkill> skill_data;
};

}  // namespace HttpRequest::Chara
