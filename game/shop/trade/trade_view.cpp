/*
 * Shows the trade shops as tabs over one scrolling list. A selected tab draws its entries if it
 * has them and otherwise requests them through the owner's callback. Drawing reads the open tab
 * anew, fills rows by index and shows the amount held of the shop's currency. A tap on a row's
 * button asks for confirmation before the exchange is reported.
 */
#include "game/shop/trade/trade_view.h"

#include "framework/http/define.h"
#include "framework/scene/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/items/item_info.h"
#include "game/ui/parts/amount.h"
#include "game/ui/window/text_window.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::TradeShop::View)

namespace Vexa::Scenes::TradeShop {

using Common::UI::CommonButton::ButtonManager;
using platform::format;
using platform::Node;
using platform::Ref;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- the tabs

void View::awake() {
  auto filter = ButtonManager::CreateButton(
      ButtonManager::Type::WhiteM, "交換可能\n<color=#ff2a6b>ON</color>", buyEnableBtnBase, {}, true);
  filter->node().rect()->stretch();
  // With its button disabled, the filter serves only as a label here.
  filter->button()->setInteractable(false);
  possValueText->setText("----");
  auto fill = [this](int index, const Ref<Node>& row) { OnUpdate(index, *row); };
  scroll->onStartItem = {this, fill};
  scroll->onUpdateItem = {this, fill};
}

void View::SetShopList(int requested, const Reply& reply) {
  // Tabs are built from the first reply that names shops and stay for good. A shop that is absent
  // later keeps its tab but loses its list, which UpdateView takes as closed.
  if (tabList.empty())
    for (auto& shop : reply.tab) {
      std::size_t index = tabList.size();
      tabList.push_back(std::make_unique<TradeTabList>(
          commonTab, listBaseObj, *shop,
          platform::Callback<>(this, [this, index] { OnChangeTab(*tabList.at(index)); })));
    }
  for (auto& tab : tabList) {
    bool isFirst = tab == tabList.front() && !reply.catalog_list.isNull();
    // Every tab takes every reply, so the others lose their entries and fetch them again when
    // opened. If shop 0 was requested and the tabs are 7 and 9, the entries go to 7.
    tab->take(reply, requested == 0 ? isFirst : requested == tab->shopId);
  }
}

void View::SetActiveTab(int shopId) {
  if (tabList.empty()) return;
  // An id without a tab, such as 0, selects the first one.
  auto tab = std::ranges::find(tabList, shopId, [](auto& tab) { return tab->shopId; });
  (tab == tabList.end() ? tabList.front() : *tab)->SetTabSelect();
}

TradeTabList* View::openTab() const {
  auto tab = std::ranges::find_if(tabList, [](auto& tab) { return tab->IsTabSelect(); });
  return tab == tabList.end() ? nullptr : tab->get();
}

// Without an answer the tab before it opens again.
void View::OnChangeTab(TradeTabList& tab) {
  if (tab.itemList) return UpdateView();
  requestShop(tab.shopId, {this, [this](bool came) {
                             if (came) return UpdateView();
                             // A failed request has not touched the lists, so the earlier tab can
                             // usually be drawn without asking again.
                             if (shown && shown->itemList) return shown->SetTabSelect();
                             tellMissing();
                           }});
}

// ---------------------------------------------------------------- the list

void View::UpdateView() {
  auto tab = openTab();
  if (!tab) return tellMissing();
  // Call this for an open tab only after its reply has been taken; before that, a list not yet
  // fetched would look like a closed shop.
  if (!tab->itemList) return tellClosed();
  int count = static_cast<int>(tab->itemList->size());
  // The exchange stores the new count even when it differs: going from 5 entries to 4 in the same
  // tab sets the list up again. For another tab it is skipped, and rows is set below.
  if (shown == tab && count == std::exchange(rows, count)) {
    scroll->Refresh();
  } else {
    shown = tab;
    rows = count;
    scroll->Clear();
    scroll->Setup(count);
  }
  // This also hides a note that tellMissing has left.
  noteText->node().setActive(count == 0);
  noteText->setText("いま交換できるものはありません。");
  UpdateTextValue();
}

void View::tellMissing() {
  noteText->node().setActive(true);
  noteText->setText("交換所の情報を取得できませんでした。");
}

void View::tellClosed() {
  using Window = Common::UI::TextWindow::View;
  auto leave = [](int) { QRVFW::Scene::Manager::ChangeSceneNoReturn("Home"); };
  auto window = Window::Create("交換期間終了", "交換期間が終了しました。\nホームに戻ります。",
                               platform::Callback<int>::always(leave), Window::BUTTON_TYPE::Type1, false);
  window->SetButton(0, "OK", Window::BUTTON_COLOR::Blue, {window.get(), [] { Sound::PlayOk(); }}, true);
}

void View::OnUpdate(int index, Node& row) {
  auto tab = openTab();
  // A row may come with an index outside the list, and is then hidden.
  bool isShown = tab && tab->itemList && index >= 0 && index < static_cast<int>(tab->itemList->size());
  row.setActive(isShown);
  if (!isShown) return;
  // A copy, since the button's callback keeps it while a later reply may replace the list.
  Entry entry = tab->itemList->at(index);
  auto view = row.component<Common::UI::ListCell::ItemInfoView>();
  view->Init();
  view->SetupPrize(entry->get_prize);
  view->SetTextWithIcon(true, amount(entry->cost_item_num));
  // Below 0 means no limit and 0 means none left. With 3 left the button reads あと3回; with -1 it
  // has no count.
  int left = Common::UI::Shop::timesLeft(*entry);
  bool isLimited = left >= 0;
  view->SetButton(isLimited ? format("あと{0}回\n交換する", left) : "交換する",
                  {this, [this, entry] { OnBuyItemButton(entry); }}, isLimited);
  view->button()->node().parent()->rect()->stretch();
  // Offered if 120 coins are held at a price of 100, but not when the limit is used up.
  Common::UI::Shop::offer(*view->button(), left != 0 && entry->user_cost_num >= entry->cost_item_num);
}

// What the player has of the shop's currency.
void View::UpdateTextValue() {
  // Needs an open tab with a list, which UpdateView has checked.
  auto& items = *openTab()->itemList;
  if (items.empty()) return possValueText->setText("----");
  // The first entry speaks for the whole shop, both for the currency and for the amount held.
  auto& entry = *items.front();
  std::string icon;
  // An item unknown to the base data gets no icon, only the amount. Otherwise id 12 gives
  // ui_icon_txt_12, while gold has an icon name of its own.
  if (Context::data().basedata()->GetItemData(entry.cost_item_id))
    icon = entry.cost_item_id == QRVFW::Server::ItemDef::GOLD
               ? "[cus icon=ui_icon_txt_coin01]"
               : format("[cus icon=ui_icon_txt_{0}]", entry.cost_item_id);
  QRVFW::uGUI::TextManager::SetTextRaw(possValueText, icon + "    " + amount(entry.user_cost_num));
}

void View::OnBuyItemButton(const Entry& entry) {
  Sound::PlayOk();
  // May be null, in which case the question leaves the currency's name empty.
  auto cost = Context::data().basedata()->GetItemData(entry->cost_item_id);
  Common::UI::Shop::askToBuy(
      entry,
      format("{0} {1}個を消費して、\n{2}x{3}を購入しますか？", cost ? cost->name : "",
             amount(entry->cost_item_num), entry->catalog_name, amount(entry->get_prize->num)),
      {this, [this, entry] { onBuyItem(entry); }});
}

}  // namespace Vexa::Scenes::TradeShop
