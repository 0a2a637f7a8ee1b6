/*
 * Runs the shop screen as a chain of states, where setting a mode leads to the _Init method of
 * that state. Start-up builds the view and goes either to the items or, through ShopInit and a
 * request for the list, to the menu. The view reports taps through callbacks that are bound here.
 * The last list received stays in shopList, from which the items page is drawn, while page_
 * remembers which title the bar shows.
 */
#include "game/shop/top/shop_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/shop/dialogs/manager.h"
#include "game/shop/trade/trade_scene.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Shop::Scene)

namespace Vexa::Scenes::Shop {

using Common::UI::Header::Manager;
using Shops = Common::UI::Shop::Manager;
using Sound = Util::Sound::Player;
using Title = Common::UI::HeadTitle::Manager;

// ---------------------------------------------------------------- entering

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(State::Initialize); });
}

void Scene::Initialize_Init() {
  view_ = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Shop/UI/ui_shop", {.group = GroupName});
  // Both pages stay hidden until a state picks one, as the items may first have to be fetched.
  view_->HidePages();
  bindMenu();
  Common::UI::Bars::Show(Common::UI::Footer::Manager::NowTab::None, titleOf(page_));
  Sound::PlayHomeBGM();
  page_ == State::ShopItem ? openItems() : mode_.set(State::ShopInit);
}

Common::UI::HeadTitle::Content Scene::titleOf(State page) {
  bool isItems = page == State::ShopItem;
  return {.title = isItems ? "アイテム購入" : "ショップ",
          .info = isItems ? "購入したいアイテムを選択" : "購入したい項目を選択",
          .back = {this, [this] { onClickBackScene(); }},
          .help_id = isItems ? 33 : 32};
}

void Scene::showTitle(State page) {
  // Resets the bar only on a change. If the scene opens for the items but gets no list, page_ is
  // still ShopItem when ShopMenu_Init comes, so the menu's title replaces it.
  if (std::exchange(page_, page) != page) Title::Reset(titleOf(page), true);
}

void Scene::RequestShopList(platform::Callback<> then) {
  Shops::Create(Shops::Type::GetInfo, {}, {this, [this, then = std::move(then)] {
                                             // A missing list leaves the old one in place, so
                                             // shopList never becomes null again once it is set.
                                             if (auto& list = Shops::GetResShopList()) shopList = list;
                                             if (auto& shop = Shops::GetResShop())
                                               Manager::SetHeadStatus(shop->head);
                                             then();
                                           }});
}

// ---------------------------------------------------------------- the menu

void Scene::bindMenu() {
  view_->onClickStartDiamond = {this, [this] { mode_.set(State::ShopDia); }};
  view_->onClickStartBuyItem = {this, [this] { openItems(); }};
  view_->onClickRecoveryAP = {this, [] { Shops::CreateRecoveryAP({}, {}); }};
  view_->onClickRecoverySP = {this, [] { Shops::CreateRecoverySP({}, {}); }};
  // A new Argument has openShopId 0, which opens the first trade shop.
  view_->onClickTrade = {
      this, [] { QRVFW::Scene::Manager::ChangeScene("TradeShop", std::make_shared<TradeShop::Argument>()); }};
  view_->onClickItemBuyFromList = {this, [this](const Entry& entry) { RequestItemBuy(entry); }};
}

void Scene::ShopInit_Init() {
  view_->SetShopMenuView();
  RequestShopList({this, [this] { mode_.set(State::ShopMenu); }});
}

void Scene::ShopMenu_Init() {
  attr->arg = State::ShopMenu;
  showTitle(State::ShopMenu);
  view_->SetShopMenuView();
}

void Scene::ShopDia_Init() {
  // The menu returns only after another fetch, which also brings the header up to date.
  Shops::CreateBuyDia({this, [this] { RequestShopList({this, [this] { mode_.set(State::ShopMenu); }}); }});
}

// ---------------------------------------------------------------- the items

// They may still be missing.
void Scene::openItems() {
  if (shopList) return mode_.set(State::ShopItem);
  RequestShopList({this, [this] {
                     if (shopList) return mode_.set(State::ShopItem);
                     Dialog::Open({.msg = "アイテムの情報を取得できませんでした。",
                                   .size = Dialog::Size::S,
                                   .buttons = Dialog::Button::Close()});
                     mode_.set(State::ShopMenu);
                   }});
}

void Scene::ShopItem_Init() {
  attr->arg = State::ShopItem;
  showTitle(State::ShopItem);
  // Needs a shopList. Only openItems sets this state, and it checks for one first.
  view_->SetShopBuyItemView(shopList->catalog_list);
}

void Scene::RequestItemBuy(const Entry& entry) {
  auto showItems = [this] { view_->SetShopBuyItemView(shopList->catalog_list); };
  // The lambdas hold their own copy of the entry, because the reply replaces shopList and
  // showItems removes the cells while the purchase is still being reported.
  auto bought = [=, this](const PrizeData::List& came) {
    RequestShopList({this, [=] {
                       showItems();
                       PrizeData prize(entry->get_prize);
                       Common::UI::Shop::tellBought(
                           entry, came,
                           platform::format("{0}を\n{1}個、購入しました。", prize.name(), prize.num()), {});
                     }});
  };
  // Both callbacks fetch and redraw the items; only the first one also tells what was bought.
  Common::UI::Shop::buy(entry, {this, bought}, {this, [=, this] { RequestShopList({this, showItems}); }});
}

// ---------------------------------------------------------------- leaving

void Scene::onClickBackScene() {
  Sound::PlayCancel();
  if (!mode_.isState(State::ShopItem)) return QRVFW::Scene::Manager::BackSceneResultNothing();
  // The title changes at once, since ShopMenu_Init runs only after the reply. Going through
  // ShopInit shows the menu meanwhile and renews the list.
  showTitle(State::ShopMenu);
  view_->ClearContents();
  mode_.set(State::ShopInit);
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::Shop
