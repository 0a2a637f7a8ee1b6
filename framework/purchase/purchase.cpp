/*
 * Takes a purchase through two halves that meet in the store. SelectProduct registers it with the
 * server, asks a guardian if the server wants that, and opens the store's dialogue. What the store
 * reports then waits in queues, from which stepMain takes one entry at a time, cancellations
 * before receipts, and sends it to the server. The store's transaction is finished only after the
 * server's answer, so one whose exchange breaks off is still held there. Both halves share
 * buying_, the product the player is waiting for, which has to be cleared on each way out before
 * another purchase can start.
 */
#include "framework/http/define.h"
#include "framework/purchase/manager.h"
#include "platform/values/base64.h"

// One purchase, from the player's choice to the end of its transaction.

namespace QRVFW::InAppPurchase {

using namespace HttpRequest::InAppPurchase;
using Code = Common::Server::ResCode;
using Error = Manager::InAppPurchaseException;

// ---------------------------------------------------------------- until the store's dialogue opens

bool Manager::SelectProduct(const std::string& productId) {
  if (IsWaitingForPurchase()) return false;
  // Set before the request goes out, so that a second call is turned away while the server's reply
  // is still pending.
  buying_ = productId;
  http_(StartIapPurchaseGoogleRequest::Create(config_.language, config_.platform_id, config_.store_id,
                                              config_.bundle_id, productId),
        {this,
         [this](const auto& reply, int code, const std::string& message) {
           if (code != 0) return failStart(code, message);
           auto start = std::static_pointer_cast<StartIapPurchaseGoogleResponse>(reply);
           // The last argument is the code that PurchaseErrorDelegate gets if the store's dialogue
           // doesn't open: -1 here, 0 after a guardian's consent.
           if (start->need_parental_confirm == 0)
             startStore(start->item_id, start->uniq_id, -1);
           else
             confirm(start->item_id, start->uniq_id);
         }},
        false, false);
  return true;
}

bool Manager::SelectProductByIndex(int index) {
  // The bounds are tested before the entry is read: with three products, -1 and 3 give false, as
  // does a product that the store doesn't sell.
  if (index < 0 || index >= static_cast<int>(storeProducts_.size()) || !storeProducts_[index].valid)
    return false;
  return SelectProduct(storeProducts_[index].productID);
}

void Manager::confirm(const std::string& itemId, const std::string& uniqId) {
  if (PurchaseConfirmDelegate.empty()) return buying_.clear();
  // buying_ stays set while the question is open, so no other purchase starts until one of the two
  // answers is called. After consent the store gets the ids from the server's confirmation, not
  // those from the first reply.
  ConfirmAnswer accept(this, [this](const std::string& id) {
    http_(ConfirmIapUnderAgeRequest::Create(id),
          {this,
           [this](const auto& reply, int code, const std::string& message) {
             if (code != 0) return failStart(code, message);
             auto confirmed = std::static_pointer_cast<ConfirmIapUnderAgeResponse>(reply);
             startStore(confirmed->item_id, confirmed->uniq_id, 0);
           }},
          true, false);
  });
  ConfirmAnswer deny(this, [this](const std::string&) { buying_.clear(); });
  PurchaseConfirmDelegate(NativePlugin::GetProductInfo(itemId), uniqId, accept, deny);
}

void Manager::startStore(const std::string& itemId, const std::string& uniqId, int refusedCode) {
  // From here on the server's item id counts, because the store's reports and receipts are matched
  // with buying_ by product id.
  buying_ = itemId;
  if (NativePlugin::SelectProduct(itemId, uniqId)) return;
  // Cleared before the delegate is called, so that a listener can start another purchase at once.
  // The transaction is empty, as the store has opened none.
  buying_.clear();
  PurchaseErrorDelegate({}, refusedCode, Error(Error::ERRCODE_IAP_SELECTPRODUCT, ""));
}

void Manager::failStart(int code, const std::string& message) {
  buying_.clear();
  // Only the two limits that the player can be told about get a reason of their own; any other
  // code becomes ERRCODE_IAP_STARTPURCHASE. The server's own code goes along unchanged.
  int reason = code == Code::CP_ADD_OVER_LIMIT ? Error::ERRCODE_IAP_LIMITEDPURCHASE
               : code == Code::CP_ADD_NEED_AGE ? Error::ERRCODE_IAP_NEEDCHECKAGE
                                               : Error::ERRCODE_IAP_STARTPURCHASE;
  PurchaseErrorDelegate({}, code, Error(reason, message));
}

// ---------------------------------------------------------------- after the store's report

void Manager::stepMain() {
  // While receipts are blocked the queues are left alone, and clearing buying_ makes
  // IsWaitingForPurchase false. BLOCKED is sent once for newly queued receipts, since the flag is
  // reset below.
  if (blockReceipt_) {
    buying_.clear();
    if (isNewReceiptQueued_) PurchaseAbortedCallback(current_, PURCHASE_START_RESULT::BLOCKED);
  } else {
    // A cancellation already set is reported again before the next one leaves the queue.
    if (!currentCancel_ && !cancelled_.empty()) {
      currentCancel_ = cancelled_.front();
      cancelled_.pop_front();
    }
    if (currentCancel_) return reportAbort();
    // Passes over receipts that can no longer be looked up. With A and B queued and A gone from
    // the store, A is written off and B is handed in during the same call.
    while (!current_ && !purchased_.empty()) {
      QueueItem item = purchased_.front();
      purchased_.pop_front();
      current_ = findTransaction(item.transaction_id);
      if (current_) break;
      settle(item.transaction_id);  // the store has forgotten it
      endBuying(item.product_id);
    }
    if (current_) handInReceipt();
  }
  isNewReceiptQueued_ = false;
}

void Manager::handInReceipt() {
  state_ = State::CHECK_RECEIPT;
  bool wasLeft = std::ranges::find(leftTransactions_, current_->transactionID) != leftTransactions_.end();
  // 0 credits the player at once, 1 goes to the present box. With "a" in buying_, a new receipt
  // for "a" gives 0; one for "b", or one for "a" left from an earlier start, gives 1.
  int presentbox = wasLeft || current_->productID != buying_;
  std::string receipt = platform::toBase64(current_->receipt);
  const IapProductData* product = findProduct(current_->productID);
  // A product that the server's list doesn't hold goes the ordinary way.
  if (product && product->google_promo_flg == 1)
    sendReceipt(CompleteIapPurchaseGooglePromoRequest::Create(
        config_.language, config_.platform_id, config_.store_id, config_.bundle_id, receipt, presentbox));
  else
    sendReceipt(CompleteIapPurchaseGoogleRequest::Create(config_.language, config_.platform_id,
                                                         config_.store_id, config_.bundle_id,
                                                         current_->transactionID, receipt, presentbox));
}

template <class Request>
void Manager::sendReceipt(const std::shared_ptr<Request>& request) {
  wayFor(current_->productID)(
      request,
      {this,
       [this, exchange = ++exchange_, transaction = *current_](const auto& reply, int code,
                                                               const std::string& message) {
         if (exchange != exchange_) return;
         // The reply's record is read only on success; a refusal counts as 0.
         int cp = code == 0 ? std::static_pointer_cast<typename Request::ReplyRecord>(reply)->cp : 0;
         finishReceipt(transaction, code, message, cp);
       }},
      false, true);
}

void Manager::finishReceipt(const NativePlugin::TransactionInfo& transaction, int code,
                            const std::string& message, int cp) {
  // A receipt that can never be good is of no use to the store either. One that another account can hand in
  // stays, and so does one that the server couldn't judge now.
  if (code == 0 || code == Code::IAP_VERIFY_FAILURE)
    NativePlugin::FinishTransaction(transaction.transactionID);
  else if (code != Code::IAP_RECEPIT_FOR_OTHER_ACCOUNT)
    queueOnce(refusedPurchases_, {transaction.productID, transaction.transactionID});
  // Has to be known before buying_ is touched: a receipt left from an earlier start may be for the
  // very product that the player is buying now, and mustn't end that purchase.
  bool wasLeft = settle(transaction.transactionID);
  if (!wasLeft) endBuying(transaction.productID);
  // The slot and the state are free again before the delegates run, so listeners see the manager
  // ready for the next entry.
  current_.reset();
  state_ = State::MAIN;
  if (code == 0)
    PurchaseSuccessDelegate(transaction, cp, 0);
  else
    PurchaseErrorDelegate(transaction, code, Error(Error::ERRCODE_IAP_FAILEDMESSAGE, message));
}

void Manager::reportAbort() {
  state_ = State::CHECK_CANCEL;
  wayFor(currentCancel_->product_id)(
      AbortIapPurchaseGoogleRequest::Create(config_.language, config_.platform_id, config_.store_id,
                                            config_.bundle_id, currentCancel_->product_id,
                                            currentCancel_->transaction_id),
      {this,
       [this, exchange = ++exchange_, item = *currentCancel_](const auto&, int code, const std::string&) {
         if (exchange == exchange_) finishAbort(item, code);
       }},
      false, false);
}

void Manager::finishAbort(const QueueItem& item, int code) {
  // The store's transaction is finished only once the server has taken the cancellation. Otherwise
  // the entry waits for the next Restart, where queueOnce keeps it from standing twice. The
  // listener hears ABORTED in either case.
  if (code == 0)
    NativePlugin::FinishTransaction(item.transaction_id);
  else
    queueOnce(refusedCancels_, item);
  settle(item.transaction_id);
  endBuying(item.product_id);
  currentCancel_.reset();
  state_ = State::MAIN;
  PurchaseAbortedCallback(findTransaction(item.transaction_id), PURCHASE_START_RESULT::ABORTED);
}

}  // namespace QRVFW::InAppPurchase
