#pragma once

#include <deque>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "framework/account/login_manager.h"
#include "framework/core/singleton.h"
#include "framework/core/verbose.h"
#include "framework/purchase/endpoints.h"
#include "framework/purchase/native_plugin.h"

namespace QRVFW::InAppPurchase {

struct Verbose : Common::Verbose<Verbose> {};

// Sells the paid currency. It registers a purchase with the server, lets the store take the money, hands the
// store's receipt to the server, which credits the player, and only then tells the store that all is done.
// What a crash or a lost connection left half done is found in the store at the next start, and finished.
class Manager final : public Common::Singleton<Manager> {
 public:
  OPERATIONS(SetupFinishedMessage, SetupFailedMessage, UpdateProductListMessage, PurchasedMessage,
             RestoreMessage, FailedMessage, DeferredMessage, PurchaseDetectedMessage)

  enum class State : std::int32_t {
    WAIT,
    INIT,
    GET_PRODUCT,
    SETUP,
    MAIN,
    CHECK_RECEIPT,
    CHECK_CANCEL,
    ERROR
  };
  // Why a purchase ended without one.
  enum class PURCHASE_START_RESULT : std::int32_t { FAILURE, REJECTED, ABORTED, DEFERRED, BLOCKED, SUCCESS };

  struct InAppPurchaseException : std::runtime_error {
    static constexpr int ERRCODE_IAP_SELECTPRODUCT = 1, ERRCODE_IAP_STARTPURCHASE = 2,
                         ERRCODE_IAP_FAILEDMESSAGE = 3, ERRCODE_IAP_DEFERREDMESSAGE = 4,
                         ERRCODE_IAP_SETUPFAILED = 5, ERRCODE_IAP_NEEDCHECKAGE = 6,
                         ERRCODE_IAP_LIMITEDPURCHASE = 7;
    InAppPurchaseException(int code, const std::string& message)
        : std::runtime_error(message), ErrorCode(code) {}
    int ErrorCode;
  };
  struct PurchaseConfig {
    int language = 0, platform_id = 0, store_id = 0;
    std::string bundle_id;
  };
  // A product as the shop shows it: the store's price, the server's name and grants.
  struct ProductInfo {
    int product_type_id = 0;
    std::string product_id, name, store_view_price;
    int add_cp_buy = 0, add_cp_free = 0;
    double amount = 0;
    std::string currency_code;
    int google_promo_flg = 0;
  };
  using Transaction = std::optional<NativePlugin::TransactionInfo>;
  // What the store has reported.
  struct QueueItem {
    FIELDS(product_id, transaction_id)
    std::string product_id, transaction_id;
    bool operator==(const QueueItem&) const = default;
  };
  using ConfirmAnswer = platform::Callback<const std::string&>;  // the unique id

  // ---- what the game listens to

  platform::Event<const Transaction&, int, int> PurchaseSuccessDelegate;  // the currency granted, and 0
  platform::Event<const Transaction&, int, const InAppPurchaseException&> PurchaseErrorDelegate;
  platform::Event<const Transaction&, PURCHASE_START_RESULT> PurchaseAbortedCallback;
  // Asked when a guardian has to agree: product, unique id, accept, deny. Without it such a purchase is
  // denied.
  platform::Event<const NativePlugin::ProductInfo&, const std::string&, const ConfirmAnswer&,
                  const ConfirmAnswer&>
      PurchaseConfirmDelegate;
  platform::Event<const std::string&> SetupFailedCallback, PurchaseDetectedCallback;  // message; product id

  // ---- start-up. It ends with IsPrepared or IsSetupFailed

  // `unseen` sends what earlier starts have left, which the player neither asked for nor waits for; without
  // it `http` does.
  void StartInitialize(PurchaseConfig config, Login::HttpRequestDelegate http,
                       Login::HttpRequestDelegate unseen = {});
  // Goes on after the game's return to its first scene, and hands in again what the server refused.
  void Restart();
  // Sets the store up again after a failure.
  void RequestProductsDataExternal();
  bool IsPrepared() const { return prepared_; }
  bool IsSetupFailed() const { return setupFailed_; }
  // Purchases found at the start whose outcome is still open.
  int GetLeftTransactionNum() const { return static_cast<int>(leftTransactions_.size()); }
  int GetTransactionNum() const { return NativePlugin::GetTransactionNum(); }
  bool CanMakePayments() const { return NativePlugin::CanMakePayments(); }
  const PurchaseConfig& PurchaseConfigInfo() const { return config_; }

  // ---- the shop

  // Fills the list in the server's order, with what the store sells too.
  void GetProductInfo(std::vector<ProductInfo>& list) const;
  void GetProductInfoByType(std::vector<ProductInfo>& list, int productTypeId) const;
  // What the store says of one that the server offers; not valid for any other.
  NativePlugin::ProductInfo GetProductInfo(const std::string& productId) const;
  // False while another purchase is under way. Else the callbacks above tell how it ends.
  bool SelectProduct(const std::string& productId);
  bool SelectProductByIndex(int index);  // in the server's order, with what the store doesn't sell
  bool IsWaitingForPurchase() const {
    bool handsIn = current_ || !purchased_.empty(), reports = currentCancel_ || !cancelled_.empty();
    return !buying_.empty() || (!blockReceipt_ && (handsIn || reports));
  }

  // Done, then a CPBUY_CHECK_RESULT and the server's message.
  void CheckAgeRestriction(const std::string& productId,
                           platform::Callback<bool, int, const std::string&> finished);
  // Done, the result code, and what the player may spend in a month.
  void SetAgeRestriction(int year, int month, int day, platform::Callback<bool, int, int> finished);

  // While it is set, receipts stay where they are.
  bool BlockReceipt() const { return blockReceipt_; }
  void SetBlockReceipt(bool block) { blockReceipt_ = block; }
  bool QueryPurchaseOnResume = false;

  // ---- what is under way

  State state() const { return state_; }
  const Transaction& CurrentTransactionInfo() const { return current_; }                // being handed in
  const std::optional<QueueItem>& CurrentCancelInfo() const { return currentCancel_; }  // being reported
  int purchaseQueueCount() const { return static_cast<int>(purchased_.size()); }        // waiting for that
  int cancelQueueCount() const { return static_cast<int>(cancelled_.size()); }
  bool IsNewReceiptQueued() const { return isNewReceiptQueued_; }  // since the last frame

  void update() override;

 protected:
  void OnSingletonAwake() override { Verbose::Enabled = true; }

 private:
  using Queue = std::deque<QueueItem>;
  using IapProductData = HttpRequest::InAppPurchase::IapProductData;

  void SetupFinishedMessage();
  void SetupFailedMessage(const std::string& message);
  void UpdateProductListMessage(const std::string& report);
  void PurchasedMessage(const std::string& report) { queuePurchase(readItem(report)); }
  void RestoreMessage(const std::string& report) { queuePurchase(readItem(report)); }
  void FailedMessage(const std::string& report);
  void DeferredMessage(const std::string& report);
  void PurchaseDetectedMessage(const std::string& report);
  static QueueItem readItem(const std::string& report);
  // The player's own purchase has ended when the report is about it.
  void endBuying(const std::string& productId);
  static bool queueOnce(Queue& queue, const QueueItem& item);
  void queuePurchase(const QueueItem& item) { isNewReceiptQueued_ |= queueOnce(purchased_, item); }

  void fetchProducts();
  void setUpStore();
  void finishSetup();
  void stepMain();

  void startStore(const std::string& itemId, const std::string& uniqId, int refusedCode);
  void confirm(const std::string& itemId, const std::string& uniqId);
  void failStart(int code, const std::string& message);

  void handInReceipt();
  template <class Request>
  void sendReceipt(const std::shared_ptr<Request>& request);
  void finishReceipt(const NativePlugin::TransactionInfo& transaction, int code, const std::string& message,
                     int cp);
  // By which a purchase of this product is ended.
  const Login::HttpRequestDelegate& wayFor(const std::string& productId) const {
    return productId == buying_ || !unseen_ ? http_ : unseen_;
  }
  void reportAbort();
  void finishAbort(const QueueItem& item, int code);
  // Whether it was left from an earlier start.
  bool settle(const std::string& transactionId) { return std::erase(leftTransactions_, transactionId) > 0; }
  const IapProductData* findProduct(const std::string& productId) const;
  static Transaction findTransaction(const std::string& transactionId);

  State state_ = State::WAIT;
  PurchaseConfig config_;
  Login::HttpRequestDelegate http_, unseen_;
  std::optional<std::vector<IapProductData>> products_;   // the server's
  std::vector<NativePlugin::ProductInfo> storeProducts_;  // the store's, one for each of the server's

  Queue purchased_, cancelled_;              // to hand in, to report
  Queue refusedPurchases_, refusedCancels_;  // the same, at the next Restart
  Transaction current_;                      // the one being handed in
  std::optional<QueueItem> currentCancel_;   // the one being reported
  std::vector<std::string> leftTransactions_;
  // Numbers the exchanges of the steps above. A reply to one that was given up changes nothing.
  int exchange_ = 0;

  bool prepared_ = false, setupFailed_ = false, blockReceipt_ = false, isNewReceiptQueued_ = false;
  // The product that the player is buying, until its purchase has ended. What the server credits for it goes
  // to the player at once, all else to the present box.
  std::string buying_;
};

}  // namespace QRVFW::InAppPurchase
