#pragma once

#include "framework/purchase/manager.h"
#include "game/api/player/shop.h"
#include "game/shop/parts/buy_cell.h"
#include "game/shop/parts/uses.h"

namespace Vexa::Common::UI::Shop {

// One thing on the shelves of the shop's windows. Each way to fill it gives its button.
class ItemBuySetContent final : public BuyCell {
 public:
  FIELDS_AFTER(BuyCell, NumButton, NumText)
  using ProductInfo = QRVFW::InAppPurchase::Manager::ProductInfo;
  using Catalog = ::HttpRequest::ItemShop::SvCatalogList;
  using Option = ::HttpRequest::Recovery::SvShopRecoveryList;

  // Diamonds, for money.
  Button SetDiaContent(const ProductInfo& product);
  // Diamonds, for what a partner wants.
  Button SetDiaYelkOffer(const std::string& message);
  // An item, for diamonds. None when the master data doesn't know it.
  Button SetItemContent(const Catalog& entry);
  // A way to recover stamina; `diamonds` is the player's balance. Those for SP can be used several times at
  // once.
  Button SetItemContent(Stamina mode, const Option& option, Uses uses, int diamonds);

  // 0 where it can't be chosen.
  int UseItemNum() const { return useItemNum; }

 private:
  void setUseItemNum(int count);

  platform::Ref<platform::Button> NumButton;
  platform::Ref<platform::Text> NumText;
  int useItemNum = 0;
};

}  // namespace Vexa::Common::UI::Shop
