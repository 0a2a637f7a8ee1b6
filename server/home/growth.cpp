/*
 * Turns experience into levels, for the producer and for the parameters of idols. Both go through
 * raise, which gets the cost of a level as a function: from the UserLv table or from the growth
 * rules. What depends on the level is set afterwards, by setLevel or updateRank.
 */
#include "server/home/growth.h"

#include "game/api/records/parameters.h"
#include "server/home/player.h"

namespace server {

Util::SvLvExpUp raise(Util::SvLvExp& state, int exp, const std::function<int(int lv)>& needed) {
  Util::SvLvExpUp up{state.lv, state.exp, state.max_exp, exp};
  // With costs of 10 and 15 for levels 1 and 2, 30 experience lead from an empty level 1 to level
  // 3 with 5 left, if max_lv allows it.
  state.exp += exp;
  while (state.lv < state.max_lv && state.exp >= needed(state.lv)) state.exp -= needed(state.lv++);
  state.max_exp = state.lv < state.max_lv ? needed(state.lv) : 0;
  // Nothing is saved up at the highest level: the surplus is lost.
  if (state.lv >= state.max_lv) state.exp = 0;
  return up;
}

int cardLvMax(int rarity, int limitBreak) {
  int lv = 1;
  for (auto& row : master().CardLv)
    if (row->rarity == rarity && row->limitbreak <= limitBreak) lv = std::max(lv, row->lv);
  return lv;
}
int cardLimitBreakMax(int rarity) {
  int most = 0;
  for (auto& row : master().CardLv)
    if (row->rarity == rarity) most = std::max(most, row->limitbreak);
  return most;
}

// ---------------------------------------------------------------- the producer

namespace {
const User::SvUserLvBase* userLv(int lv) {
  auto found = std::ranges::find(master().UserLv, lv, [](auto& row) { return row->lv; });
  return found == master().UserLv.end() ? nullptr : found->get();
}
int userExp(int lv) {
  // The row of a level holds the cost of reaching it; past the last row it is 0.
  auto* next = userLv(lv + 1);
  return next ? next->exp : 0;
}
}  // namespace

void Player::setLevel(int lv) {
  user.lv = lv;
  user.max_lv = 1;
  for (auto& row : master().UserLv) user.max_lv = std::max(user.max_lv, row->lv);
  user.max_exp = userExp(lv);
  auto* row = userLv(lv);
  if (!row) return;
  user.deck_card = row->deck_card;
  user.skill_max = row->skill_size;
  ap.max = row->max_ap;
  // Has to come first, as the next line reads ap.now: with 20 stored, 30 really there and a
  // maximum of 50, it would otherwise add 30 to 30.
  refill(ap, 0);  // up to the present
  refill(ap, std::max(ap.max - ap.now, 0));
  for (auto& chara : decks)
    for (auto& deck : chara->deck_list) deck->card_id_list.resize(user.deck_card);
}

Util::SvLvExpUp Player::gainExp(int exp) {
  Util::SvLvExpUp up = raise(user, exp, userExp);
  // Only on a real change, since setLevel fills the gauge.
  if (user.lv != up.old_lv) setLevel(user.lv);
  return up;
}

// ---------------------------------------------------------------- idols

namespace {
int paramExp(int lv) { return rules<Growth>().param.exp + rules<Growth>().param.exp_step * (lv - 1); }

// The rank follows from the sum of all levels.
void updateRank(Chara::SvChara& idol) {
  int sum = 0;
  for (auto& param : idol.param) sum += param->lv;
  for (auto& row : master().CharacterLv) {
    // Finds the highest row reached, in whatever order they stand, and never lowers a rank. With
    // totals of 6, 20 and 40 a sum of 25 gives the second.
    if (row->total > sum || row->lv < idol.rank) continue;
    idol.rank = row->lv;
    idol.skill_max = row->skill_max;
  }
}
}  // namespace

std::shared_ptr<Chara::SvChara> Player::newChara(const Chara::SvCharaBase& idol) {
  const Growth::Param& rule = rules<Growth>().param;
  auto chara = std::make_shared<Chara::SvChara>();
  chara->id = idol.id;
  // In the order of the types, as train looks for type t at index t - 1.
  for (int type = 1; type <= Chara::kParameters; ++type) {
    auto param = std::make_shared<Chara::SvCharaParam>();
    param->type = type;
    param->lv = type == idol.like_param ? rule.favourite_lv : rule.lv;
    param->max_lv = rule.max_lv;
    param->max_exp = paramExp(param->lv);
    chara->param.push_back(param);
  }
  updateRank(*chara);
  return chara;
}

std::shared_ptr<Chara::SvCharaParamUp> Player::train(int id, int type, int exp) {
  auto* idol = chara(id);
  if (!idol || type < 1 || type > static_cast<int>(idol->param.size())) return nullptr;
  auto up = std::make_shared<Chara::SvCharaParamUp>();
  auto& param = idol->param[type - 1];
  static_cast<Util::SvLvExpUp&>(*up) = raise(*param, exp, paramExp);
  up->type = type;
  up->param = copyOf(*param);
  updateRank(*idol);
  return up;
}

}  // namespace server
