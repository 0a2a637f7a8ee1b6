/*
 * Shows the shop's menu and its list of items, one page at a time, and passes the player's choices
 * to the callbacks that its owner has set. A list of entries becomes copies of one template cell,
 * which are removed and built anew each time. A tap on a cell asks for confirmation, then compares
 * the price with the header's balance and either reports the purchase or asks for more diamonds.
 */
#include "game/shop/top/shop_view.h"

#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/sound.h"
#include "game/shop/dialogs/manager.h"
#include "game/ui/parts/amount.h"
#include "game/ui/screen/header.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Shop::View)

namespace Vexa::Scenes::Shop {

using Common::UI::Shop::withDiamond;
using platform::format;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

// What the header shows is always the latest.
static ::HttpRequest::User::SvCp balance() {
  auto& head = Common::UI::Header::Manager::GetHomeHeader();
  // Each step may be missing, and then a default SvCp is used.
  return head && head->user && head->user->cp ? *head->user->cp : ::HttpRequest::User::SvCp();
}

// ---------------------------------------------------------------- the menu

void View::awake() {
  auto bind = [this](const platform::Ref<platform::Button>& button, platform::Callback<>& act) {
    // The callback is captured by reference to the member, so a tap runs what it holds at that
    // moment. The owner can therefore fill it after awake.
    button->onClick().add({this, [&act] {
                             Sound::PlayOk();
                             act();
                           }});
  };
  bind(btnDia, onClickStartDiamond);
  bind(btnItem, onClickStartBuyItem);
  bind(btnAP, onClickRecoveryAP);
  bind(btnSP, onClickRecoverySP);
  bind(btnTrade, onClickTrade);
}

void View::HidePages() {
  ui_shop_menu->setActive(false);
  ui_shopChapterTab->setActive(false);
}

void View::SetShopMenuView() {
  ui_shop_menu->setActive(true);
  ui_shopChapterTab->setActive(false);
  showBalance();
}

void View::showBalance() {
  using QRVFW::uGUI::TextManager;
  auto cp = balance();
  // Runs on each update, so the text is set only when the number differs. The shown values start
  // at -1, which lets even a first balance of 0 be written.
  if (std::exchange(shownBuy, cp.buy) != cp.buy) TextManager::SetTextRaw(txtBuy, withDiamond(cp.buy));
  if (std::exchange(shownFree, cp.free) != cp.free) TextManager::SetTextRaw(txtFree, withDiamond(cp.free));
}

// ---------------------------------------------------------------- the items

void View::SetShopBuyItemView(const Entries& catalog) {
  ui_shop_menu->setActive(false);
  ui_shopChapterTab->setActive(true);
  buyItemTitle->setText("アイテム購入");
  ClearContents();
  // Entries without a prize are left out, because addItem and confirm rely on one.
  for (auto& entry : catalog)
    if (entry && entry->get_prize) addItem(entry);
  unownedObj->setActive(itemContent.empty());
}

void View::ClearContents() {
  // The vector is emptied before the nodes go, so it keeps no removed cells.
  for (auto& item : std::exchange(itemContent, {}))
    if (item) item->node().remove();
}

void View::addItem(const Entry& entry) {
  auto item = Maker::Create(&cell->node(), {.root = SetCellItemList})->component<Cell>();
  itemContent.push_back(item);
  item->node().setActive(true);
  auto& prize = *entry->get_prize;
  Cell::createIcon("img_icon_item_" + std::to_string(prize.id), prize.num, item->GetItemIconRect());
  auto button = item->SetItemContent(*entry);
  if (!button) return;
  button->onClick().add({this, [this, entry] { confirm(entry); }});
  // Read after SetItemContent, so the mark goes with a button that cannot be pressed.
  item->node().find("sold_out")->setActive(!button->isInteractable());
}

void View::confirm(const Entry& entry) {
  Sound::PlayOk();
  PrizeData prize(entry->get_prize);
  auto decided = [this, entry] {
    auto cp = balance();
    // The balance is read when the player decides, not when the question opens. At a price of 300
    // with 100 free and 150 bought diamonds, 50 are missing and AskForDia gets 50; at 0 or below
    // the purchase goes on.
    int missing = entry->cost_item_num - cp.free - cp.buy;
    missing <= 0 ? onClickItemBuyFromList(entry) : Common::UI::Shop::Manager::AskForDia(missing, {});
  };
  Common::UI::Shop::askToBuy(entry,
                             format("ダイヤ {0}個を消費して、\n{1}を{2}個、\n購入しますか？",
                                    amount(entry->cost_item_num), prize.name(), amount(prize.num())),
                             {this, decided});
}

}  // namespace Vexa::Scenes::Shop
