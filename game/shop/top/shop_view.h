#pragma once

#include "framework/ui/icon_text.h"
#include "game/shop/parts/item_buy_set_content.h"
#include "game/shop/parts/purchase.h"

namespace Vexa::Scenes::Shop {

using Common::UI::Shop::Entry;

// The kiosk: its menu, and the items that it sells for diamonds.
class View final : public platform::Component {
 public:
  using Entries = ::HttpRequest::Records<::HttpRequest::ItemShop::SvCatalogList>;
  FIELDS(ui_shop_menu, btnDia, btnItem, btnAP, btnSP, btnTrade, txtBuy, txtFree, ui_shopChapterTab,
         buyItemTitle, unownedObj, SetCellItemList, cell)

  platform::Callback<> onClickStartDiamond, onClickStartBuyItem, onClickRecoveryAP, onClickRecoverySP,
      onClickTrade;
  platform::Callback<const Entry&> onClickItemBuyFromList;

  void awake() override;
  // It always has the balance of the header.
  void update() override { showBalance(); }
  void HidePages();
  void SetShopMenuView();
  void SetShopBuyItemView(const Entries& catalog);
  void ClearContents();

 private:
  using Cell = Common::UI::Shop::ItemBuySetContent;
  void showBalance();
  void addItem(const Entry& entry);
  void confirm(const Entry& entry);

  platform::Ref<platform::Node> ui_shop_menu, ui_shopChapterTab, unownedObj, SetCellItemList;
  platform::Ref<platform::Button> btnDia, btnItem, btnAP, btnSP, btnTrade;
  platform::Ref<QRVFW::uGUI::TextWithIcon> txtBuy, txtFree;
  platform::Ref<platform::Text> buyItemTitle;
  platform::Ref<Cell> cell;  // an item is a copy of it
  std::vector<platform::Ref<Cell>> itemContent;
  int shownBuy = -1, shownFree = -1;
};

}  // namespace Vexa::Scenes::Shop
