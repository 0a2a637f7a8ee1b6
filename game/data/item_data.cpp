/*
 * Keeps the server's item records in one cache by uniq_id and hands out views that hold no more
 * than that id and the master data. A view looks its record up anew for each question, so it
 * follows later updates and survives the record's removal. Both the lists and the single lookups
 * go through getByUniqId(), which drops expired stacks and those without master data.
 */
#include "game/data/item_data.h"

#include "framework/core/time.h"
#include "game/data/cache.h"
#include "game/data/context.h"

using namespace HttpRequest;
using QRVFW::Common::Time::UnixTime;
using Vexa::Context;

namespace {

Vexa::Cache<Vexa::RecordMap<std::int64_t, ItemData::SvItem>> user_data;

std::int64_t now() { return QRVFW::Common::Time::Manager::clientTime(); }

// The stacks with anything in them whose view fits.
template <class Fits>
ItemData::List listOf(Fits fits) {
  ItemData::List items;
  for (auto& [id, record] : user_data) {
    auto item = record->num > 0 ? ItemData::getByUniqId(id) : nullptr;
    if (item && fits(*item->base_data)) items.push_back(item);
  }
  return items;
}

}  // namespace

platform::Shared<const ItemData::SvItem> ItemData::get() const {
  static const auto none = std::make_shared<const SvItem>();
  auto record = Vexa::recordOf(user_data, uniq_id);
  return record ? record : none;
}
int ItemData::num() const { return overLimit() ? 0 : get()->num; }

std::int64_t ItemData::limitUnixTime() const {
  // A negative limit becomes 0, which stands for never.
  return base_data->is_limit ? std::max<std::int64_t>(get()->limit, 0) : 0;
}
std::int64_t ItemData::limitRemain() const {
  return IsLimit() ? std::max<std::int64_t>(limitUnixTime() - now(), 0) : 0;
}
std::string ItemData::limit() const {
  return IsLimit() ? UnixTime::ConvertDateTimeString(limitUnixTime(), "yyyy/MM/dd HH:mm") : "---";
}
// A stack still counts in the very millisecond of its limit; it is over one millisecond later.
bool ItemData::checkOverLimit(std::int64_t limit) { return limit > 0 && limit < now(); }

// ---------------------------------------------------------------- the player's items

ItemData::Ref ItemData::update(const platform::Shared<SvItem>& item) {
  if (!item) return {};
  // The record is stored even if it has expired or lacks master data; then just the returned view
  // is null.
  user_data[item->uniq_id] = item;
  return getByUniqId(item->uniq_id);
}
ItemData::Ref ItemData::update(const platform::Shared<Item::SvItemGet>& got) {
  return got ? update(got->item) : nullptr;
}
ItemData::List ItemData::update(const Records<SvItem>& items) {
  return Vexa::collect(items, [](auto& item) { return update(item); });
}
ItemData::List ItemData::update(const Records<Item::SvItemGet>& gots) {
  return Vexa::collect(gots, [](auto& got) { return update(got); });
}

ItemData::Ref ItemData::getByUniqId(std::int64_t uniqId) {
  auto record = Vexa::recordOf(user_data, uniqId);
  if (!record || checkOverLimit(record->limit)) return {};
  auto base = Context::data().basedata()->GetItemData(record->id);
  return base ? std::make_shared<ItemData>(uniqId, base) : nullptr;
}
ItemData::Ref ItemData::getByItemId(int itemId) {
  for (auto& [id, record] : user_data)
    if (record->id == itemId)
      if (Ref item = getByUniqId(id)) return item;
  return {};
}

ItemData::List ItemData::getList() {
  return listOf([](auto&) { return true; });
}
ItemData::List ItemData::getListByType(int type) {
  return listOf([&](auto& base) { return base.type == type; });
}
ItemData::List ItemData::getListByTab(int tab) {
  constexpr int kOthers = 5;
  // Items without a tab of their own, with 0 in the master data, appear under tab 5.
  return listOf([&](auto& base) { return (base.tab == 0 ? kOthers : base.tab) == tab; });
}
ItemData::List ItemData::getListByItemId(int itemId) {
  return listOf([&](auto& base) { return base.id == itemId; });
}
void ItemData::DataClear() { user_data.clear(); }
