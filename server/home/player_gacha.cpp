/*
 * Answers the requests of the photo shoots: what is on offer, the draw, its confirmation and the
 * history. kDraw checks the request, takes the payment and draws. The photos then go straight to
 * the player through keep, or, for a shoot of the redraw type, wait in player.redraw until kRedraw
 * confirms them. While something waits there, kDraw refuses another draw. The "gacha" note that
 * the limits per shoot rely on is written when the photos are kept, not when they are first drawn.
 */
#include "game/api/player/gacha.h"

#include "server/dice.h"
#include "server/home/shoots.h"

// The photo shoots.

namespace server {
namespace {

using namespace ::HttpRequest::Gacha;

// The history keeps the newest 100 photos, which makes five pages of 20 at most.
constexpr std::size_t kHistory = 100, kPage = 20;

bool isTaken(const Player& player, const Shoot& shoot) {
  return shoot.once && player.noted("gacha", Range::Total, shoot.id) > 0;
}
// A day of 0 means no daily limit. With 3, the shoot is taken once three notes stand for today; a
// note counts a draw, however many photos it brought.
bool isTakenToday(const Player& player, const Shoot& shoot) {
  return shoot.day > 0 && player.noted("gacha", Range::Day, shoot.id) >= shoot.day;
}

const PlayerAnswer<GachaRequest> kTop([](const auto&, Player& player) {
  GachaResponse reply;
  reply.header = player.header();
  reply.info_list.clear();
  for (const Shoot& shoot : shootsNow())
    if (!isTaken(player, shoot) && !isTakenToday(player, shoot))
      reply.info_list.push_back(copyOf<SvGachaInfo>(shoot));
  reply.has_redraw = !player.redraw.empty();
  reply.charge_point = player.charge_point;
  reply.charge_point_max = rules<ShootTable>().charge_point_max;
  reply.premium_ticket = player.count(ItemDef::GACHA_PREMIUM);
  reply.normal_ticket = player.count(ItemDef::GACHA_NORMAL);
  return reply;
});

// ---------------------------------------------------------------- the draw

int drawRarity(const Array<int>& odds) {
  int sum = 0;
  for (int part : odds) sum += part;
  // The odds are weights and needn't add up to 100. With {70, 25, 5} a roll of 80 loses 70, and
  // the remaining 10 is below 25, so the rarity is 2. The loop ends inside the list because the
  // roll is below the sum.
  int left = roll(sum), rarity = 0;
  while (left >= odds[rarity]) left -= odds[rarity++];
  return rarity + 1;
}

// The staging's class of a photo. One in five that is rare seems to be less at first, and rises.
int classAtFirst(int rarity) {
  int own = std::clamp(rarity - GameDef::RARITY_R3, 0, 2);
  constexpr int kOneIn = 5;
  // roll(own) is below own, so a class of 2 starts as 0 or 1, and a class of 1 as 0. Class 0 has
  // nothing lower and is left alone.
  return own > 0 && roll(kOneIn) == 0 ? roll(own) : own;
}

// Every photo the shoot offers at this rarity has the same chance. An empty choice is refused
// before the roll, which needs at least one photo to pick from. cause_b carries the staging's
// class along with the prize.
std::shared_ptr<Util::SvPrize> drawCard(const Shoot& shoot, int rarity) {
  auto photos = shoot.photos(rarity);
  if (photos.empty()) throw Refused{Code::GACHA_ERROR, "撮影できるフォトがありません。"};
  auto* photo = photos[roll(static_cast<int>(photos.size()))];
  auto prize = copyOf(prizeOf(GameDef::PRIZE_TYPE_CARD, photo->id, 1));
  prize->cause_b = classAtFirst(photo->rarity);
  return prize;
}

Records<Util::SvPrize> draw(const Shoot& shoot, int count) {
  Records<Util::SvPrize> cards(0);
  for (int i = 1; i <= count; ++i) {
    // The last photo of a draw of several uses the shoot's own odds for it, if it has them. In a
    // draw of ten, nine use odds and the tenth uses last; a single photo never does.
    bool isLast = count > 1 && i == count && !shoot.last.empty();
    cards.push_back(drawCard(shoot, drawRarity(isLast ? shoot.last : shoot.odds)));
    cards.back()->cause = AddCauseDef::GACHA;
  }
  return cards;
}

// The frame of an idol who has her birthday; empty on other days.
std::string birthdayFrame() {
  platform::DateTime today = platform::dateTime(now());
  // If idols share the birthday, the first in the master table gives the frame.
  for (auto& idol : master().Character)
    if (idol->birthday_m == today.month && idol->birthday_d == today.day)
      return "gacha_birthday_" + idol->alias;
  return {};
}

// The staging follows the best photo.
void stage(SvGachaExec& result) {
  result.frame_file = birthdayFrame();
  const Card::SvCardBase* best = nullptr;
  // Prizes other than photos are passed over, and among equals the earliest stays the best.
  for (auto& prize : result.prize)
    if (auto* card = prize->type == GameDef::PRIZE_TYPE_CARD ? find(master().Card, prize->id) : nullptr)
      if (!best || card->rarity > best->rarity) best = card;
  if (!best) return;
  const bool isBest = best->rarity >= GameDef::RARITY_R5;
  result.effect = isBest                               ? GameDef::GACHA_EFFECT1_RAINBOW
                  : best->rarity == GameDef::RARITY_R4 ? GameDef::GACHA_EFFECT1_GOLD
                                                       : GameDef::GACHA_EFFECT1_WHITE;
  // Something passes in the sky, every other time.
  if (isBest && roll(2) == 0) result.bg_effect = GameDef::GACHA_EFFECT3_RAINBOW + roll(3);
  result.style = GameDef::GACHA_STYLE_UNIFORM_W + roll(3);
  // The first idol of the best photo's group decides the unit. Without a group or idol, run_unit
  // keeps its default.
  auto* group = find(master().CharacterGroup, best->group_id);
  auto* idol = group && !group->list.empty() ? find(master().Character, group->list[0]) : nullptr;
  if (idol) result.run_unit = idol->unit_id;
}

// Gives the photos, and one of the highest rarity whenever the charge gauge is full.
std::shared_ptr<SvGachaExec> keep(Player& player, const Shoot& shoot, const Records<Util::SvPrize>& cards) {
  auto result = std::make_shared<SvGachaExec>();
  player.give(*result, cards, AddCauseDef::GACHA);
  player.note("draw", static_cast<int>(cards.size()));
  player.charge_point += shoot.charge * static_cast<int>(cards.size());
  // Takes off one full gauge instead of emptying it, so the rest carries over: with a maximum of
  // 100, 95 points and 10 more leave 5. The bonus photo itself adds no charge.
  if (int full = rules<ShootTable>().charge_point_max; player.charge_point >= full) {
    player.charge_point -= full;
    player.give(*result, *drawCard(shoot, GameDef::RARITY_R5), AddCauseDef::GACHA_CHARGE);
  }
  // Runs after the bonus was given, so that photo enters the history too.
  for (auto& prize : result->prize) {
    if (prize->type != GameDef::PRIZE_TYPE_CARD) continue;
    auto drawn = std::make_shared<SvGachaHistory>();
    static_cast<Util::SvPrize&>(*drawn) = *prize;
    drawn->gacha_name = shoot.name;
    drawn->create_ts = now();
    // Newest first, which is why cutting the list to kHistory below drops the oldest.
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
    // Shows a copy, since is_base is set on it and the photos waiting in player.redraw must stay
    // as they were drawn.
    result->prize.push_back(copyOf(*card));
    result->prize.back()->is_base = true;
  }
  stage(*result);
  return result;
}

const PlayerAnswer<GachaExecRequest> kDraw([](const auto& asked, Player& player) {
  // Tells an id that no shoot has from one that exists but isn't on now, which is refused further
  // down as finished.
  if (!find(rules<ShootTable>().list, asked.id))
    throw Refused{Code::GACHA_INVALID_ID, "この撮影はありません。"};
  std::vector<Shoot> shoots = shootsNow();
  auto shoot = std::ranges::find(shoots, asked.id, &Shoot::id);
  if (!player.redraw.empty()) throw Refused{Code::GACHA_INVALID_TYPE, "先に撮影結果を確定してください。"};
  if (shoot == shoots.end() || isTaken(player, *shoot))
    throw Refused{Code::GACHA_FINISH, "この撮影は終了しました。"};
  // The request repeats the discounts the player was shown. If they no longer match the shoot, it
  // is refused before anything is paid at another price.
  if (asked.first != shoot->first || asked.again != shoot->again)
    throw Refused{Code::GACHA_CONTINUOUS_DISCOUNT_FINISH, "割引は終了しました。"};
  if (isTakenToday(player, *shoot))
    throw Refused{Code::GACHA_LIMIT_COUNT_OVER, "今日の撮影回数の上限に達しています。"};

  // A shoot of several that takes tickets can also be taken one by one.
  bool isSingle = shoot->multi > 0 && asked.multi == 0;
  // A shoot without multi can't be asked for several, and one with multi gives single photos only
  // for tickets or other items, not for coins.
  if ((shoot->multi == 0 && asked.multi != 0) ||
      (isSingle && shoot->point_type != GameDef::GACHA_POINT_TYPE_ITEM))
    throw Refused{Code::GACHA_INVALID_LINEUP, "撮影枚数を確認してください。"};
  // A single photo costs the plain cost, the whole lineup the shoot's price().
  int count = isSingle ? 1 : shoot->lineup_num;
  int price = isSingle ? shoot->cost : shoot->price();
  if (shoot->point_type == GameDef::GACHA_POINT_TYPE_ITEM)
    player.pay(shoot->point_id, price);
  else
    player.payCp(price, shoot->point_type == GameDef::GACHA_POINT_TYPE_CP_BUY);

  GachaExecResponse reply;
  auto cards = draw(*shoot, count);
  // These photos aren't the player's yet: no note, no charge and no history until kRedraw passes
  // them to keep.
  if (shoot->gacha_type == GameDef::GACHA_TYPE_REDRAW) {
    player.redraw = cards;
    player.redraw_gacha = shoot->id;
    reply.reward = show(cards);
  } else {
    player.note("gacha", 1, shoot->id);
    reply.reward = keep(player, *shoot, cards);
  }
  return reply;
});

const PlayerAnswer<GachaRedrawRequest> kRedraw([](const auto& asked, Player& player) {
  // Searches the whole table, not shootsNow(), so a result that waits can still be confirmed after
  // its shoot has ended.
  auto* shoot = find(rules<ShootTable>().list, player.redraw_gacha);
  if (player.redraw.empty() || !shoot) throw Refused{Code::GACHA_FINISH, "撮影結果はすでに確定しています。"};
  GachaRedrawResponse reply;
  if (asked.is_ok) {
    player.note("gacha", 1, shoot->id);
    // The exchange hands over the waiting photos and empties player.redraw at once. That lets
    // kDraw work again and makes a second confirmation fail the check above.
    reply.reward = keep(player, *shoot, std::exchange(player.redraw, {}));
    return reply;
  }
  // Replaces the waiting photos without a new payment. With neither flag set, the same result is
  // shown again.
  if (asked.is_redraw) player.redraw = draw(*shoot, shoot->lineup_num);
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

// True while some shoot that is on costs nothing and neither its once nor its daily limit has been
// used up.
bool hasFreeShoot(const Player& player) {
  return std::ranges::any_of(shootsNow(), [&](const Shoot& shoot) {
    return shoot.price() == 0 && !isTaken(player, shoot) && !isTakenToday(player, shoot);
  });
}

}  // namespace server
