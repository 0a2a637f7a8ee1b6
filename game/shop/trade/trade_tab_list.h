#pragma once

#include <optional>

#include "game/shop/parts/purchase.h"
#include "game/ui/screen/tab_list.h"

namespace Vexa::Scenes::TradeShop {

using Common::UI::Shop::Entry;

// The tab of one shop, with what the server told of it.
class TradeTabList final : public Ranking::Table::UI::Tab::TabList {
 public:
  using Content = Ranking::Table::UI::Tab::TabVertical::Content;
  using Reply = ::HttpRequest::ItemShop::ItemShopTabListResponse;

  // `opened` runs whenever the tab is selected.
  TradeTabList(const Content& tabs, const platform::Ref<platform::Node>& list,
               const ::HttpRequest::ItemShop::SvShopTabList& shop, platform::Callback<> opened);
  // A reply has the entries of one shop only; `isAsked` tells whether it is this one.
  void take(const Reply& reply, bool isAsked);
  bool IsTabSelect() const { return tab->isOn(); }

  const int shopId;
  // None while nobody has asked for them, and when the shop has closed.
  std::optional<std::vector<Entry>> itemList;

 private:
  void OnChangeToggle() override;
  platform::Callback<> opened;
};

}  // namespace Vexa::Scenes::TradeShop
