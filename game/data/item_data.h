#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/api/records/player.h"
#include "game/api/records/player_master.h"

// A stack of items that the player has, joined with the master data. It is only a view: what it tells is the
// state of now.
class ItemData {
 public:
  using SvItem = HttpRequest::Item::SvItem;
  using SvItemBase = HttpRequest::Item::SvItemBase;
  using Ref = std::shared_ptr<ItemData>;
  using List = std::vector<Ref>;

  ItemData(std::int64_t uniqId, platform::Shared<const SvItemBase> base)
      : base_data(std::move(base)), uniq_id(uniqId) {}

  platform::Shared<const SvItemBase> base_data;
  std::int64_t uniq_id = 0;

  // The server's record; one with zeros when there is none any more.
  platform::Shared<const SvItem> get() const;
  int num() const;  // 0 once it has expired

  // ---- when it expires, in milliseconds of the server's clock

  bool IsLimit() const { return limitUnixTime() > 0; }
  std::int64_t limitUnixTime() const;  // 0: never
  std::int64_t limitRemain() const;
  std::string limit() const;  // as a date
  bool overLimit() const { return base_data->is_limit && checkOverLimit(get()->limit); }
  static bool checkOverLimit(std::int64_t limit);

  // ---- the player's items; expired ones are left out

  static Ref update(const platform::Shared<SvItem>& item);
  static Ref update(const platform::Shared<HttpRequest::Item::SvItemGet>& got);
  static List update(const HttpRequest::Records<SvItem>& items);
  static List update(const HttpRequest::Records<HttpRequest::Item::SvItemGet>& gots);
  static Ref getByUniqId(std::int64_t uniqId);
  // The first stack, also when nothing is left in it.
  static Ref getByItemId(int itemId);
  static List getList();
  static List getListByType(int type);
  static List getListByTab(int tab);
  static List getListByItemId(int itemId);
  static void DataClear();
};
