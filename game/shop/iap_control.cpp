/*
 * Prepares the store step by step in a state machine that update() drives, and follows one
 * purchase at a time from Buy to its result. The way leads from IapInit through the wait for the
 * store to the check for leftover transactions, and only then is IsPurchaseReady set; a failed
 * setup waits for a retry request. The purchase under way lives in the static members buyNow,
 * product and onFinished, which Buy fills and the store's callbacks clear.
 */
#include "game/shop/iap_control.h"

#include "framework/core/build_info.h"
#include "framework/core/settings.h"
#include "framework/http/define.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Common::Shop::InAppPurchase::IapControl)

namespace Vexa::Common::Shop::InAppPurchase {

using QRVFW::Common::Settings;
using QRVFW::InAppPurchase::NativePlugin;
using Window = UI::TextWindow::View;

namespace {

const char* abortReason(IapControl::Store::PURCHASE_START_RESULT result) {
  using Result = IapControl::Store::PURCHASE_START_RESULT;
  switch (result) {
    case Result::FAILURE: return "FAILURE";
    case Result::REJECTED: return "システムにより拒否されました。";
    case Result::DEFERRED: return "購入が保留されました。";
    default: return "";
  }
}

std::string failureReason(const IapControl::Store::InAppPurchaseException& error) {
  using Error = IapControl::Store::InAppPurchaseException;
  constexpr std::pair<int, const char*> kTexts[] = {
      {Error::ERRCODE_IAP_SELECTPRODUCT, "商品購入開始時にエラーが発生しました"},
      {Error::ERRCODE_IAP_STARTPURCHASE, "商品購入開始登録でエラーが発生しました"},
      {Error::ERRCODE_IAP_FAILEDMESSAGE, "商品購入が中断されました"},
      {Error::ERRCODE_IAP_DEFERREDMESSAGE, "商品購入が親権者によって保留されています"},
      {Error::ERRCODE_IAP_SETUPFAILED, "商品購入システムの準備でエラーが発生しました"},
      {Error::ERRCODE_IAP_NEEDCHECKAGE, "年齢認証が必要です"},
  };
  std::string text;
  for (auto& [code, meaning] : kTexts)
    if (code == error.ErrorCode) text = meaning;
  // A code that isn't in the table leaves the part before the colon empty, so the error's own
  // words are still shown.
  return text + ":" + error.what();
}

// A receipt that the server couldn't judge now. It stays in the store.
bool isTriedAgain(int code) {
  using Code = QRVFW::Common::Server::ResCode;
  // Only these two codes are final verdicts; every other code counts as a passing trouble.
  return code != Code::IAP_VERIFY_FAILURE && code != Code::IAP_RECEPIT_FOR_OTHER_ACCOUNT;
}

void tellLater() {
  auto window = Window::Create("購入の確認",
                               "以前の購入をまだ確認できていません。\n\n"
                               "次にゲームを始めたときに\nもう一度確認します。");
  window->SetButton(0, "閉じる", Window::BUTTON_COLOR::Blue, {}, true);
}

}  // namespace

void IapControl::OnStart() {
  QRVFW::InAppPurchase::Verbose::Enabled = true;
  Instance()->mode_.set(State::IapInit);
}

void IapControl::IapInit_Init() {
  bool development = Context::Instance()->romType() == Context::RomType::DevelopmentJA;
  NativePlugin::SetGooglePublicKey(
      Settings::get(development ? "store_key_development" : "store_key_product"));
}

void IapControl::IapInit_Proc() {
  auto store = Store::Instance();
  // A store that is already prepared is only restarted and skips the wait.
  if (store->IsPrepared()) {
    store->Restart();
    return mode_.set(State::IapCheckUnprocessedTransaction);
  }
  // The listeners have to be in place before the store starts, or early results would reach
  // nobody.
  listen();
  store->StartInitialize({.platform_id = 2, .store_id = 2, .bundle_id = BundleVersion::GetBundleIdentifier()},
                         Connection::Http::Send, [](auto request, auto finished, bool, bool) {
                           Connection::Http::SendUnseen(std::move(request), std::move(finished));
                         });
  mode_.set(State::IapInitWait);
}

void IapControl::IapInitWait_Proc() {
  auto store = Store::Instance();
  if (store->IsPrepared()) return mode_.set(State::IapCheckUnprocessedTransaction);
  if (!store->IsSetupFailed()) return;
  IsSetupFailed = true;
  mode_.set(State::IapSetupFailed);
}

void IapControl::IapCheckUnprocessedTransaction_Proc() {
  // Asked again on each pass: purchases aren't declared ready while older transactions are still
  // open.
  if (Store::Instance()->GetLeftTransactionNum() > 0) return;
  IsPurchaseReady = true;
  mode_.set(State::None);
}

void IapControl::IapSetupFailed_Proc() {
  // Taking the request clears it, so one request gives one retry. The failure flag is lowered
  // before the wait begins again and can raise it anew.
  if (!std::exchange(SetupRetryRequest, false)) return;
  IsSetupFailed = false;
  Store::Instance()->RequestProductsDataExternal();
  mode_.set(State::IapInitWait);
}

void IapControl::listen() {
  if (std::exchange(listens_, true)) return;  // a second start after a failure hears everything once
  auto store = Store::Instance();
  store->PurchaseSuccessDelegate.add({this, [](auto& transaction, int, int) { finish(transaction); }});
  // Consents at once, without asking the player.
  store->PurchaseConfirmDelegate.add(
      {this, [](auto&, auto& uniqueId, auto& accept, auto&) { accept(uniqueId); }});
  store->PurchaseAbortedCallback.add({this, [](auto& transaction, auto result) {
                                        interrupt(transaction, "購入中断", abortReason(result),
                                                  result == Store::PURCHASE_START_RESULT::DEFERRED);
                                      }});
  store->PurchaseErrorDelegate.add({this, [](auto& transaction, int code, auto& error) {
                                      // With no purchase under way this is an old receipt, so a
                                      // passing trouble gets a mild notice and the state stays as
                                      // it is. A final verdict, or an error during a purchase,
                                      // goes to interrupt().
                                      if (!buyNow && isTriedAgain(code)) return tellLater();
                                      interrupt(transaction, "購入エラー", failureReason(error), false);
                                    }});
}

// ---------------------------------------------------------------- the purchase under way

bool IapControl::Buy(const std::string& productId, platform::Callback<> bought) {
  if (Store::Instance()->IsWaitingForPurchase()) return false;
  // The store may answer at once.
  product = productId;
  // Replaces the callback of a deferred purchase that is still waiting, so that one will no longer
  // be reported.
  onFinished = std::move(bought);
  buyNow = true;
  if (Store::Instance()->SelectProduct(productId)) return true;
  // Nothing has begun, so the callback must not stay behind for a later transaction of the same
  // product.
  buyNow = false;
  onFinished = nullptr;
  return false;
}

// Purchases from earlier starts and other devices end here, too. They are nobody's.
void IapControl::finish(const Store::Transaction& transaction) {
  if (!transaction || transaction->productID != product) return;
  buyNow = false;
  // The member is emptied before the call, so the callback runs once and may itself begin a
  // purchase without losing the new callback.
  std::exchange(onFinished, nullptr)();
}

void IapControl::interrupt(const Store::Transaction& transaction, const std::string& title,
                           const std::string& reason, bool isDeferred) {
  auto window = Window::Create(title, "購入処理が中断されました。\n\n" + reason);
  window->SetButton(0, "閉じる", Window::BUTTON_COLOR::Blue, {}, true);
  // The window is shown in any case, but another product's trouble leaves the current purchase
  // alone. Without a transaction the trouble counts as the current one's.
  if (transaction && transaction->productID != product) return;
  buyNow = false;
  // A deferred purchase may still succeed: `product` and the callback stay, so that finish() can
  // report it later.
  if (!isDeferred) onFinished = nullptr;
}

}  // namespace Vexa::Common::Shop::InAppPurchase
