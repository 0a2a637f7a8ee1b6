#pragma once

#include <string>
#include <vector>

#include "framework/core/verbose.h"

namespace QRVFW::InAppPurchase {

// The way to the phone's store, in the terms of the purchase manager.
class NativePlugin {
 public:
  struct Verbose : Common::Verbose<Verbose> {};

  // What the store says of a product.
  struct ProductInfo {
    bool valid = false;
    std::string productID, name, price;  // the price as it is shown
    double amount = 0;
    std::string currencyCode;
  };
  struct TransactionInfo {
    std::string transactionID, productID, receipt;
    bool isValid() const { return !transactionID.empty(); }
  };
  // Whom the store reports to, and by which operations.
  struct InitInfo {
    std::string gameObjectName, cbSetupFinished, cbSetupFailed, cbUpdateProductList, cbPurchaseSuccess,
        cbPurchaseFailure, cbPurchaseRestore, cbPurchaseDeferred, cbPurchaseDetected;
    bool queryPurchaseOnResume = false;
  };

  // With what the store's signatures are checked. Comes before everything else.
  static void SetGooglePublicKey(const std::string& key);
  static void Create(const InitInfo& info);

  // Asks for the details of the products that were added since Create.
  static void AddProduct(const std::string& productId);
  static void RequestProductsData();
  static bool TakeProductsData(const std::string& report);  // false when it can't be read
  static bool IsLoaded() { return isLoaded; }
  // Not valid when the store doesn't know the product.
  static ProductInfo GetProductInfo(const std::string& productId);

  // False when the store's dialogue doesn't open. The payload comes back with the receipt.
  static bool SelectProduct(const std::string& productId, const std::string& uniqId);
  static bool FinishTransaction(const std::string& transactionId);
  static void ForceFinishTransactionAll();
  static int GetTransactionNum();
  static std::string GetTransactionID(int index);
  // Not valid when the store no longer holds it.
  static TransactionInfo GetTransactionInfo(const std::string& transactionId);
  static bool CanMakePayments();

 private:
  static inline std::string productIds;
  static inline std::map<std::string, ProductInfo> products;
  static inline bool isLoaded = false;
};

}  // namespace QRVFW::InAppPurchase
