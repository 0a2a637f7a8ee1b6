/*
 * Lists the diamond products that both the store and the server offer, and carries one purchase
 * from the tap to the thank-you window. A tap leads through the age check to the store; its
 * success raises the shown balance, records the product, informs the player and reports the sale.
 * When that window closes, the list is asked for again. The purchase steps are static and share
 * _view, the balance and the last product, so they can finish after the window is gone.
 */
#include "game/shop/purchase/dia_buy_view.h"

#include "framework/http/define.h"
#include "framework/services/fox_util.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/shop/dialogs/manager.h"
#include "game/shop/iap_control.h"
#include "game/shop/purchase/item_text_view.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/web_view.h"
#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::Shop::DiaBuyView)

namespace Vexa::Common::UI::Shop {

using Common::Shop::InAppPurchase::IapControl;
using platform::Ref;
using Sound = Util::Sound::Player;
using Ui = QRVFW::uGUI::Manager;

namespace {

constexpr const char *TOKUTEI_BTN_TXT = "特定商取引法に\n基づく表記",
                     *TOKUTEI_WIN_TXT = "特定商取引法に基づく表記";

// Of "¥1,220".
int priceOf(const std::string& shown) {
  // Characters outside 0 to 9 are skipped, including every byte of a currency sign in UTF-8. A
  // text without digits gives 0.
  int price = 0;
  for (char sign : shown)
    if (sign >= '0' && sign <= '9') price = price * 10 + (sign - '0');
  return price;
}

}  // namespace

// ---------------------------------------------------------------- the window

Ref<DiaBuyView> DiaBuyView::CreateDiamondBuyListWindow(const Lineup& lineup, platform::Callback<> closed) {
  // Set before anything else because the handlers below and the static purchase steps reach the
  // window through it.
  _view = CreateBase<DiaBuyView>("ダイヤ購入", "Prefabs/UI/Shop/ui_shop_dia_buy_window",
                                 {.layer = QRVFW::uGUI::Layer::UI});
  DiaBuyView* self = _view.get();
  self->SetButton(0, "閉じる", BUTTON_COLOR::White, {self, [] { Sound::PlayCancel(); }}, true);
  // Has to come before SetDiamondList, which walks these products. Without a store the list stays
  // empty and the notice is shown instead.
  if (auto store = IapControl::Store::Instance()) store->GetProductInfo(self->products_);
  self->createLegalNotice();
  self->SetDiamondList(lineup);
  self->SetCloseWindowDelegate(std::move(closed));
  self->OpenWindow();
  return _view;
}

void DiaBuyView::update() {
  bool waits = IapControl::IsBuying();
  // Touches the window only when the store's state changes, not on each update, so a lock set
  // elsewhere isn't overwritten every time.
  if (std::exchange(waits_, waits) != waits) BaseWindowView()->SetInteractable(!waits);
}

void DiaBuyView::createLegalNotice() {
  using Buttons = CommonButton::ButtonManager;
  auto open = [] {
    constexpr int kLegalNotice = 1;
    Sound::PlayOk();
    WebView::View::Create(TOKUTEI_WIN_TXT, Context::data().basedata()->GetUrlData(kLegalNotice));
  };
  Buttons::CreateButton(Buttons::Type::WhiteM, TOKUTEI_BTN_TXT, SetShikinBtn, {this, open}, true);
}

// In the store's order: what the server offers today.
void DiaBuyView::SetDiamondList(const Lineup& lineup) {
  // The loop runs over a copy of the child list, because removing a cell may change the original
  // while it is walked.
  for (auto* cell : std::vector(SetCellitemBoard->children())) cell->remove();
  // Runs on every refill, also the one after a purchase, so the last product's id can be read only
  // until then.
  buyDiamondId.clear();
  for (const Product& product : products_) {
    auto isIt = [&](auto& offer) { return offer->product_id == product.product_id; };
    // The store may know products that the server doesn't offer now. Offers the store doesn't know
    // never reach this loop, so they get no cell either.
    if (std::ranges::none_of(lineup->lineup, isIt)) continue;
    auto cell = Ui::Create<ItemBuySetContent>("Prefabs/UI/Shop/ui_cell_item_info_item_shop",
                                              {.root = SetCellitemBoard});
    cell->SetDiaContent(product)->onClick().add(
        {this, [product] {
           Sound::PlayOk();
           Manager::AgeCheck(product, {_view.get(), [product] { BuyDiaExecHttp(product); }});
         }});
  }
  // Also corrects the notice after a refill, when a cell may have come or gone.
  noListText->node().setActive(SetCellitemBoard->children().empty());
  noListText->setText("現在、ダイヤを購入することはできません。");
}

// ---------------------------------------------------------------- a purchase

void DiaBuyView::BuyDiaExecHttp(const Product& product) {
  // The player may have left the window before a store that takes its time reports.
  if (IapControl::Buy(product.product_id, platform::Callback<>::always([product] { DiaBuyResult(product); })))
    addFreeCP = addBuyCP = 0;
}

// Uses no window member, so it works without a window.
void DiaBuyView::DiaBuyResult(const Product& product) {
  // The balance and the id are set before the window opens, so they are ready by the time it is on
  // screen.
  addToBalance(product);
  buyDiamondId = product.product_id;
  int diamonds = product.add_cp_buy + product.add_cp_free;
  // The free part is mentioned only when there is one: 60 paid and 5 free name both amounts, 60
  // and 0 only the first. The icon shows the sum.
  std::string text = product.add_cp_free <= 0
                         ? platform::format("ダイヤ[有償{0}個] 購入しました。", product.add_cp_buy)
                         : platform::format("ダイヤ[有償{0}個、無償{1}個]\n購入しました。",
                                            product.add_cp_buy, product.add_cp_free);
  auto icon = BuyCell::createIcon(BuyCell::DIA_PICTURE, diamonds);
  Item::View::CreateItemText("ダイヤ購入", {&icon->node()}, text, platform::Callback<>::always(refresh));
  track(product);
}

// The server has credited it already; its next header tells the same.
void DiaBuyView::addToBalance(const Product& product) {
  auto& head = Header::Manager::GetHomeHeader();
  // Without a loaded header there is no balance to add to, and both totals keep their values.
  if (!head || !head->user || !head->user->cp) return;
  // Works on a copy, so others who hold the old record don't see it change under them.
  auto balance = std::make_shared<::HttpRequest::User::SvCp>(*head->user->cp);
  // The totals are the new balance, not what was added: 100 paid diamonds and a purchase of 60
  // leave 160 here.
  addBuyCP = balance->buy += product.add_cp_buy;
  addFreeCP = balance->free += product.add_cp_free;
  Header::Manager::SetHeadStatusCP(balance);
}

void DiaBuyView::track(const Product& product) {
  FoxUtil::setUserInfo();
  FoxUtil::trackEvent({.name = "Talvinn!_Android_商品購入",
                       .id = 4,
                       .price = static_cast<double>(priceOf(product.store_view_price)),
                       .currency = "JPY",
                       .orderId = product.product_id,
                       .itemName = "Dia",
                       .sku = "A-001",
                       .quantity = 1});
}

// What was bought may have been the last one.
void DiaBuyView::refresh() {
  using Request = ::HttpRequest::CpShop::CpShopListRequest;
  using QRVFW::Common::Server::Define;
  // The thank-you window can outlast this one; then there is no list to fill.
  if (!_view) return;
  Connection::Http::Request(Request::Create(Define::PLATFORM_ANDROID, Define::STORE_GOOGLE_PLAY),
                            {_view.get(), [](auto& reply, int, auto&) {
                               // A failed request leaves the old shelves as they are. The store's
                               // products aren't fetched again, only matched against the new
                               // offers.
                               if (reply) _view->SetDiamondList(reply);
                             }});
}

}  // namespace Vexa::Common::UI::Shop
