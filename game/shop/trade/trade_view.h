#pragma once

#include "framework/ui/icon_text.h"
#include "framework/ui/reuse_scroll.h"
#include "game/shop/trade/trade_tab_list.h"

namespace Vexa::Scenes::TradeShop {

// A tab for each shop. They share one list, which shows the entries of the open one.
class View final : public platform::Component {
 public:
  struct TitleTextKey {
    FIELDS(header, description)
    std::string header = "ランキングショップ", description = "好きなだけ買え";
  };
  FIELDS(titleTextKey, possValueText, buyEnableBtnBase, guest, commonTab, listBaseObj, scroll, noteText)
  using Reply = ::HttpRequest::ItemShop::ItemShopTabListResponse;

  TitleTextKey titleTextKey;
  platform::Ref<platform::Node> guest;  // stands in the player's place in the header
  // Asks for a shop's entries; the callback hears whether they came.
  platform::Callback<int, platform::Callback<bool>> requestShop;
  platform::Callback<const Entry&> onBuyItem;

  void awake() override;
  // What the server told when it was asked for that shop, or for the first one (0).
  void SetShopList(int requested, const Reply& reply);
  void SetActiveTab(int shopId);
  // The open shop. None before there are tabs.
  TradeTabList* openTab() const;
  // Shows it as it is now, or that it has closed.
  void UpdateView();

 private:
  void OnChangeTab(TradeTabList& tab);
  void OnUpdate(int index, platform::Node& row);
  void UpdateTextValue();
  void OnBuyItemButton(const Entry& entry);
  void tellMissing();
  void tellClosed();

  platform::Ref<QRVFW::uGUI::TextWithIcon> possValueText;
  platform::Ref<platform::Node> buyEnableBtnBase, listBaseObj;
  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
  platform::Ref<platform::Text> noteText;
  TradeTabList::Content commonTab;
  std::vector<std::unique_ptr<TradeTabList>> tabList;
  TradeTabList* shown = nullptr;  // whose entries the list has
  int rows = 0;
};

}  // namespace Vexa::Scenes::TradeShop
