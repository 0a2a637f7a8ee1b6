#include "game/api/player/gacha.h"

#include "platform/values/format.h"
#include "server/dice.h"
#include "server/home/player.h"

// The photo shoots.

namespace server {
namespace {

using namespace ::HttpRequest::Gacha;

struct Offer : SvGachaInfo {
  FIELDS_AFTER(SvGachaInfo, odds, last, chara_list, day, once)
  Array<int> odds, last;  // for each rarity from 1 up; for the last photo of several
  Array<int> chara_list;  // only these idols; all when there are none
  int day = 0;            // how often a day; 0: no limit
  bool once = false;
};
struct GachaTable {
  static constexpr const char* kFile = "gacha";
  FIELDS(charge_point_max, list)
  int charge_point_max = 0;
  Records<Offer> list;
};

constexpr std::size_t kHistory = 100, kPage = 20;

bool isOffered(const Player& player, const Offer& offer) {
  bool isInTerm = offer.start_ts <= now() && (offer.end_ts == 0 || now() < offer.end_ts);
  return isInTerm && !(offer.once && player.noted("gacha", Range::Total, offer.id));
}

const PlayerAnswer<GachaRequest> kTop([](const auto&, Player& player) {
  GachaResponse reply;
  reply.header = player.header();
  reply.info_list.clear();
  for (auto& offer : rules<GachaTable>().list) {
    if (!isOffered(player, *offer)) continue;
    reply.info_list.push_back(copyOf<SvGachaInfo>(*offer));
    if (offer->end_ts == 0)
      reply.info_list.back()->end_ts = now() + 365 * kDay;  // the screen always names a day
  }
  reply.has_redraw = !player.redraw.empty();
  reply.charge_point = player.charge_point;
  reply.charge_point_max = rules<GachaTable>().charge_point_max;
  reply.premium_ticket = player.count(ItemDef::GACHA_PREMIUM);
  reply.normal_ticket = player.count(ItemDef::GACHA_NORMAL);
  return reply;
});

// ---------------------------------------------------------------- the draw

int drawRarity(const Array<int>& odds) {
  int sum = 0;
  for (int part : odds) sum += part;
  int left = roll(sum), rarity = 0;
  while (left >= odds[rarity]) left -= odds[rarity++];
  return rarity + 1;
}

// One with an idol of the list. When there is none of the rarity, the next lower one serves.
std::shared_ptr<Util::SvPrize> drawCard(const Offer& offer, int rarity) {
  std::vector<int> cards;
  for (; rarity > 0 && cards.empty(); --rarity)
    for (auto& card : master().Card) {
      auto* group = find(master().CharacterGroup, card->group_id);
      auto isMeant = [&](int idol) {
        return std::ranges::find(offer.chara_list, idol) != offer.chara_list.end();
      };
      if (card->rarity == rarity &&
          (offer.chara_list.empty() || (group && std::ranges::any_of(group->list, isMeant))))
        cards.push_back(card->id);
    }
  if (cards.empty()) throw Refused{Code::GACHA_ERROR, "撮影できるフォトがありません。"};
  return copyOf(prizeOf(GameDef::PRIZE_TYPE_CARD, cards[roll(static_cast<int>(cards.size()))], 1));
}

Records<Util::SvPrize> draw(const Offer& offer, int count) {
  Records<Util::SvPrize> cards(0);
  for (int i = 1; i <= count; ++i) {
    bool isLast = count > 1 && i == count && !offer.last.empty();
    cards.push_back(drawCard(offer, drawRarity(isLast ? offer.last : offer.odds)));
    cards.back()->cause = AddCauseDef::GACHA;
  }
  return cards;
}

// The staging follows the best photo.
void stage(SvGachaExec& result) {
  const Card::SvCardBase* best = nullptr;
  for (auto& prize : result.prize)
    if (auto* card = prize->type == GameDef::PRIZE_TYPE_CARD ? find(master().Card, prize->id) : nullptr)
      if (!best || card->rarity > best->rarity) best = card;
  if (!best) return;
  result.effect = best->rarity >= GameDef::RARITY_R5   ? GameDef::GACHA_EFFECT1_RAINBOW
                  : best->rarity == GameDef::RARITY_R4 ? GameDef::GACHA_EFFECT1_GOLD
                                                       : GameDef::GACHA_EFFECT1_WHITE;
  result.style = GameDef::GACHA_STYLE_UNIFORM_W + roll(3);
  auto* group = find(master().CharacterGroup, best->group_id);
  auto* idol = group && !group->list.empty() ? find(master().Character, group->list[0]) : nullptr;
  if (idol) result.run_unit = idol->unit_id;
}

// Gives the photos, and one of the highest rarity whenever the charge gauge is full.
std::shared_ptr<SvGachaExec> keep(Player& player, const Offer& offer, const Records<Util::SvPrize>& cards) {
  auto result = std::make_shared<SvGachaExec>();
  player.give(*result, cards, AddCauseDef::GACHA);
  player.note("draw", static_cast<int>(cards.size()));
  player.charge_point += offer.charge * static_cast<int>(cards.size());
  if (int full = rules<GachaTable>().charge_point_max; player.charge_point >= full) {
    player.charge_point -= full;
    player.give(*result, *drawCard(offer, GameDef::RARITY_R5), AddCauseDef::GACHA_CHARGE);
  }
  for (auto& prize : result->prize) {
    if (prize->type != GameDef::PRIZE_TYPE_CARD) continue;
    auto drawn = std::make_shared<SvGachaHistory>();
    static_cast<Util::SvPrize&>(*drawn) = *prize;
    drawn->gacha_name = offer.name;
    drawn->create_ts = now();
    player.draws.insert(player.draws.begin(), drawn);
  }
  if (player.draws.size() > kHistory) player.draws.resize(kHistory);
  stage(*result);
  return result;
}

// Photos that aren't the player's yet.
std::shared_ptr<SvGachaExec> show(const Records<Util::SvPrize>& cards) {
  auto result = std::make_shared<SvGachaExec>();
  for (auto& card : cards) {
    result->prize.push_back(copyOf(*card));
    result->prize.back()->is_base = true;
  }
  stage(*result);
  return result;
}

const PlayerAnswer<GachaExecRequest> kDraw([](const auto& asked, Player& player) {
  auto* offer = find(rules<GachaTable>().list, asked.id);
  if (!offer) throw Refused{Code::GACHA_INVALID_ID, "この撮影はありません。"};
  if (!player.redraw.empty()) throw Refused{Code::GACHA_INVALID_TYPE, "先に撮影結果を確定してください。"};
  if (!isOffered(player, *offer)) throw Refused{Code::GACHA_FINISH, "この撮影は終了しました。"};
  if (asked.first != offer->first || asked.again != offer->again)
    throw Refused{Code::GACHA_CONTINUOUS_DISCOUNT_FINISH, "割引は終了しました。"};
  if (offer->day > 0 && player.noted("gacha", Range::Day, offer->id) >= offer->day)
    throw Refused{Code::GACHA_LIMIT_COUNT_OVER, "今日の撮影回数の上限に達しています。"};

  // A shoot of several that takes tickets can also be taken one by one.
  bool isSingle = offer->multi > 0 && asked.multi == 0;
  if ((offer->multi == 0 && asked.multi != 0) ||
      (isSingle && offer->point_type != GameDef::GACHA_POINT_TYPE_ITEM))
    throw Refused{Code::GACHA_INVALID_LINEUP, "撮影枚数を確認してください。"};
  int count = isSingle ? 1 : offer->lineup_num;
  int price = offer->multi > 0 ? offer->cost * count : offer->cost;
  if (offer->point_type == GameDef::GACHA_POINT_TYPE_ITEM)
    player.pay(offer->point_id, price);
  else
    player.payCp(price, offer->point_type == GameDef::GACHA_POINT_TYPE_CP_BUY);

  GachaExecResponse reply;
  auto cards = draw(*offer, count);
  if (offer->gacha_type == GameDef::GACHA_TYPE_REDRAW) {
    player.redraw = cards;
    player.redraw_gacha = offer->id;
    reply.reward = show(cards);
  } else {
    player.note("gacha", 1, offer->id);
    reply.reward = keep(player, *offer, cards);
  }
  return reply;
});

const PlayerAnswer<GachaRedrawRequest> kRedraw([](const auto& asked, Player& player) {
  auto* offer = find(rules<GachaTable>().list, player.redraw_gacha);
  if (player.redraw.empty() || !offer) throw Refused{Code::GACHA_FINISH, "撮影結果はすでに確定しています。"};
  GachaRedrawResponse reply;
  if (asked.is_ok) {
    player.note("gacha", 1, offer->id);
    reply.reward = keep(player, *offer, std::exchange(player.redraw, {}));
    return reply;
  }
  if (asked.is_redraw) player.redraw = draw(*offer, offer->lineup_num);
  reply.reward = show(player.redraw);
  return reply;
});

const PlayerAnswer<GachaHistoryRequest> kPast([](const auto& asked, Player& player) {
  GachaHistoryResponse reply;
  reply.list = pageOf(player.draws, asked.page, kPage);
  reply.max_page = pages(player.draws.size(), kPage);
  return reply;
});

}  // namespace
}  // namespace server
