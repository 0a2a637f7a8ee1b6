/*
 * Joins the player's card records from the server with the master data and keeps one CardData for
 * each base id in `data_hash`. Records come in through `update`, which has `create` build a card
 * or changes the cached one in place, so a Ref taken earlier shows the new state. `init` looks up
 * the master data that the growth and episode methods work from. Cards made by `create` alone stay
 * out of the cache.
 */
#include "game/data/card_data.h"

#include "framework/core/time.h"
#include "game/data/cache.h"
#include "game/data/context.h"
#include "platform/values/format.h"

using namespace HttpRequest;
using Vexa::Context;

namespace {

// Filled by `update` alone, and with nothing but cards that `create` returned, so no entry is null
// and `getListByIdolId` can use each unchecked.
Vexa::Cache<Vexa::RecordMap<std::int64_t, CardData>> data_hash;

std::string iconOf(const Card::SvCardBase* card, int dispType, std::string Card::SvCardIcon::* size) {
  if (card)
    for (auto& icon : card->icon)
      if (icon && icon->type == dispType) return (*icon).*size;
  return {};
}

}  // namespace

// ---------------------------------------------------------------- the player's cards

CardData::Ref CardData::update(const platform::Shared<SvCard>& card) {
  if (!card) return {};
  Ref cached = getByBaseId(card->base_id);
  if (!cached) {
    if (Ref added = create(card)) return data_hash[card->base_id] = added;
    return {};
  }
  SvCard& old = *cached->data;
  // With neither count raised, the new record replaces the old one and `param` follows its level
  // and bloom. If limit_break rises from 1 to 2, the other branch keeps the old record with its lv
  // and evo, and copies just limit_break, num and max_lv.
  if (old.limit_break >= card->limit_break && old.num >= card->num) {
    cached->data = card;
    cached->param = cached->getParamByLvEvo(card->lv, card->evo);
  } else {  // a further copy: it opens levels, and the card keeps its own
    old.limit_break = card->limit_break;
    old.num = card->num;
    cached->lv_max = old.max_lv = card->max_lv;
  }
  return cached;
}

CardData::List CardData::update(const Records<SvCard>& cards) {
  return Vexa::collect(cards, [](auto& card) { return update(card); });
}

CardData::List CardData::update(const Records<Card::SvCardPrize>& cards) {
  return Vexa::collect(cards, [](auto& card) {
    Ref updated = card ? update(platform::Shared<SvCard>(card)) : nullptr;
    if (updated) updated->limitbreak_old = card->old_limit_break;
    return updated;
  });
}

CardData::List CardData::getList() { return Vexa::recordsOf(data_hash); }
CardData::Ref CardData::getByBaseId(std::int64_t baseId) { return Vexa::recordOf(data_hash, baseId); }
CardData::List CardData::getListByIdolId(int charaId) {
  List cards = getList();
  std::erase_if(cards, [&](const Ref& card) {
    // `chara_list` returns a copy, which is held here so that both iterators belong to one array.
    // A card without a group drops out.
    Array<int> idols = card->chara_list();
    return std::ranges::find(idols, charaId) == idols.end();
  });
  return cards;
}
void CardData::DataClear() { data_hash.clear(); }

// ---------------------------------------------------------------- making them

CardData::Ref CardData::create(int baseId) {
  auto card = std::make_shared<CardData>();
  return card->init(baseId) ? card : nullptr;
}
CardData::Ref CardData::create(const platform::Shared<SvCard>& server) {
  auto card = std::make_shared<CardData>();
  return card->init(server) ? card : nullptr;
}

bool CardData::init(int baseId) {
  auto& master = *Context::data().basedata();
  base_data = master.GetCardBase(baseId);
  if (!base_data) return false;
  group = master.GetCharaGroupBase(base_data->group_id);
  limitbreak_max = master.GetCardLimitBreakMax(base_data->rarity);
  lv_max = master.GetCardLvMax(base_data->rarity, limitbreak_max);

  // Each step counts by itself: a card may have the second without the first.
  evo_max = 0;
  if (auto rarity = master.GetRarityData(base_data->rarity)) {
    const int gold[] = {rarity->gold_evo1, rarity->gold_evo2, rarity->gold_evo3};
    // Gives the last step that has both gold and a recipe. Gold of 100, 0, 300 with three recipes
    // gives 3; with two recipes the loop stops earlier and gives 1.
    for (int step = 0; step < std::min<int>(3, base_data->recipe.size()); ++step)
      if (gold[step] > 0 && base_data->recipe[step] > 0) evo_max = step + 1;
  }
  param_max = getParamByLvEvo(lv_max, evo_max);
  return true;
}

bool CardData::init(const platform::Shared<SvCard>& card) {
  if (!card || !init(card->base_id)) return false;
  data = card;
  param = getParamByLvEvo(card->lv, card->evo);
  // Replaces the value for the highest limit break that the first `init` set. `param_max` is
  // worked out by then and still stands for the highest level.
  lv_max = Context::data().basedata()->GetCardLvMax(base_data->rarity, card->limit_break);
  return true;
}

// ---------------------------------------------------------------- what to show

std::string CardData::makeIconS(const SvCardBase* card, int type) {
  return iconOf(card, type, &Card::SvCardIcon::s);
}
std::string CardData::makeIconM(const SvCardBase* card, int type) {
  return iconOf(card, type, &Card::SvCardIcon::m);
}
std::string CardData::makeIconL(const SvCardBase* card, int type) {
  return iconOf(card, type, &Card::SvCardIcon::l);
}

std::string CardData::name_full() const { return platform::format("{0} {1}", base_data->name, group_name()); }

bool CardData::hasEventBonus() const {
  auto now = QRVFW::Common::Time::Manager::clientTime();
  return std::ranges::any_of(Context::data().basedata()->GetEventAility(base_data->id),
                             [now](auto& bonus) { return bonus->start <= now && now < bonus->end; });
}

// ---------------------------------------------------------------- growth

CardData::Params CardData::getParamByLvEvo(int lv, int evo) const {
  auto& master = *Context::data().basedata();
  int rarity = base_data->rarity;
  // The rate is in thousandths, and a bloom above 0 adds a tenth of the rate at the highest level,
  // whichever step it is. A rate of 500 with a top rate of 1000 becomes 600, so a value of 250
  // gives 150; fractions are cut off.
  std::int64_t rate = master.GetCardLvRate(rarity, lv);
  if (evo > 0)
    if (auto top = master.GetCardLvBase(rarity, master.GetCardLvMax(rarity, limitbreak_max)))
      rate += top->rate / 10;
  Params params;
  params.clear();  // a card without parameters has an empty list
  for (int value : base_data->param) params.push_back(static_cast<int>(rate * value / 1000));
  return params;
}

platform::Shared<const Util::SvRecipeBase> CardData::evo_recipe() const {
  if (!data || data->evo < 0 || data->evo >= static_cast<int>(base_data->recipe.size())) return {};
  return Context::data().basedata()->GetRecipeData(base_data->recipe[data->evo]);
}

// ---------------------------------------------------------------- episodes

int CardData::getEpisodeRank(int points) const {
  // Exactly `exp` points are enough. Keeping the highest rank makes the order of the list
  // irrelevant here, unlike in the two methods below.
  int rank = 0;
  for (auto& episode : base_data->epsd)
    if (episode && episode->exp > 0 && episode->exp <= points) rank = std::max(rank, episode->rank);
  return rank;
}
int CardData::episode_max_rank() const { return getEpisodeRank(std::numeric_limits<int>::max()); }

// Stops at the first episode above the points, so the list must rise by exp. With episodes at 100
// and 300, 150 points return 150 and 300 points return -300.
int CardData::getEpisodeNext(int points) const {
  for (auto& episode : base_data->epsd)
    if (episode && episode->exp > points) return episode->exp - points;
  return -points;
}

// With episodes at 100 and 300, 150 points give (150 - 100) / (300 - 100) = 0.25. For points of 0
// or more, `passed` is never above them, so the divisor stays positive. Past the last episode the
// result is 0, not 1.
float CardData::getEpisodePointRate(int points) const {
  int passed = 0;
  for (auto& episode : base_data->epsd) {
    if (!episode) continue;
    if (episode->exp > points)
      return static_cast<float>(points - passed) / static_cast<float>(episode->exp - passed);
    passed = episode->exp;
  }
  return 0;
}

std::string CardData::episode_name(int rank) const {
  for (auto& episode : base_data->epsd)
    if (episode && episode->rank == rank) return episode->name;
  return {};
}
