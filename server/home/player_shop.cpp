/*
 * Sells goods for items or diamonds and restores the two stamina gauges. Shops, wares and ways of
 * recovery come from rules tables. The function shown joins a ware with the player's own counts
 * and end of sale; the catalogue and the purchase both use it, so they judge by the same numbers.
 * Stamina is restored through kRecover or by using an item in kUse, and both end in recover.
 */
#include "game/api/player/shop.h"

#include "framework/http/define.h"
#include "game/api/player/user.h"
#include "server/home/player.h"
#include "server/products.h"

// Shops, items and the recovery of stamina.

namespace server {
namespace {

using namespace ::HttpRequest::ItemShop;
using namespace ::HttpRequest::Recovery;

struct Ware : SvCatalogList {
  FIELDS_AFTER(SvCatalogList, first_days)
  int first_days = 0;  // sold so long from the player's first day on
};
struct Shop : SvShopTabList {
  FIELDS_AFTER(SvShopTabList, category, exchange_type, catalog)
  int category = 0, exchange_type = 0;
  Records<Ware> catalog;
};
struct ShopTable {
  static constexpr const char* kFile = "shops";
  FIELDS(item_shop, list)
  int item_shop = 0;  // the one that sells for diamonds
  Records<Shop> list;
};

// The start belongs to the term, the end doesn't, and an end of 0 means no end. It serves shops
// and wares alike.
bool isInTerm(const auto& sale) {
  return sale.term_start <= now() && (sale.term_end == 0 || now() < sale.term_end);
}

// Null stands for an unknown shop as well as for one outside its term. kCatalog refuses then,
// while kTabs just leaves the catalogue out.
const Shop* findShop(int id) {
  for (auto& shop : rules<ShopTable>().list)
    if (shop->shop_id == id && isInTerm(*shop)) return shop.get();
  return nullptr;
}

// An entry with what the player has and has bought.
std::shared_ptr<SvCatalogList> shown(const Player& player, const Shop& shop, const Ware& entry) {
  auto shown = copyOf<SvCatalogList>(entry);
  // Such an offer ends at another time for each player: with 7 days, a week after `game_start`,
  // whatever end the table has.
  if (entry.first_days > 0) shown->term_end = player.game_start + entry.first_days * kDay;
  bool isTrade = shop.exchange_type == GameDef::SHOP_EXCHANGE_TYPE_ITEM;
  shown->cost_item_id = isTrade ? shop.cost_item : 0;
  // Bought and free diamonds count together.
  shown->user_cost_num = isTrade ? player.count(shop.cost_item) : player.user.cp->buy + player.user.cp->free;
  // Two counts are needed: one in the range of the ware's limit, so that a daily limit opens again
  // the next day, and one over all time for `term_limit_num`.
  Range range = entry.limit_type == GameDef::SHOP_LIMIT_TYPE_DAY     ? Range::Day
                : entry.limit_type == GameDef::SHOP_LIMIT_TYPE_MONTH ? Range::Month
                                                                     : Range::Total;
  shown->user_limit_num = player.noted("catalog", range, entry.catalog_id);
  shown->user_term_limit_num = player.noted("catalog", Range::Total, entry.catalog_id);
  return shown;
}

template <class Reply>
void showCatalog(Reply& reply, const Player& player, const Shop& shop) {
  reply.shop_name = shop.shop_name;
  reply.category = shop.category;
  reply.exchange_type = shop.exchange_type;
  reply.catalog_list.clear();
  for (auto& entry : shop.catalog) {
    auto ware = shown(player, shop, *entry);
    // A ware used up for good disappears. One at its daily or monthly limit stays in the list, and
    // kBuy refuses it until the next period.
    bool isGone = ware->term_limit_num > 0 && ware->user_term_limit_num >= ware->term_limit_num;
    if (isInTerm(*ware) && !isGone) reply.catalog_list.push_back(ware);
  }
}

const PlayerAnswer<ShopRequest> kShop([](const auto&, Player& player) {
  ShopResponse reply;
  reply.head = player.header();
  reply.shop_id = rules<ShopTable>().item_shop;
  return reply;
});
const PlayerAnswer<ItemShopListRequest> kCatalog([](const auto& asked, Player& player) {
  auto* shop = findShop(asked.id);
  if (!shop) throw Refused{Code::ERR_SHOP_OUT_OF_TERM, "このショップは閉店しました。"};
  ItemShopListResponse reply;
  showCatalog(reply, player, *shop);
  return reply;
});
// A shop that has closed comes without a catalogue; its tab tells the player.
const PlayerAnswer<ItemShopTabListRequest> kTabs([](const auto& asked, Player& player) {
  ItemShopTabListResponse reply;
  for (auto& shop : rules<ShopTable>().list)
    if (shop->exchange_type == GameDef::SHOP_EXCHANGE_TYPE_ITEM && isInTerm(*shop))
      reply.tab.push_back(copyOf<SvShopTabList>(*shop));
  // Without an id in the request, the first open tab is shown.
  int id = asked.id != 0 || reply.tab.empty() ? asked.id : reply.tab[0]->shop_id;
  if (auto* shop = findShop(id)) showCatalog(reply, player, *shop);
  return reply;
});

const PlayerAnswer<ItemShopExecRequest> kBuy([](const auto& asked, Player& player) {
  std::shared_ptr<SvCatalogList> entry;
  const Shop* shop = nullptr;
  // The request names only the ware, so the shop is searched for. If several open shops had the
  // same catalogue id, the last would win, and purchases are counted by this id alone; it should
  // be unique across shops.
  for (auto& one : rules<ShopTable>().list)
    for (auto& sold : one->catalog)
      if (sold->catalog_id == asked.id && isInTerm(*one))
        shop = one.get(), entry = shown(player, *one, *sold);
  // The ware's own term is tested on the copy, because only that has the player's personal end of
  // sale.
  if (!entry || !isInTerm(*entry)) throw Refused{Code::ERR_SHOP_OUT_OF_TERM, "販売期間が終了しました。"};
  if ((entry->limit_num > 0 && entry->user_limit_num >= entry->limit_num) ||
      (entry->term_limit_num > 0 && entry->user_term_limit_num >= entry->term_limit_num))
    throw Refused{Code::ERR_SHOP_CNT_OVER, "購入回数の上限に達しています。"};

  ItemShopExecResponse reply;
  if (shop->exchange_type == GameDef::SHOP_EXCHANGE_TYPE_ITEM)
    reply.item = player.pay(shop->cost_item, entry->cost_item_num);
  else
    player.payCp(entry->cost_item_num);
  // This is the count that shown reads for both limits, so it needs the same name and id.
  player.note("catalog", 1, entry->catalog_id);
  reply.reward = std::make_shared<Util::SvRewardPack>();
  player.give(*reply.reward, *entry->get_prize, AddCauseDef::CP_SHOP);
  // Copied last, so that the balance is the one after payment and prize.
  reply.cp = copyOf(*player.user.cp);
  return reply;
});

// ---------------------------------------------------------------- diamonds

using namespace ::HttpRequest::CpShop;

const Answer<CpShopListRequest> kProducts([](const auto& asked, Caller&) {
  using Define = QRVFW::Server::CommonDef;
  CpShopListResponse reply;
  reply.lineup.clear();
  // Each platform goes with its own store. For other pairs the line-up stays empty, without an
  // error.
  bool isKnown = (asked.platform == Define::PLATFORM_ANDROID && asked.store == Define::STORE_GOOGLE_PLAY) ||
                 (asked.platform == Define::PLATFORM_IOS && asked.store == Define::STORE_APP_STORE);
  for (auto& product : products())
    if (isKnown && !product.google_promo_flg)
      reply.lineup.push_back(copyOf(SvCpShopLineup{product.product_id}));
  return reply;
});

// Diamonds are only given for a receipt of the store.
const PlayerAnswer<CpShopExecRequest> kBuyProduct([](const auto&, Player&) -> CpShopExecResponse {
  throw Refused{QRVFW::Common::Server::ResCode::CP_ERROR, "ダイヤはストアで購入してください。"};
});

// ---------------------------------------------------------------- items and recovery

struct RecoveryTable {
  static constexpr const char* kFile = "recovery";
  FIELDS(sp_limit, ap, sp)
  int sp_limit = 0;
  Records<SvShopRecoveryList> ap, sp;
};

// Uses an option so many times. Stories' stamina ends at its maximum, that of mini-games at the limit.
void recover(Player& player, const SvShopRecoveryList& option, bool isSp, int uses) {
  auto& gauge = isSp ? player.sp : player.ap;
  Player::refill(gauge, 0);
  // The larger of the two is taken, so a limit below the gauge's own maximum can't lower the
  // ceiling.
  int most = isSp ? std::max(rules<RecoveryTable>().sp_limit, gauge.max) : gauge.max;
  if (gauge.now >= most) throw Refused{Code::ERR_HOME_RECOVER_OVER, "これ以上回復できません。"};
  // Category 2 gives a percentage of the maximum: 50 points on a gauge of 70 restore 35. The
  // division rounds down and can yield 0, hence the minimum of 1 below.
  int points = option.category == 2 ? gauge.max * option.recovery_point / 100 : option.recovery_point;
  // What goes over the ceiling is lost: at 90 of 100, an option of 30 points adds 10.
  Player::refill(gauge, std::min(std::max(points, 1) * uses, most - gauge.now));
}

const PlayerAnswer<ShopRecoveryListRequest> kRecoveries([](const auto& asked, Player& player) {
  auto& table = rules<RecoveryTable>();
  ShopRecoveryListResponse reply;
  reply.recovery_list.clear();
  for (auto& option : asked.stamina_flg == GameDef::STAMINA_TYPE_SP ? table.sp : table.ap) {
    // A diamond option is listed once. An item option is listed for each usable stack, since
    // stacks of one item can expire at different times, and not at all for a player who has none.
    if (option->use_type == GameDef::USE_TYPE_CP) reply.recovery_list.push_back(option);
    for (auto& stack : player.items) {
      bool isUsable = stack->num > 0 && (stack->limit <= 0 || stack->limit > now());
      if (option->use_type != GameDef::USE_TYPE_ITEM || stack->id != option->use_item_id || !isUsable)
        continue;
      // The option belongs to the table, so the details of the stack go on a copy.
      auto shown = copyOf(*option);
      shown->use_uniq_id = stack->uniq_id;
      shown->user_item_num = stack->num;
      shown->limit = stack->limit;
      reply.recovery_list.push_back(shown);
    }
  }
  // What expires first is to be used first.
  std::ranges::stable_sort(reply.recovery_list, {},
                           [](auto& option) { return option->limit > 0 ? option->limit : INT64_MAX; });
  return reply;
});

// An unknown, an expired and a too small stack are refused alike. A stack used up stays in
// `player.items` with 0, which is why kRecoveries looks at the number. The result is the player's
// own record and already has the new number.
std::shared_ptr<Item::SvItem> takeFrom(Player& player, std::int64_t uniqId, int num) {
  auto stack = std::ranges::find(player.items, uniqId, [](auto& stack) { return stack->uniq_id; });
  bool isUsable = stack != player.items.end() && ((*stack)->limit <= 0 || (*stack)->limit > now());
  if (!isUsable || (*stack)->num < num) throw Refused{Code::ERR_LESS_ITEM_COUNT, "アイテムが足りません。"};
  (*stack)->num -= num;
  return *stack;
}

const PlayerAnswer<User::UserTimeRecoveryRequest> kRecover([](const auto& asked, Player& player) {
  bool isSp = asked.stamina_flg == GameDef::STAMINA_TYPE_SP;
  // Without the lower bound, a negative number would add items instead of taking them. For
  // stories' stamina the number asked for is ignored.
  int uses = isSp ? std::clamp(asked.sp_use_num, 1, 100) : 1;
  auto& options = isSp ? rules<RecoveryTable>().sp : rules<RecoveryTable>().ap;
  User::UserTimeRecoveryResponse reply;
  int item = 0;
  if (asked.use_uniq_id != 0) {
    reply.item = takeFrom(player, asked.use_uniq_id, uses);
    item = reply.item->id;
  }
  // An item has to fit the option. Without one, the price in the request picks it and must match
  // exactly; the test for more than 0 keeps options without a price from matching a request that
  // names neither.
  auto option = std::ranges::find_if(options, [&](auto& option) {
    return item != 0 ? option->use_item_id == item : option->use_cp > 0 && option->use_cp == asked.use_cp;
  });
  if (option == options.end()) throw Refused{Code::ILLEGAL_ARGUMENT, "この方法では回復できません。"};
  // Charged per use, at the table's price: 3 uses at 50 cost 150.
  if (item == 0) player.payCp((*option)->use_cp * uses);
  recover(player, **option, isSp, uses);
  // Header and balance are taken last, after payment and recovery.
  reply.head = player.header();
  reply.cp = copyOf(*player.user.cp);
  return reply;
});

const PlayerAnswer<Item::ItemListRequest> kItems([](const auto&, Player& player) {
  Item::ItemListResponse reply;
  reply.item_list = player.items;
  return reply;
});

// What restores stamina can be used at once.
const PlayerAnswer<Item::UseItemRequest> kUse([](const auto& asked, Player& player) {
  Item::UseItemResponse reply;
  reply.item = takeFrom(player, asked.use_uniq_id, 1);
  // The item decides which gauge is filled: the options for stories are searched first, then those
  // for mini-games. The comma in the return runs recover before the reply goes out.
  for (bool isSp : {false, true})
    for (auto& option : isSp ? rules<RecoveryTable>().sp : rules<RecoveryTable>().ap)
      if (option->use_item_id == reply.item->id) return recover(player, *option, isSp, 1), reply;
  throw Refused{Code::ILLEGAL_ARGUMENT, "このアイテムは使えません。"};
});

}  // namespace
}  // namespace server
