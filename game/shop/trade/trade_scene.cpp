/*
 * Connects the trade view with the server: it fetches the entries of one shop at a time, hands
 * them to the view and carries out exchanges. The first reply, or its absence, leads to the List
 * state, where a tab is selected. After an exchange the same shop is fetched again before anything
 * is told, so that the view knows whether it is still open.
 */
#include "game/shop/trade/trade_scene.h"

#include "framework/ui/manager.h"
#include "game/data/connection.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"

KNOWN(Vexa::Scenes::TradeShop::Scene)

namespace Vexa::Scenes::TradeShop {

using Common::UI::Header::Manager;

void Scene::OnInitScene() {
  if (!sceneArg) sceneArg = std::make_shared<Argument>();
  // The page attribute shares this object, so a later change of openShopId is seen there too.
  attr->arg = sceneArg;
}

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(SceneState::Initialize); });
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 34;
  view_ =
      QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/TradeShop/UI/ui_trade_shop", {.group = GroupName});
  view_->requestShop = {this, [this](int id, auto then) { RequestShopData(id, then); }};
  view_->onBuyItem = {this, [this](const Entry& entry) { RequestShopExec(entry); }};
  // The title texts come from the view, which must therefore exist by now.
  Common::UI::Bars::Show(
      Common::UI::Footer::Manager::NowTab::None,
      {.title = view_->titleTextKey.header, .info = view_->titleTextKey.description, .help_id = kHelp});
  Manager::HidePlayer();
  // List follows even without an answer. There are no tabs then, so List_Init calls UpdateView,
  // which shows the note about missing information.
  RequestShopData(sceneArg->openShopId, {this, [this](bool) { mode_.set(SceneState::List); }});
}

void Scene::List_Init() {
  view_->SetActiveTab(sceneArg->openShopId);
  if (!view_->openTab()) view_->UpdateView();
}

void Scene::RequestShopData(int shopId, platform::Callback<bool> then) {
  Connection::Http::Request(::HttpRequest::ItemShop::ItemShopTabListRequest::Create(shopId),
                            {this,
                             [=, this](auto& reply, int, auto&) {
                               // The view takes the reply before `then` runs, as the callbacks
                               // draw from it. Without a reply, the lists and openShopId stay as
                               // they were.
                               if (reply) view_->SetShopList(shopId, *reply);
                               if (reply) sceneArg->openShopId = shopId;
                               then(reply != nullptr);
                             }},
                            false);
}

// ---------------------------------------------------------------- an exchange

void Scene::RequestShopExec(const Entry& entry) {
  // Fixed before the purchase starts, so both callbacks ask for the shop of this exchange.
  int shop = view_->openTab()->shopId;
  auto changed = [=, this] { RequestShopData(shop, {this, [this](bool) { view_->UpdateView(); }}); };
  auto bought = [=, this](const PrizeData::List& came) {
    RequestShopData(shop, {this, [=, this](bool) { showBought(entry, came); }});
  };
  Common::UI::Shop::buy(entry, {this, bought}, {this, changed});
}

// A shop may have closed with this exchange; the player hears of it last.
void Scene::showBought(const Entry& entry, const PrizeData::List& came) {
  // The list is none if the new reply no longer names the shop. UpdateView would then open the
  // closing window, so it waits until the purchase message is done.
  bool isOpen = view_->openTab()->itemList.has_value();
  if (isOpen) view_->UpdateView();
  Common::UI::Shop::tellBought(entry, came, entry->catalog_name + "を購入しました。",
                               {this, [=, this] {
                                  showPlayer();
                                  if (!isOpen) view_->UpdateView();
                                }});
}

// Whose coins may be fewer now.
void Scene::showPlayer() {
  if (!view_->guest->active()) return Manager::ResetHeadStatus();
  // Switched off before the header is rebuilt, so later exchanges only reset its status unless the
  // guest is turned on again.
  view_->guest->setActive(false);
  Manager::Dispose();
  Manager::Create(Common::UI::Header::TYPE::NORMAL);
  Manager::Start();
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::TradeShop
