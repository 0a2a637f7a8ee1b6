/*
 * Turns photos into parameter values and chooses photos for an idol. Each photo's base parameters
 * are scaled by a rate for its rarity, level and bloom; the same scaled values feed both an idol's
 * ability and the order of her strongest photos. The main deck falls back on that order for its
 * free places.
 */
#include "server/play/ability.h"

#include <numeric>

#include "server/play/chapter.h"

namespace server {
namespace {

constexpr int kWhole = 1000;  // the rate of a photo at level 1

// How much of its parameters a photo gives, as the client shows it: a bloom adds a tenth of what its rarity
// can reach.
int rateOf(int rarity, const Card::SvCard& card) {
  static const auto rates = [] {
    std::map<std::pair<int, int>, int> rates;
    for (auto& row : master().CardLv) rates[{row->rarity, row->lv}] = row->rate;
    return rates;
  }();
  auto found = rates.find({rarity, card.lv});
  int rate = found == rates.end() ? kWhole : found->second;
  // The entry before this one is the highest level listed for the rarity. With a rate of 1500 and
  // a top rate of 3000, a bloom gives 1500 + 300 = 1800.
  auto top = rates.lower_bound({rarity + 1, 0});
  return card.evo > 0 && top != rates.begin() ? rate + std::prev(top)->second / 10 : rate;
}

// A photo's parameters, from 0.
Array<int> paramsOf(const Player& player, int id) {
  auto* card = player.card(id);
  auto* base = card ? find(master().Card, id) : nullptr;
  Array<int> params(kParams + 1);
  if (!base) return params;
  int rate = rateOf(base->rarity, *card);
  // The product is taken in 64 bits, so it can't overflow before the division.
  for (std::size_t param = 1; param < std::min(params.size(), base->param.size()); ++param)
    params[param] = static_cast<int>(static_cast<std::int64_t>(base->param[param]) * rate / kWhole);
  return params;
}

}  // namespace

Array<int> abilityOf(const Player& player, const Chara::SvChara& idol, const Array<int>& photos) {
  const TrainingRules& rule = rules<TrainingRules>();
  Array<int> sums(kParams + 1);
  for (int id : photos) {
    Array<int> params = paramsOf(player, id);
    for (int param = 1; param <= kParams; ++param) sums[param] += params[param];
  }
  Array<int> ability(kParams + 1);
  // The idol's own list starts at 0, hence the shift by one. Level 10 with a rule of 2, and photos
  // of 301 at 50 percent, give 20 + 150 = 170.
  for (int param = 1; param <= kParams; ++param)
    ability[param] = idol.param.at(param - 1)->lv * rule.level + sums[param] * rule.photo / 100;
  return ability;
}

Array<int> strongestPhotos(const Player& player, int chara) {
  std::vector<std::pair<int, int>> photos;
  for (auto& card : player.cards) {
    auto* photo = find(master().Card, card->base_id);
    auto* group = photo ? find(master().CharacterGroup, photo->group_id) : nullptr;
    if (!group || std::ranges::find(group->list, chara) == group->list.end()) continue;
    Array<int> params = paramsOf(player, card->base_id);
    // The sum is negated so that an ascending sort puts the strongest first; equal ones follow by
    // lower id.
    photos.emplace_back(-std::accumulate(params.begin(), params.end(), 0), card->base_id);
  }
  std::ranges::sort(photos);
  Array<int> deck(0);
  for (auto& [strength, id] : photos)
    if (static_cast<int>(deck.size()) < player.user.deck_card) deck.push_back(id);
  return deck;
}

Array<int> mainDeck(const Player& player, int chara) {
  Array<int> deck(0);
  auto add = [&](int id) {
    // An id of 0 is a free place. The check for doubles matters because the strongest photos may
    // already be in the main deck.
    if (id != 0 && static_cast<int>(deck.size()) < player.user.deck_card &&
        std::ranges::find(deck, id) == deck.end())
      deck.push_back(id);
  };
  for (auto& decks : player.decks)
    if (decks->chara_id == chara)
      for (auto& own : decks->deck_list)
        if (own->is_main) std::ranges::for_each(own->card_id_list, add);
  std::ranges::for_each(strongestPhotos(player, chara), add);
  return deck;
}

}  // namespace server
