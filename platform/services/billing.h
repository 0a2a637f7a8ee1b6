#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/fields.h"
#include "platform/services/service.h"

namespace platform {

// The phone's store. It holds what has been paid for until the app says that the player has got it. Its
// reports are calls of the named operations, each with one text.
class Billing {
 public:
  struct Reports {
    std::string object, setupFinished, setupFailed, productList, purchased, failed, restored, deferred,
        detected;
  };
  virtual ~Billing() = default;
  static std::unique_ptr<Billing> standIn();

  virtual void setPublicKey(const std::string& key) = 0;
  // Answers with setupFinished or setupFailed.
  virtual void initialize(const Reports& reports, bool queryPurchaseOnResume) = 0;
  // Ids parted by ",". Answers with productList: URL-escaped JSON.
  virtual void requestDetails(const std::string& productIds) = 0;
  // False when the store's own dialogue doesn't open. Else purchased, failed or deferred follows.
  virtual bool startPurchase(const std::string& productId, const std::string& payload) = 0;
  // The player has got it: the store forgets it.
  virtual bool consume(const std::string& transactionId) = 0;
  virtual void consumeAll() = 0;
  virtual int pendingCount() = 0;
  virtual std::string pendingId(int index) = 0;
  // The purchase as URL-escaped JSON, which is also its receipt. Empty when the store holds no such purchase.
  virtual std::string purchase(const std::string& transactionId) = 0;
  virtual bool canPay() = 0;
};
using BillingService = Service<Billing>;

// What a purchase says, and what proves that the store said it.
struct Receipt {
  FIELDS(product_id, transaction_id, payload, signature)
  std::string product_id, transaction_id, payload, signature;

  // A real store signs with the private half of its key. The scripted one has only the half that the app
  // knows, and signs with that.
  std::string signatureWith(const std::string& key) const;
};

// A store that takes no money. It sells what content/store.xml lists, keeps its purchases in a file of the
// data folder, and does what its script says.
class ScriptedStore final : public Billing {
 public:
  enum class Outcome { Purchased, Failed, Deferred };
  struct Script {
    bool setupFails = false, refuses = false;
    Outcome outcome = Outcome::Purchased;
  } script;
  // Something bought outside the app.
  void detectPurchase(const std::string& productId);

  void setPublicKey(const std::string& key) override { key_ = key; }
  void initialize(const Reports& reports, bool queryPurchaseOnResume) override;
  void requestDetails(const std::string& productIds) override;
  bool startPurchase(const std::string& productId, const std::string& payload) override;
  bool consume(const std::string& transactionId) override;
  void consumeAll() override;
  int pendingCount() override;
  std::string pendingId(int index) override;
  std::string purchase(const std::string& transactionId) override;
  bool canPay() override { return true; }

 private:
  // Empty, with nothing kept, when it can't be written down.
  std::string keepPurchase(const std::string& productId, const std::string& payload) const;
  void report(const std::string& operation, const std::string& productId,
              const std::string& transactionId) const;

  Reports reports_;
  std::string key_;
};

}  // namespace platform
