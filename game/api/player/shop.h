/*
 * Describes the requests and replies for buying in item shops, for listing and using items, for
 * buying currency products and for listing ways to recover stamina. A purchase builds on a list:
 * the catalog_id of an entry becomes the id of ItemShopExecRequest, and a product_id from the
 * lineup goes into CpShopExecRequest. The recovery request here only lists the choices;
 * UserTimeRecoveryRequest in user.h carries one out.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// Shops, the player's items, the bought currency and the ways to recover stamina.

namespace HttpRequest::ItemShop {

struct ShopResponse : Reply<ShopResponse> {
  FIELDS(head, shop_id)
  Shared<Home::SvHomeHeader> head;
  int shop_id = 0;
};
struct ShopRequest : Endpoint<ShopRequest, ShopResponse> {
  static constexpr EndpointInfo kInfo{"Shop.do"};
};

// Times are in milliseconds; 0 means no limit of that kind.
struct SvCatalogList {
  FIELDS(catalog_id, catalog_name, get_prize, cost_item_id, cost_item_num, user_cost_num, limit_type,
         limit_num, user_limit_num, term_limit_num, user_term_limit_num, term_start, term_end)
  int catalog_id = 0;
  std::string catalog_name;
  Shared<Util::SvPrize> get_prize;
  // The price is cost_item_num pieces of the item cost_item_id. With a price of 30 and a
  // user_cost_num of 100, three purchases are covered and 10 pieces remain.
  int cost_item_id = 0, cost_item_num = 0;
  int user_cost_num = 0;                                  // what the player has of that item
  // limit_type gives the period over which limit_num counts: with limit_num 5, type 1 means five a
  // day and type 2 five a month. A limit_num of 0 means unlimited, not sold out.
  int limit_type = 0, limit_num = 0, user_limit_num = 0;  // 1 a day, 2 a month, 0 the whole sale
  // A second limit, kept apart from the one above; here too 0 means that there is none.
  int term_limit_num = 0, user_term_limit_num = 0;
  // Test for 0 before comparing with the clock, or an entry without an end would look long
  // expired. The values need 64 bits, as an int of milliseconds runs out after about 24 days.
  std::int64_t term_start = 0, term_end = 0;
};
struct ItemShopListResponse : Reply<ItemShopListResponse> {
  FIELDS(shop_name, category, exchange_type, catalog_list)
  std::string shop_name;
  int category = 0, exchange_type = 0;
  Records<SvCatalogList> catalog_list;
};
struct ItemShopListRequest : Endpoint<ItemShopListRequest, ItemShopListResponse> {
  static constexpr EndpointInfo kInfo{"ItemShopList.do"};
  FIELDS(id)
  int id = 0;
};

struct SvShopTabList {
  FIELDS(shop_id, shop_name, shop_type, cost_item, term_start, term_end)
  int shop_id = 0;
  std::string shop_name;
  int shop_type = 0, cost_item = 0;
  std::int64_t term_start = 0, term_end = 0;
};
// Has the fields of ItemShopListResponse plus the tabs, so one reply can fill both the tabs and
// the open shop's catalogue. It repeats those fields instead of inheriting them, so a change meant
// for both replies has to be made twice.
struct ItemShopTabListResponse : Reply<ItemShopTabListResponse> {
  FIELDS(shop_name, category, exchange_type, catalog_list, tab)
  std::string shop_name;
  int category = 0, exchange_type = 0;
  Records<SvCatalogList> catalog_list;
  Records<SvShopTabList> tab;
};
struct ItemShopTabListRequest : Endpoint<ItemShopTabListRequest, ItemShopTabListResponse> {
  static constexpr EndpointInfo kInfo{"ItemShopTabList.do"};
  FIELDS(id)
  int id = 0;
};

struct ItemShopExecResponse : Reply<ItemShopExecResponse> {
  FIELDS(item, cp, reward)
  Records<Item::SvItem> item;
  Shared<User::SvCp> cp;
  Shared<Util::SvRewardPack> reward;
};
struct ItemShopExecRequest : Endpoint<ItemShopExecRequest, ItemShopExecResponse> {
  static constexpr EndpointInfo kInfo{"ItemShopExec.do"};
  FIELDS(id)
  int id = 0;  // the catalogue's entry
};

// A reward for event points, reached at `cost_item_num` of them.
struct SvEventCatalogList {
  // The first six fields have the names used in SvCatalogList, but there are no limits and no sale
  // period. Here cost_item_num is a threshold and not a price: at 500 with a user_cost_num of 320,
  // 180 points are still missing.
  FIELDS(catalog_id, catalog_name, get_prize, cost_item_id, cost_item_num, user_cost_num, is_loop)
  int catalog_id = 0;
  std::string catalog_name;
  Shared<Util::SvPrize> get_prize;
  int cost_item_id = 0, cost_item_num = 0, user_cost_num = 0;
  bool is_loop = false;
};

}  // namespace HttpRequest::ItemShop

namespace HttpRequest::Item {

struct ItemListResponse : Reply<ItemListResponse> {
  FIELDS(item_list)
  Records<SvItem> item_list;
};
struct ItemListRequest : Endpoint<ItemListRequest, ItemListResponse> {
  static constexpr EndpointInfo kInfo{"ItemList.do"};
};

struct UseItemResponse : Reply<UseItemResponse> {
  FIELDS(item)
  Shared<SvItem> item;
};
struct UseItemRequest : Endpoint<UseItemRequest, UseItemResponse> {
  static constexpr EndpointInfo kInfo{"UseItem.do"};
  // Picks a thing that the player owns by its 64-bit unique id; the int item ids, such as
  // use_item_id below, name the kind of item instead.
  FIELDS(use_uniq_id)
  std::int64_t use_uniq_id = 0;
};

}  // namespace HttpRequest::Item

namespace HttpRequest::CpShop {

struct SvCpShopLineup {
  FIELDS(product_id)
  std::string product_id;
};
struct CpShopListResponse : Reply<CpShopListResponse> {
  FIELDS(lineup)
  Records<SvCpShopLineup> lineup;
};
struct CpShopListRequest : Endpoint<CpShopListRequest, CpShopListResponse> {
  static constexpr EndpointInfo kInfo{"CpShopList.do"};
  // Send the same pair again with CpShopExecRequest, since the product_id it buys comes from the
  // lineup asked for with these values.
  FIELDS(platform, store)
  int platform = 0, store = 0;
};

struct CpShopExecResponse : Reply<CpShopExecResponse> {
  FIELDS(head)
  Shared<Home::SvHomeHeader> head;
};
struct CpShopExecRequest : Endpoint<CpShopExecRequest, CpShopExecResponse> {
  static constexpr EndpointInfo kInfo{"CpShopExec.do"};
  FIELDS(platform, store, product_id)
  int platform = 0, store = 0;
  std::string product_id;
};

}  // namespace HttpRequest::CpShop

namespace HttpRequest::Recovery {

struct SvShopRecoveryList {
  // use_type decides which fields state the cost: use_cp for 1, and the unique id, item id, number
  // held and expiry for 2.
  FIELDS(use_type, name, text, use_cp, use_uniq_id, use_item_id, user_item_num, limit, recovery_point,
         category)
  int use_type = 0;  // 1 the currency, 2 an item
  std::string name, text;
  int use_cp = 0;
  std::int64_t use_uniq_id = 0;
  int use_item_id = 0, user_item_num = 0;
  // A point in time and not a count, despite the name. Check for 0 first, or an item that never
  // expires would seem expired.
  std::int64_t limit = 0;                // when the item expires, in milliseconds; 0: never
  // The unit of recovery_point depends on category. On a gauge of 120, a value of 50 restores 60
  // points in category 2 and 50 points in category 3.
  int recovery_point = 0, category = 0;  // category 2: percent of the gauge, 3: points
};
struct ShopRecoveryListResponse : Reply<ShopRecoveryListResponse> {
  FIELDS(recovery_list)
  Records<SvShopRecoveryList> recovery_list;
};
struct ShopRecoveryListRequest : Endpoint<ShopRecoveryListRequest, ShopRecoveryListResponse> {
  static constexpr EndpointInfo kInfo{"ShopRecoveryList.do"};
  // The default 0 is neither kind, so set the flag; UserTimeRecoveryRequest uses the same coding.
  FIELDS(stamina_flg)
  int stamina_flg = 0;  // 1 for stories, 2 for mini-games
};

}  // namespace HttpRequest::Recovery
