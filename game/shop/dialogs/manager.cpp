/*
 * Opens the diamond list and the stamina recovery window through chains of server requests, each
 * reply being kept in a static member that the next step reads. Diamonds need the shop, then its
 * catalogue, then the diamond products; a recovery needs the shop, then its options. The order
 * matters, because later steps dereference what earlier ones stored. A missing reply ends the
 * chain, except that a recovery can go on with the shop it already has.
 */
#include "game/shop/dialogs/manager.h"

#include "framework/http/define.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/text_window.h"
#include "platform/values/format.h"

namespace Vexa::Common::UI::Shop {

using namespace ::HttpRequest;

void Manager::Create(Type type, const std::string& text, End end) {
  // Dropping both replies makes the `if` checks further down send their requests again. Without
  // this a second DiaShop goes straight to the diamond list.
  if (type == Type::GetInfo) resShop = nullptr, resShopList = nullptr;
  if (type == Type::RecoverAP) return GetShopHttp(Stamina::AP, text, end);
  if (type == Type::RecoverSP) return GetShopHttp(Stamina::SP, text, end);
  GetItemShopHttp(type, end);
}

void Manager::AskForDia(int missing, End end) {
  using Window = TextWindow::View;
  using Sound = Util::Sound::Player;
  auto window = Window::Create(
      "確認", platform::format("ダイヤが {0}個不足しています。\n購入しますか？", missing),
      platform::Callback<int>::always([end](int button) { button == 1 ? CreateBuyDia(end) : end(); }),
      Window::BUTTON_TYPE::Type2);
  window->SetButton(0, "キャンセル", Window::BUTTON_COLOR::Red, {window.get(), [] { Sound::PlayCancel(); }},
                    true);
  window->SetButton(1, "OK", Window::BUTTON_COLOR::Blue, {window.get(), [] { Sound::PlayOk(); }}, true);
}

void Manager::Dispose() {
  if (diaView) diaView->Dispose();
  if (recoverView) recoverView->Dispose();
  Util::Loader::Manager::UnLoadGroup(BuyCell::GroupName);
}

// `kept` is taken by reference and written after this call has returned, so it must be a static
// member, not a local. A failed request leaves the older reply in it.
template <class Request>
void Manager::ask(std::shared_ptr<Request> request, Kept<typename Request::ReplyRecord>& kept, const End& end,
                  std::function<void()> then) {
  using Reply = typename Request::ReplyRecord;
  Connection::Http::Request(request, Connection::FinishedWith<Reply>::always(
                                         [&kept, end, then = std::move(then)](auto& reply, int, auto&) {
                                           if (!reply) return end();
                                           kept = reply;
                                           then();
                                         }));
}

// ---------------------------------------------------------------- diamonds and the catalogue

void Manager::GetItemShopHttp(Type type, const End& end) {
  if (resShop) return GetItemShopListHttp(type, end);
  ask(ItemShop::ShopRequest::Create(), resShop, end, [=] { GetItemShopListHttp(type, end); });
}

void Manager::GetItemShopListHttp(Type type, const End& end) {
  auto then = [=] { type == Type::DiaShop ? GetDiamonListHttp(end) : end(); };
  // The request below reads resShop->shop_id, so resShop must be set before this method is called.
  if (resShopList) return then();
  ask(ItemShop::ItemShopListRequest::Create(resShop->shop_id), resShopList, end, then);
}

void Manager::GetDiamonListHttp(const End& end) {
  using QRVFW::Common::Server::Define;
  ask(CpShop::CpShopListRequest::Create(Define::PLATFORM_ANDROID, Define::STORE_GOOGLE_PLAY), resCpShopList,
      end, [=] { diaView = DiaBuyView::CreateDiamondBuyListWindow(resCpShopList, end); });
}

// ---------------------------------------------------------------- stamina

// Without a reply the last one still serves.
void Manager::GetShopHttp(Stamina mode, const std::string& text, const End& end) {
  // `then` is passed for success and failure alike, so it has to test resShop itself: null means
  // that no earlier shop is held either.
  auto then = [=] { resShop ? GetRecoveryItemHttp(mode, text, end) : end(); };
  ask(ItemShop::ShopRequest::Create(), resShop, End::always(then), then);
}

void Manager::GetRecoveryItemHttp(Stamina mode, const std::string& text, const End& end) {
  ask(Recovery::ShopRecoveryListRequest::Create(static_cast<int>(mode)), resCpShopRecoverList, end, [=] {
    constexpr const char* SP_RECOVER_MAX_TEXT = "SPは最大50まで回復できます。";
    // SP keeps its first text: with "A" and later "B", both windows show "A" above the limit. AP
    // shows `text` as it came.
    if (mode == Stamina::SP && _viewText.empty())
      _viewText = text.empty() ? SP_RECOVER_MAX_TEXT : text + "\n" + SP_RECOVER_MAX_TEXT;
    using Choice = RecoveryView::Choice;
    recoverView = RecoveryView::CreateRecoveryItemListWindow(
        resCpShopRecoverList->recovery_list, *resShop->head, mode, mode == Stamina::SP ? _viewText : text,
        platform::Callback<Choice>::always([=](const Choice& choice) { use(choice, mode, text, end); }));
  });
}

namespace {

// The initialiser runs for its side effect: it enters both functions in the header's hooks during
// static initialisation.
const bool kConnected = [] {
  Header::hooks().recoverAP = [](Manager::End end) { Manager::CreateRecoveryAP({}, std::move(end)); };
  Header::hooks().recoverSP = [](Manager::End end) { Manager::CreateRecoverySP({}, std::move(end)); };
  return true;
}();

}  // namespace

}  // namespace Vexa::Common::UI::Shop
