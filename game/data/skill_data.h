#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/api/records/chara.h"
#include "game/api/records/chara_master.h"

// A skill of one idol.
class CharaSkillData {
 public:
  using SvCharaSkill = HttpRequest::Chara::SvCharaSkill;
  using Ref = std::shared_ptr<CharaSkillData>;
  using List = std::vector<Ref>;

  platform::Shared<SvCharaSkill> data;
  platform::Shared<const HttpRequest::Chara::SvCharaSkillBase> base_data;

  static Ref update(const platform::Shared<SvCharaSkill>& skill);
  static Ref update(const platform::Shared<HttpRequest::Chara::SvCharaSkillGet>& got);
  static List update(const HttpRequest::Records<SvCharaSkill>& skills);
  static List update(const HttpRequest::Records<HttpRequest::Chara::SvCharaSkillGet>& gots);
  static List getList();  // idol by idol
  static List getListByCharaId(int charaId);
  // The player's own, else one without experience to show.
  static Ref getByPackId(int packId);
  static void DataClear();

  static Ref create(const platform::Shared<SvCharaSkill>& skill);
  // "IDOL:SKILL", or "???" when either is unknown.
  static std::string makeName(const HttpRequest::Chara::SvCharaSkillPackBase* pack);
};

// A skill that several idols have together.
class LinkSkillData {
 public:
  using SvCharaLinkSkill = HttpRequest::Chara::SvCharaLinkSkill;
  using Ref = std::shared_ptr<LinkSkillData>;
  using List = std::vector<Ref>;

  platform::Shared<SvCharaLinkSkill> data;
  platform::Shared<const HttpRequest::Chara::SvLinkSkillBase> base_data;

  static Ref update(const platform::Shared<SvCharaLinkSkill>& skill);
  static Ref update(const platform::Shared<HttpRequest::Chara::SvCharaLinkSkillGet>& got);
  static List update(const HttpRequest::Records<SvCharaLinkSkill>& skills);
  static List update(const HttpRequest::Records<HttpRequest::Chara::SvCharaLinkSkillGet>& gots);
  static List getList();
  // The player's own, else one without experience to show.
  static Ref getByBaseId(int linkSkillId);
  static void DataClear();

  static Ref create(const platform::Shared<SvCharaLinkSkill>& skill);
};
