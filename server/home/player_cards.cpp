/*
 * Answers the requests about a player's photos and the decks built from them. Each constant ties a
 * request type to a lambda that reads or changes the Player and returns the reply. Requests that
 * change one photo first build an Owned, which refuses unknown ids, then check the request's
 * limits, and only then touch the card. Strengthening and bloom also take their payment before
 * they raise the card, and copy it into the reply afterwards, so the reply shows the new state.
 */
#include "game/api/player/card.h"

#include "server/home/growth.h"
#include "server/home/player.h"

// Photos: lists, strengthening, bloom, and the idols' decks.

namespace server {
namespace {

using namespace ::HttpRequest::Card;
using namespace ::HttpRequest::Deck;

const PlayerAnswer<CardListRequest> kList([](const auto&, Player& player) {
  CardListResponse reply;
  reply.card_list = player.cards;
  reply.deck = player.decks;
  return reply;
});
const PlayerAnswer<CardTopRequest> kTop([](const auto&, Player& player) {
  CardTopResponse reply;
  reply.is_box_badge = player.isMarked("card");
  reply.is_album_badge = player.isMarked("album");
  reply.footer = player.footer();
  return reply;
});
// Goes from the photo's master record to its character group and looks for an idol that both lists
// share. A photo or group without a master record shows nobody, so the answer is false.
bool showsOneOf(const platform::Array<int>& idols, int photo) {
  auto* base = find(master().Card, photo);
  auto* group = base ? find(master().CharacterGroup, base->group_id) : nullptr;
  return group && std::ranges::find_first_of(group->list, idols) != group->list.end();
}

const PlayerAnswer<CardBoxRequest> kBox([](const auto& asked, Player& player) {
  // An empty chara_list means no filter, so it must be tested first: showsOneOf finds nobody in an
  // empty list and would reject every mark.
  auto shows = [&](const Mark& mark) {
    return asked.chara_list.empty() || showsOneOf(asked.chara_list, mark.id);
  };
  CardBoxResponse reply;
  reply.badge_list.clear();
  for (auto& mark : player.seeMarks("card", shows))
    reply.badge_list.push_back(copyOf(SvCardBoxBadge{mark.id}));
  return reply;
});
const PlayerAnswer<CardAlbumRequest> kAlbum([](const auto&, Player& player) {
  CardAlbumResponse reply;
  reply.badge_list.clear();
  for (auto& mark : player.seeMarks("album"))
    reply.badge_list.push_back(copyOf(SvCardAlbumBadge{mark.id, mark.sub}));
  return reply;
});

// The player's card with its master record.
struct Owned {
  // One id serves both lookups, in the player's cards and in the master table. It throws if either
  // fails, so neither pointer is null once an Owned exists and the handlers use them unchecked.
  Owned(const Player& player, int id) : card(player.card(id)), base(find(master().Card, id)) {
    if (!card || !base) throw Refused{Code::DATA_NOT_EXIST, "このフォトを持っていません。"};
  }
  SvCard* card;
  const SvCardBase* base;
};

const PlayerAnswer<CardMergeExecRequest> kStrengthen([](const auto& asked, Player& player) {
  Owned owned(player, asked.card_id);
  SvCard& card = *owned.card;
  // At level 38 of 40 only 1 or 2 pass; at the maximum the difference is 0 and nothing does.
  // Subtracting here, instead of adding up_level to lv, keeps a huge request from overflowing.
  if (asked.up_level < 1 || asked.up_level > card.max_lv - card.lv)
    throw Refused{Code::ILLEGAL_ARGUMENT, "これ以上強化できません。"};
  int points = 0, gold = 0;
  // A row holds the price of reaching its own level, so the current level's row is left out and
  // the target's is counted. From level 3 with up_level 2, rows 4 and 5 of the photo's rarity are
  // summed.
  for (auto& row : master().CardLv) {
    if (row->rarity != owned.base->rarity || row->lv <= card.lv || row->lv > card.lv + asked.up_level)
      continue;
    points += row->exp;
    gold += row->gold;
  }
  player.pay(ItemDef::CARD_MERGE_POINT, points);
  player.pay(ItemDef::GOLD, gold);
  CardMergeExecResponse reply;
  // Stores the new level and hands back the old one in a single step. The copy and the stacks
  // below are read after this and after paying, so they show what is left.
  reply.old_lv = std::exchange(card.lv, card.lv + asked.up_level);
  reply.card = copyOf(card);
  reply.point = player.stack(ItemDef::CARD_MERGE_POINT);
  reply.gold = player.stack(ItemDef::GOLD);
  player.note("strengthen");
  return reply;
});

// ---------------------------------------------------------------- bloom

// Nothing to do.
const PlayerAnswer<CardEvoRequest> kBloomTop([](const auto&, Player&) { return CardEvoResponse(); });

// What the next step costs in coins; 0 when there is none. `step` is 0 to 2.
int bloomGold(const SvCardBase& base, int step) {
  auto rarity = std::ranges::find(master().Rarity, base.rarity, [](auto& row) { return row->rarity; });
  // Keeps the index below inside its three prices.
  if (rarity == master().Rarity.end() || step > 2) return 0;
  return std::array{(*rarity)->gold_evo1, (*rarity)->gold_evo2, (*rarity)->gold_evo3}[step];
}
// The highest evo a photo can reach: the last of its first three steps that has both a coin price
// and a recipe. With all three priced, a recipe list of {5, 7, 0} gives 2.
int bloomMax(const SvCardBase& base) {
  int most = 0;
  for (int step = 0; step < std::min<int>(base.recipe.size(), 3); ++step)
    if (bloomGold(base, step) > 0 && base.recipe[step] > 0) most = step + 1;
  return most;
}

const PlayerAnswer<CardEvoExecRequest> kBloom([](const auto& asked, Player& player) {
  Owned owned(player, asked.card_id);
  SvCard& card = *owned.card;
  // evo counts the blooms done and is also the index of the next step. Since bloomMax never
  // exceeds the recipe list's size, this check also keeps recipe[card.evo] below in range.
  if (card.evo >= bloomMax(*owned.base)) throw Refused{Code::ILLEGAL_ARGUMENT, "これ以上開花できません。"};
  CardEvoExecResponse reply;
  reply.item = player.pay(ItemDef::GOLD, bloomGold(*owned.base, card.evo));
  auto* recipe = find(master().Recipe, owned.base->recipe[card.evo]);
  // A step whose recipe id isn't in the table falls back on the recipe filed under the photo's own
  // id. If that is missing too, the bloom costs only coins.
  if (!recipe) recipe = find(master().Recipe, card.base_id);
  if (recipe)
    for (auto& need : recipe->list)
      for (auto& stack : player.pay(need->k, need->v)) reply.item.push_back(stack);
  reply.old_evo = card.evo++;
  // Compares with the stage before the bloom. A card at evo 1 that shows picture 1 moves on to 2,
  // while one set back to picture 0 stays there.
  if (card.disp_type == reply.old_evo) card.disp_type = card.evo;  // goes on showing its latest picture
  reply.card = copyOf(card);
  player.mark("album", card.base_id, card.evo);
  player.note("bloom");
  return reply;
});

const PlayerAnswer<CardViewChangeRequest> kView([](const auto& asked, Player& player) {
  Owned owned(player, asked.card_id);
  // Picture 0 is there from the start and each bloom adds one, so evo 2 allows 0, 1 and 2.
  if (asked.pict_type < 0 || asked.pict_type > owned.card->evo) throw Refused{Code::ILLEGAL_ARGUMENT};
  owned.card->disp_type = asked.pict_type;
  return CardViewChangeResponse();
});

// ---------------------------------------------------------------- decks

const PlayerAnswer<DeckCardChangeRequest> kDeck([](const auto& asked, Player& player) {
  auto chara = std::ranges::find(player.decks, asked.chara_id, [](auto& chara) { return chara->chara_id; });
  if (chara == player.decks.end()) throw Refused{Code::ILLEGAL_ARGUMENT};
  auto& list = (*chara)->deck_list;
  auto deck = std::ranges::find(list, asked.deck_idx, [](auto& deck) { return deck->index; });
  if (deck == list.end()) throw Refused{Code::ILLEGAL_ARGUMENT};
  if (static_cast<int>(asked.select_card_ids.size()) > player.user.deck_card)
    throw Refused{Code::ERR_CHAPTER_OVER_SIZE_IN_DECK, "フォトが多すぎます。"};
  // 0 is an empty place and may repeat; other ids must be owned and appear once. {7, 0, 0} passes
  // for an owned 7, {7, 7} doesn't. The whole list is checked before the deck is changed, so a
  // refusal leaves it as it was.
  for (int id : asked.select_card_ids)
    if (id != 0 && (!player.card(id) || std::ranges::count(asked.select_card_ids, id) > 1))
      throw Refused{Code::ILLEGAL_ARGUMENT, "このフォトは編成できません。"};

  (*deck)->card_id_list = asked.select_card_ids;
  (*deck)->card_id_list.resize(player.user.deck_card);
  if (!asked.name.empty()) (*deck)->name = asked.name;
  if (asked.set_main)  // else the one before stays it
    for (auto& other : list) other->is_main = other == *deck;
  return DeckCardChangeResponse();
});

}  // namespace
}  // namespace server
