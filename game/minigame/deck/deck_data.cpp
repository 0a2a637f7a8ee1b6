/*
 * Answers questions about single idols from the server's records and copies the server's replies
 * into MGResData. Nearly every lookup goes through find, and an unknown idol gives empty lists or
 * zeros instead of an error. SetSkillList writes into the record that find returns, so GetSetSkill
 * sees the change the next time it is asked.
 */
#include "game/minigame/deck/deck_data.h"

#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"

namespace Vexa::Scenes::MiniGame::MGDeck {
namespace {

// Parameters count from 1: for {10, 20, 30}, parameter 2 gives 20, while 0 and 4 give 0.
int valueOf(const HttpRequest::Array<int>& values, int parameter) {
  return parameter >= 1 && parameter <= static_cast<int>(values.size()) ? values[parameter - 1] : 0;
}

}  // namespace

MGCharaInfoList::Info MGCharaInfoList::find(int idol) const {
  for (auto& info : infos_)
    if (info && info->id == idol) return info;
  return {};
}

std::vector<int> MGCharaInfoList::GetParam(int idol) const {
  std::vector<int> values;
  if (auto info = find(idol))
    for (int parameter : MGContext::data().UseParamList) values.push_back(valueOf(info->param, parameter));
  return values;
}

std::vector<int> MGCharaInfoList::GetScore(int idol) const {
  std::vector<int> scores;
  // With {1, 3, 2} in use, the scores for 1 and 3 come back. Writing i + 1 < size keeps an empty
  // list from wrapping around, which size - 1 would do.
  auto& used = MGContext::data().UseParamList;
  if (auto info = find(idol))
    for (std::size_t i = 0; i + 1 < used.size(); ++i) scores.push_back(valueOf(info->score, used[i]));
  return scores;
}

std::vector<float> MGCharaInfoList::GetPassionList() const {
  std::vector<float> passion;
  // A missing record still adds a 0, so the positions match those of Item.
  for (auto& info : infos_) passion.push_back(info ? info->tension : 0);
  return passion;
}

Skills MGCharaInfoList::GetHaveSkillList(int idol) const {
  auto info = find(idol);
  return info ? info->skill_data : Skills();
}

Skill MGCharaInfoList::GetSkillData(int idol, int skill) const {
  auto master = Context::data().basedata();
  for (auto& own : GetHaveSkillList(idol)) {
    if (!own || own->id != skill) continue;
    auto base = master->GetCharaSkillBase(skill);
    // A mg_type of 0 fits every type of game.
    if (base && (base->mg_type == 0 || base->mg_type == MGContext::data().GetGameType())) return own;
  }
  return std::make_shared<HttpRequest::Chara::SvCharaSkill>();
}

Skills MGCharaInfoList::GetSetSkill(int idol) const {
  auto info = find(idol);
  Skills skills;
  // The result has PLACES entries and no nulls: a stored {12} gives skill 12, or an empty one if
  // this game doesn't allow it, then two empty ones.
  for (int i = 0; i < PLACES; ++i) {
    bool isSet = info && i < static_cast<int>(info->set_skill_id.size());
    skills.push_back(isSet ? GetSkillData(idol, info->set_skill_id[i])
                           : Skill(std::make_shared<HttpRequest::Chara::SvCharaSkill>()));
  }
  return skills;
}

void MGCharaInfoList::SetSkillList(int idol, const Skills& skills) {
  auto info = find(idol);
  if (!info) return;
  // The stored list grows but never shrinks; ids beyond the given skills stay as they were.
  if (info->set_skill_id.size() < skills.size()) info->set_skill_id.resize(skills.size());
  for (std::size_t i = 0; i < skills.size(); ++i) info->set_skill_id[i] = skills[i] ? skills[i]->id : 0;
}

MGResData::MGResData(const platform::Shared<MinigameDeckSelectResponse>& reply) {
  if (!reply) return;
  deck_data = reply->deck_data;
  item_list = reply->item_list;
  link_skill_list = reply->link_skill_list;
  goal_rank = reply->goal_rank;
  high_score = reply->high_score;
  goal_score = reply->goal_score;
  use_min_sp = reply->use_min_sp;
  use_max_sp = reply->use_max_sp;
  use_default_sp = reply->use_sp_default;
  event_point_rate = reply->sp_rate_list;
  recommand_deck = reply->recommand_deck;
  use_param_id = reply->use_param_id;
  border_info = reply->border_info;
  like_param_up = reply->like_param_up;
  rarity = reply->rarity;
  ability = reply->is_ability == 1;
  specialAppealId = reply->link_skill_id;
  mgPreScore = reply->mgm_border;
}

MGResData::MGResData(const platform::Shared<MinigameRestartResponse>& reply) {
  if (!reply) return;
  deck_data = reply->deck_data;
  item_list = reply->item_list;
  last_set_item.assign(reply->use_item_list.begin(), reply->use_item_list.end());
  // SetInitSelectChara needs this factor after a restart too, to raise the scores.
  like_param_up = reply->like_param_up;
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
