/*
 * Runs the shop as a state machine that update advances: the server's product list is fetched, the
 * store's plugin is set up with it, then purchases are worked off in MAIN. Reports from the store
 * arrive as messages between updates; they fill queues and set flags, which later updates act on.
 * ERROR leads back to INIT or MAIN unless the store's setup failed. What the shop shows is joined
 * from two lists, the server's and the store's, by product id.
 */
#include "framework/purchase/manager.h"

#include "framework/http/define.h"
#include "framework/json/data.h"

KNOWN(QRVFW::InAppPurchase::Manager)

namespace QRVFW::InAppPurchase {

using namespace HttpRequest::InAppPurchase;

// ---------------------------------------------------------------- start-up

void Manager::StartInitialize(PurchaseConfig config, Login::HttpRequestDelegate http,
                              Login::HttpRequestDelegate unseen) {
  config_ = std::move(config);
  http_ = std::move(http);
  unseen_ = std::move(unseen);
  // Forgets that the store was ready, so the whole way from INIT is taken again. Queues and left
  // transactions aren't touched.
  prepared_ = setupFailed_ = false;
  buying_.clear();
  state_ = State::INIT;
}

void Manager::Restart() {
  buying_.clear();
  // exchange empties the member before the loop, so whatever is refused from here on starts a new
  // list.
  for (const QueueItem& item : std::exchange(refusedPurchases_, {})) {
    queuePurchase(item);
    if (std::ranges::find(leftTransactions_, item.transaction_id) == leftTransactions_.end())
      leftTransactions_.push_back(item.transaction_id);
  }
  for (const QueueItem& item : std::exchange(refusedCancels_, {})) queueOnce(cancelled_, item);
  // A failed setup outweighs an earlier success. Otherwise a prepared store goes straight on,
  // without fetching the products again.
  state_ = setupFailed_ ? State::ERROR : prepared_ ? State::MAIN : State::INIT;
}

void Manager::update() {
  switch (state_) {
    case State::INIT: return fetchProducts();
    case State::SETUP:
      // Asked before the failure flag: if the products are loaded after all, the setup counts as
      // done.
      if (NativePlugin::IsLoaded())
        finishSetup();
      else if (setupFailed_)
        state_ = State::ERROR;
      return;
    case State::MAIN: return stepMain();
    case State::ERROR:
      buying_.clear();
      // After a failed request this leads to INIT, and the next update asks again. After a failed
      // setup it stays here until StartInitialize, or until RequestProductsDataExternal tries
      // anew.
      if (!setupFailed_) state_ = prepared_ ? State::MAIN : State::INIT;
      return;
    default: return;  // waits for the server, or for StartInitialize
  }
}

void Manager::fetchProducts() {
  // Set before the request, so the next update doesn't send another, and an answer that came at
  // once wouldn't be overwritten.
  state_ = State::GET_PRODUCT;
  http_(CpProductListRequest::Create(config_.language, config_.platform_id, config_.store_id),
        {this,
         [this, exchange = ++exchange_](const auto& reply, int code, const std::string&) {
           // The lambda keeps the number its request got. If another request has gone out since,
           // say number 4 after 3, the answer to 3 is dropped and can't change the state.
           if (exchange != exchange_) return;
           if (code != 0) return void(state_ = State::ERROR);  // and from there asks again
           products_ = std::static_pointer_cast<CpProductListResponse>(reply)->product_list;
           setUpStore();
         }},
        true, false);
}

void Manager::RequestProductsDataExternal() { setUpStore(); }

void Manager::setUpStore() {
  // Without products there is nothing to ask the store for, and a prepared store isn't set up
  // twice.
  if (prepared_ || !products_) return;
  setupFailed_ = false;
  state_ = State::SETUP;
  // The store's reports come back by these names, to the node of this name. They have to match the
  // methods of this class, so renaming one means changing it here too.
  NativePlugin::Create({node().name(), "SetupFinishedMessage", "SetupFailedMessage",
                        "UpdateProductListMessage", "PurchasedMessage", "FailedMessage", "RestoreMessage",
                        "DeferredMessage", "PurchaseDetectedMessage", QueryPurchaseOnResume});
}

void Manager::SetupFinishedMessage() {
  if (!products_) return;
  for (auto& product : *products_) NativePlugin::AddProduct(product.product_id);
  NativePlugin::RequestProductsData();
}

void Manager::SetupFailedMessage(const std::string& message) {
  // Leaves the state alone; update sees the flag and goes from SETUP to ERROR.
  setupFailed_ = true;
  SetupFailedCallback(message);
}

// Without its answer there is nothing to sell.
void Manager::UpdateProductListMessage(const std::string& report) {
  // Counts as a failure during setup. Later, an unreadable report leaves the running shop as it
  // is.
  if (!NativePlugin::TakeProductsData(report) && state_ == State::SETUP)
    SetupFailedMessage("the store's products can't be read");
}

void Manager::finishSetup() {
  storeProducts_.clear();
  // products_ can be read without a check, because setUpStore made sure of it before entering
  // SETUP.
  for (auto& product : *products_) storeProducts_.push_back(NativePlugin::GetProductInfo(product.product_id));
  // Transactions the store still holds are queued like fresh purchases, so one that was cut short
  // gets finished. Their ids are noted once in leftTransactions_.
  for (int i = 0, count = NativePlugin::GetTransactionNum(); i < count; ++i) {
    std::string id = NativePlugin::GetTransactionID(i);
    if (id.empty()) continue;
    if (std::ranges::find(leftTransactions_, id) == leftTransactions_.end()) leftTransactions_.push_back(id);
    queuePurchase({NativePlugin::GetTransactionInfo(id).productID, id});
  }
  prepared_ = true;
  state_ = State::MAIN;
}

// ---------------------------------------------------------------- what the store reports

Manager::QueueItem Manager::readItem(const std::string& report) {
  auto item = Common::Json::ToObject<QueueItem>(report);
  // Ends the message that called it before anything has changed. FailedMessage reads its report by
  // itself, so as not to throw.
  if (!item) throw std::runtime_error("the store's report can't be read");
  return *item;
}

void Manager::endBuying(const std::string& productId) {
  // An empty id ends whatever is being bought. A report about another product leaves it: while "a"
  // is being bought, "b" changes nothing.
  if (productId.empty() || productId == buying_) buying_.clear();
}

bool Manager::queueOnce(Queue& queue, const QueueItem& item) {
  // Compares whole items, so a report that comes twice is queued once; false tells the caller so.
  if (std::ranges::find(queue, item) != queue.end()) return false;
  queue.push_back(item);
  return true;
}

// One that failed before it had a transaction leaves nothing to tell the server. Whatever the report says,
// the player can buy again.
void Manager::FailedMessage(const std::string& report) {
  auto read = Common::Json::ToObject<QueueItem>(report);
  // An unreadable report becomes an empty item: no transaction to cancel, and its empty product id
  // makes endBuying clear any purchase.
  QueueItem item = read ? *read : QueueItem();
  if (!item.transaction_id.empty()) return void(queueOnce(cancelled_, item));
  endBuying(item.product_id);
  PurchaseAbortedCallback({}, PURCHASE_START_RESULT::ABORTED);
}

void Manager::DeferredMessage(const std::string& report) {
  QueueItem item = readItem(report);
  // Comes before the callback, so whoever is told about the delay finds the shop free for another
  // purchase.
  endBuying(item.product_id);
  settle(item.transaction_id);
  PurchaseAbortedCallback(findTransaction(item.transaction_id), PURCHASE_START_RESULT::DEFERRED);
}

void Manager::PurchaseDetectedMessage(const std::string& report) {
  QueueItem item = readItem(report);
  // Without a transaction id there is nothing to follow up, so it is treated like a known one.
  // Otherwise the id is compared with the purchase in hand and those waiting, so that neither is
  // queued or announced again.
  bool known = item.transaction_id.empty();
  known |= current_ && current_->transactionID == item.transaction_id;
  for (const QueueItem& queued : purchased_) known |= queued.transaction_id == item.transaction_id;
  if (known) return;
  queuePurchase(item);
  PurchaseDetectedCallback(item.product_id);
}

Manager::Transaction Manager::findTransaction(const std::string& transactionId) {
  auto found = NativePlugin::GetTransactionInfo(transactionId);
  // What the store doesn't know becomes nullopt, so callers needn't ask isValid.
  return found.isValid() ? Transaction(found) : std::nullopt;
}

// ---------------------------------------------------------------- the shop's list

const IapProductData* Manager::findProduct(const std::string& productId) const {
  if (!products_) return nullptr;
  auto found = std::ranges::find(*products_, productId, &IapProductData::product_id);
  // Points into products_, so it holds until the next fetch replaces the list.
  return found == products_->end() ? nullptr : &*found;
}

void Manager::GetProductInfo(std::vector<ProductInfo>& list) const {
  list.clear();
  for (auto& sold : storeProducts_) {
    // Left out is what the store doesn't offer or the server no longer lists. For the rest, name
    // and currency amounts come from the server, price and currency code from the store.
    const IapProductData* product = sold.valid ? findProduct(sold.productID) : nullptr;
    if (!product) continue;
    list.push_back({product->product_type_id, sold.productID, product->item_name, sold.price,
                    product->add_cp_buy, product->add_cp_free, sold.amount, sold.currencyCode,
                    product->google_promo_flg});
  }
}

NativePlugin::ProductInfo Manager::GetProductInfo(const std::string& productId) const {
  auto found = std::ranges::find(storeProducts_, productId, &NativePlugin::ProductInfo::productID);
  // An unknown id gives a default entry, not an error.
  return found == storeProducts_.end() ? NativePlugin::ProductInfo() : *found;
}

void Manager::GetProductInfoByType(std::vector<ProductInfo>& list, int productTypeId) const {
  GetProductInfo(list);
  std::erase_if(list, [&](auto& product) { return product.product_type_id != productTypeId; });
}

// ---------------------------------------------------------------- the player's age

void Manager::CheckAgeRestriction(const std::string& productId,
                                  platform::Callback<bool, int, const std::string&> finished) {
  using Common::Server::Define;
  http_(CpBuyCheckRequest::Create(Define::PLATFORM_ANDROID, Define::STORE_GOOGLE_PLAY, productId),
        Login::HttpFinished::always([finished](const auto& reply, int code, const std::string&) {
          // The first value tells whether the server answered, not whether the player may buy;
          // that is in the second.
          if (code != 0) return finished(false, 0, "");
          auto check = std::static_pointer_cast<CpBuyCheckResponse>(reply);
          finished(true, check->is_cpbuy_error, check->message);
        }),
        true, false);
}

void Manager::SetAgeRestriction(int year, int month, int day, platform::Callback<bool, int, int> finished) {
  http_(UserAgeChangeExecRequest::Create(year, month, day),
        Login::HttpFinished::always([finished](const auto& reply, int code, const std::string&) {
          // The reply is cast and read when the code is 0; a failure reports its code and a limit
          // of 0.
          finished(code == 0, code,
                   code == 0 ? std::static_pointer_cast<UserAgeChangeExecResponse>(reply)->limit : 0);
        }),
        false, false);
}

}  // namespace QRVFW::InAppPurchase
