/*
 * Passes the purchase manager's calls on to the platform's billing service and turns the store's
 * escaped JSON texts into records. Product details take a round trip: the ids are gathered in one
 * string, the request goes out, and the answer comes later as a report that has to be handed to
 * TakeProductsData. The ids, the details and the loaded flag are static, so all callers share one
 * state; Create empties the ids and the flag but keeps the details.
 */
#include "framework/purchase/native_plugin.h"

#include "framework/json/data.h"
#include "platform/services/billing.h"
#include "platform/values/strings.h"

namespace QRVFW::InAppPurchase {

namespace {

platform::Billing& store() { return platform::BillingService::get(); }

struct ProductDetail {
  FIELDS(product_id, name, price, amount, currency_code)
  std::string product_id, name, price;
  double amount = 0;
  std::string currency_code;
};
struct ProductReport {
  FIELDS(detail)
  std::vector<ProductDetail> detail;
};

}  // namespace

void NativePlugin::SetGooglePublicKey(const std::string& key) { store().setPublicKey(key); }

void NativePlugin::Create(const InitInfo& info) {
  Verbose::Enabled = true;
  productIds.clear();
  isLoaded = false;
  store().initialize({info.gameObjectName, info.cbSetupFinished, info.cbSetupFailed, info.cbUpdateProductList,
                      info.cbPurchaseSuccess, info.cbPurchaseFailure, info.cbPurchaseRestore,
                      info.cbPurchaseDeferred, info.cbPurchaseDetected},
                     info.queryPurchaseOnResume);
}

void NativePlugin::AddProduct(const std::string& productId) {
  // The comma goes before each id but the first: "a" and then "b" give "a,b". An id added twice
  // stands there twice.
  productIds += (productIds.empty() ? "" : ",") + productId;
}

void NativePlugin::RequestProductsData() {
  isLoaded = false;
  store().requestDetails(productIds);
}

bool NativePlugin::TakeProductsData(const std::string& text) {
  std::optional<ProductReport> report;
  // A report of the wrong shape leaves `report` empty; the known products and isLoaded then stay
  // as they were.
  try {
    report = Common::Json::ToObject<ProductReport>(platform::unescapeUrl(text));
  } catch (const Common::Json::TypeMismatch&) {
  }
  if (!report) return false;
  // Entries are replaced by id. Products that this report doesn't name keep their earlier details.
  for (auto& detail : report->detail)
    products[detail.product_id] = {true,         detail.product_id, detail.name,
                                   detail.price, detail.amount,     detail.currency_code};
  return isLoaded = true;
}

NativePlugin::ProductInfo NativePlugin::GetProductInfo(const std::string& productId) {
  auto found = products.find(productId);
  return found == products.end() ? ProductInfo() : found->second;
}

bool NativePlugin::SelectProduct(const std::string& productId, const std::string& uniqId) {
  return store().startPurchase(productId, uniqId);
}
bool NativePlugin::FinishTransaction(const std::string& transactionId) {
  return store().consume(transactionId);
}
void NativePlugin::ForceFinishTransactionAll() { store().consumeAll(); }
int NativePlugin::GetTransactionNum() { return store().pendingCount(); }
std::string NativePlugin::GetTransactionID(int index) { return store().pendingId(index); }

NativePlugin::TransactionInfo NativePlugin::GetTransactionInfo(const std::string& transactionId) {
  std::string receipt = platform::unescapeUrl(store().purchase(transactionId));
  auto purchase = Common::Json::Data::CreateFromJsonText(receipt);
  // Only a dictionary is searched. Text that doesn't parse, another JSON type and a missing
  // product_id all end as null, and so as a transaction with an empty id, which isValid() refuses.
  const Common::Json::Data* product = purchase && purchase->JsonType() == Common::Json::Type::Dictionary
                                          ? purchase->Find("product_id")
                                          : nullptr;
  if (!product) return {};
  return {transactionId, product->GetString(), receipt};
}

bool NativePlugin::CanMakePayments() { return store().canPay(); }

}  // namespace QRVFW::InAppPurchase
