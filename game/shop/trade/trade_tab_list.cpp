/*
 * Keeps one shop's entries next to its tab. Each reply clears them, and they are filled again only
 * if the shop is both named in the reply and the one asked for.
 */
#include "game/shop/trade/trade_tab_list.h"

namespace Vexa::Scenes::TradeShop {

TradeTabList::TradeTabList(const Content& tabs, const platform::Ref<platform::Node>& list,
                           const ::HttpRequest::ItemShop::SvShopTabList& shop, platform::Callback<> opened)
    : shopId(shop.shop_id), opened(std::move(opened)) {
  Create(tabs, {list, shop.shop_name});
}

void TradeTabList::take(const Reply& reply, bool isAsked) {
  itemList.reset();
  bool isThere =
      std::ranges::any_of(reply.tab, [this](auto& shop) { return shop && shop->shop_id == shopId; });
  if (!isThere || !isAsked) return;
  itemList.emplace();
  // The rows and the purchase question use get_prize unchecked, so entries without one are
  // dropped.
  for (auto& entry : reply.catalog_list)
    if (entry && entry->get_prize) itemList->push_back(entry);
}

void TradeTabList::OnChangeToggle() {
  TabList::OnChangeToggle();
  if (IsTabSelect()) opened();
}

}  // namespace Vexa::Scenes::TradeShop
