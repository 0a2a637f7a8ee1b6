/*
 * Keeps the player's idol skills and link skills, each joined to its master record. Both classes
 * work alike: create joins a server record to the master data without keeping it, and update also
 * puts the result into the cache. The overloads for replies and lists all end in the update of a
 * single record. Lookups prefer the cached skill and otherwise build one for display. The master
 * data has to be merged first, as a skill it doesn't know yields nothing.
 */
#include "game/data/skill_data.h"

#include "game/data/cache.h"
#include "game/data/context.h"

using namespace HttpRequest;
using Vexa::Cache;
using Vexa::collect;
using Vexa::Context;
using Vexa::recordOf;
using Vexa::recordsOf;

namespace {

Cache<platform::OrderedMap<int, Vexa::RecordMap<int, CharaSkillData>>> charaSkills;  // by idol, then by skill
Cache<Vexa::RecordMap<int, LinkSkillData>> linkSkills;

}  // namespace

// ---------------------------------------------------------------- skills of one idol

CharaSkillData::Ref CharaSkillData::create(const platform::Shared<SvCharaSkill>& server) {
  // No server record and an id that the master data lacks end the same way, with an empty result,
  // so a skill that exists has both of its records.
  auto base = server ? Context::data().basedata()->GetCharaSkillBase(server->id) : nullptr;
  if (!base) return {};
  auto skill = std::make_shared<CharaSkillData>();
  skill->data = server;
  skill->base_data = base;
  return skill;
}

CharaSkillData::Ref CharaSkillData::update(const platform::Shared<SvCharaSkill>& server) {
  Ref skill = create(server);
  // A new object takes the place of the cached one. Whoever still holds the earlier Ref keeps the
  // earlier object, so it has to be fetched again after an update.
  if (skill) charaSkills[server->chara_id][server->id] = skill;
  return skill;
}
CharaSkillData::Ref CharaSkillData::update(const platform::Shared<Chara::SvCharaSkillGet>& got) {
  return got ? update(got->skill) : nullptr;
}
CharaSkillData::List CharaSkillData::update(const Records<SvCharaSkill>& skills) {
  return collect(skills, [](auto& skill) { return update(skill); });
}
CharaSkillData::List CharaSkillData::update(const Records<Chara::SvCharaSkillGet>& gots) {
  return collect(gots, [](auto& got) { return update(got); });
}

CharaSkillData::List CharaSkillData::getList() {
  List all;
  for (auto& [idol, skills] : charaSkills)
    for (auto& [id, skill] : skills) all.push_back(skill);
  return all;
}
CharaSkillData::List CharaSkillData::getListByCharaId(int charaId) {
  // find rather than [], which would add an empty entry for an idol without skills.
  auto* skills = charaSkills.find(charaId);
  return skills ? recordsOf(*skills) : List();
}

CharaSkillData::Ref CharaSkillData::getByPackId(int packId) {
  auto& master = *Context::data().basedata();
  auto pack = master.GetCharaSkillPackBase(packId);
  if (!pack) return {};
  // The idol may be known without having this skill, so both steps can miss.
  if (auto* skills = charaSkills.find(pack->chara))
    if (Ref own = recordOf(*skills, pack->skill)) return own;
  auto base = master.GetCharaSkillBase(pack->skill);
  if (!base) return {};
  auto fresh = std::make_shared<SvCharaSkill>();
  fresh->chara_id = pack->chara;
  fresh->id = pack->skill;
  fresh->max_lv = base->max_lv;
  // create and not update: the made-up record must not enter the cache, where getList would count
  // it among the player's skills.
  return create(fresh);
}
void CharaSkillData::DataClear() { charaSkills.clear(); }

std::string CharaSkillData::makeName(const Chara::SvCharaSkillPackBase* pack) {
  auto& master = *Context::data().basedata();
  auto idol = pack ? master.GetCharaBase(pack->chara) : nullptr;
  auto skill = pack ? master.GetCharaSkillBase(pack->skill) : nullptr;
  return idol && skill ? idol->name + ":" + skill->name : "???";
}

// ---------------------------------------------------------------- link skills

LinkSkillData::Ref LinkSkillData::create(const platform::Shared<SvCharaLinkSkill>& server) {
  auto base = server ? Context::data().basedata()->GetLinkSkillBase(server->id) : nullptr;
  if (!base) return {};
  auto skill = std::make_shared<LinkSkillData>();
  skill->data = server;
  skill->base_data = base;
  return skill;
}

LinkSkillData::Ref LinkSkillData::update(const platform::Shared<SvCharaLinkSkill>& server) {
  Ref skill = create(server);
  // A link skill belongs to no single idol, so its id alone is the key.
  if (skill) linkSkills[server->id] = skill;
  return skill;
}
LinkSkillData::Ref LinkSkillData::update(const platform::Shared<Chara::SvCharaLinkSkillGet>& got) {
  return got ? update(got->skill) : nullptr;
}
LinkSkillData::List LinkSkillData::update(const Records<SvCharaLinkSkill>& skills) {
  return collect(skills, [](auto& skill) { return update(skill); });
}
LinkSkillData::List LinkSkillData::update(const Records<Chara::SvCharaLinkSkillGet>& gots) {
  return collect(gots, [](auto& got) { return update(got); });
}

LinkSkillData::List LinkSkillData::getList() { return recordsOf(linkSkills); }
LinkSkillData::Ref LinkSkillData::getByBaseId(int linkSkillId) {
  if (Ref own = recordOf(linkSkills, linkSkillId)) return own;
  auto base = Context::data().basedata()->GetLinkSkillBase(linkSkillId);
  if (!base) return {};
  auto fresh = std::make_shared<SvCharaLinkSkill>();
  fresh->id = linkSkillId;
  fresh->max_lv = base->max_lv;
  // Not cached either, for the same reason as in getByPackId.
  return create(fresh);
}
void LinkSkillData::DataClear() { linkSkills.clear(); }
