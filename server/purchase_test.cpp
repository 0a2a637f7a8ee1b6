/*
 * Runs the client's purchase manager against the server, with a scripted store in place of a real
 * one. A test opens the shop, buys or lets the store report something, and then compares three
 * views: what the manager told the game, what the server's database holds, and how many purchases
 * are still pending in the store. openShop has to come first, since it sets store and shop.
 * Calling it again for the same device plays a restart of the game, because the store's purchases
 * lie in a file of that device.
 */
#include <gmock/gmock.h>

#include "framework/http/define.h"
#include "framework/purchase/manager.h"
#include "platform/files/files.h"
#include "platform/files/value_file.h"
#include "platform/services/billing.h"
#include "platform/values/date.h"
#include "server/records.h"
#include "server/testing/server_test.h"

namespace server {
namespace {

using InAppPurchase::Manager;
using platform::ScriptedStore;
using Code = Common::Server::ResCode;
using End = Manager::PURCHASE_START_RESULT;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char *kSmall = "jp.talvinn.dia.0060", *kLarge = "jp.talvinn.dia.6000",
                     *kGift = "jp.talvinn.promo.lantern";

// A device with a shop. What the manager tells the game is written down: "success 60", "error 301".
class PurchaseTest : public ServerTest {
 protected:
  // Takes the scripted store out of the service, which outlives the single test.
  ~PurchaseTest() override { platform::BillingService::set(nullptr); }

  void openShop(const std::string& device = "device") {
    switchOn(device);
    ASSERT_EQ(logIn(), 0);
    auto scripted = std::make_unique<ScriptedStore>();
    // The service owns the store after the move below. This pointer is for scripting it and is set
    // anew by each openShop.
    store = scripted.get();
    platform::BillingService::set(std::move(scripted));
    // The server checks receipts against this same setting, among others, in readReceipt.
    InAppPurchase::NativePlugin::SetGooglePublicKey(Settings::get("store_key_development"));
    // Messages from before a reopening don't count, so the expectations after it list only what
    // the new shop said.
    told.clear();
    shop = platform::Node::create("shop")->add<Manager>();
    using platform::Callback;
    using Transaction = const Manager::Transaction&;
    shop->PurchaseSuccessDelegate.add(Callback<Transaction, int, int>::always(
        [this](auto&, int cp, int) { told.push_back("success " + std::to_string(cp)); }));
    shop->PurchaseErrorDelegate.add(
        Callback<Transaction, int, const Manager::InAppPurchaseException&>::always(
            [this](auto&, int code, auto&) { told.push_back("error " + std::to_string(code)); }));
    shop->PurchaseAbortedCallback.add(Callback<Transaction, End>::always(
        [this](auto&, End end) { told.push_back("aborted " + std::to_string(static_cast<int>(end))); }));
    shop->StartInitialize(
        {0, 2, 2, "package"}, [this](auto request, auto finished, bool retry, bool disableLog) {
          // Loses the answer, not the request: the server still handles it and credits the
          // purchase, while the manager hears status -1. With repliesToLose at 1, the first
          // completion goes unheard and the next one is answered as usual.
          bool lost = request->Url().starts_with("iap/Complete") && repliesToLose > 0;
          repliesToLose -= lost;
          Login::HttpFinished unheard =
              Login::HttpFinished::always([=](auto&, int, auto&) { finished(nullptr, -1, ""); });
          http(request, lost ? unheard : finished, retry, disableLog);
        });
  }
  // Also waits for transactions left from an earlier run, so their messages are already in told
  // when this returns.
  void openReadyShop(const std::string& device = "device") {
    openShop(device);
    until([&] { return shop->IsPrepared() && shop->GetLeftTransactionNum() == 0; });
  }
  // With a birthday on 1 January the age is simply the difference of the years, whatever day the
  // test runs on.
  void tellAge(int year) {
    bool done = false;
    shop->SetAgeRestriction(year, 1, 1,
                            platform::Callback<bool, int, int>::always([&](bool, int, int) { done = true; }));
    until([&] { return done; });
  }
  // Waits for a new message, so it suits only purchases that end with one. The second
  // SelectProduct has to fail because the first is still under way.
  void buy(const char* product) {
    std::size_t before = told.size();
    ASSERT_TRUE(shop->SelectProduct(product));
    EXPECT_FALSE(shop->SelectProduct(product));
    until([&] { return told.size() > before; });
    frames(3);
  }
  // Pays for products whose receipts stay in the store.
  void leaveInStore(std::initializer_list<const char*> products) {
    tellAge(1990);
    // With receipts blocked, a purchase is paid but ends as "aborted 4", and its receipt doesn't
    // reach the server.
    shop->SetBlockReceipt(true);
    for (const char* product : products) buy(product);
  }
  std::filesystem::path purchases(const std::string& device) {
    return folder_ / device / "files/store_purchases.txt";
  }
  // What the server has credited to the account that is logged in.
  int diamonds() {
    // Reads the server's own database, so the sum doesn't depend on what the client was told.
    Store data(folder_ / "server/server.db");
    auto wallet = load<Wallet>(data, Login::Manager::Account(), Wallet::kName);
    return wallet.buy + wallet.free;
  }

  ScriptedStore* store = nullptr;
  platform::Ref<Manager> shop;
  std::vector<std::string> told;
  int repliesToLose = 0;
};

TEST_F(PurchaseTest, ThePlayerGetsWhatWasPaidForOnce) {
  openReadyShop();
  std::vector<Manager::ProductInfo> products;
  shop->GetProductInfo(products);
  ASSERT_EQ(products.size(), 7u);
  EXPECT_EQ(shop->GetProductInfo(products[0].product_id).price, products[0].store_view_price);
  EXPECT_FALSE(shop->GetProductInfo("unknown").valid);
  EXPECT_FALSE(shop->SelectProductByIndex(99));
  EXPECT_EQ(products[5].name, "ダイヤ 6,000個");
  EXPECT_EQ(products[5].store_view_price, "¥9,800");

  buy(kSmall);  // the age first
  tellAge(1990);
  buy(kSmall);
  // A gift reported by the store has no order on the server and is credited all the same, which
  // makes 60 + 100 = 160 below.
  store->detectPurchase(kGift);
  until([&] { return told.size() == 3; });
  EXPECT_THAT(told,
              ElementsAre("error " + std::to_string(Code::CP_ADD_NEED_AGE), "success 60", "success 100"));
  EXPECT_EQ(diamonds(), 160);
  EXPECT_EQ(store->pendingCount(), 0);
}

TEST_F(PurchaseTest, MinorsNeedAGuardianAndHaveAMonthlyLimit) {
  openReadyShop();
  tellAge(platform::dateTime(std::time(nullptr) * 1000).year - 17);
  // Not buy(), which would wait for a message: without anybody to confirm, the purchase ends
  // silently.
  EXPECT_TRUE(shop->SelectProduct(kLarge));
  until([&] { return !shop->IsWaitingForPurchase(); });  // nobody there to agree
  EXPECT_THAT(told, IsEmpty());

  using Answer = Manager::ConfirmAnswer;
  shop->PurchaseConfirmDelegate.add(
      platform::Callback<const InAppPurchase::NativePlugin::ProductInfo&, const std::string&, const Answer&,
                         const Answer&>::always([](auto&, auto& id, auto& accept, auto&) { accept(id); }));
  // At ¥9,800 each, two purchases come to 19,600. The third would make 29,400, which is over the
  // month's limit at 17, and is refused at its start, before anything is paid.
  for (int i = 0; i < 3; ++i) buy(kLarge);
  EXPECT_THAT(
      told, ElementsAre("success 6000", "success 6000", "error " + std::to_string(Code::CP_ADD_OVER_LIMIT)));
  EXPECT_EQ(diamonds(), 12000);
}

TEST_F(PurchaseTest, WhatWasLeftInTheStoreIsFinishedAtTheNextStart) {
  openReadyShop();
  leaveInStore({kSmall, kLarge});
  EXPECT_THAT(told, ElementsAre("aborted 4", "aborted 4"));
  EXPECT_EQ(diamonds(), 0);

  // Not openReadyShop(), which would return after the two transactions were finished, too late to
  // see them counted.
  openShop();
  until([&] { return shop->IsPrepared(); });
  EXPECT_EQ(shop->GetLeftTransactionNum(), 2);
  until([&] { return shop->GetLeftTransactionNum() == 0; });
  EXPECT_THAT(told, ElementsAre("success 60", "success 6000"));
  EXPECT_EQ(diamonds(), 6060);
  EXPECT_EQ(store->pendingCount(), 0);
}

TEST_F(PurchaseTest, ReceiptsThatAreRefusedDontHoldUpTheOthers) {
  // The order is saved for this device's account, so its receipt is refused when the other account
  // hands it in.
  openReadyShop("stranger");
  leaveInStore({kSmall});
  openReadyShop();
  leaveInStore({kSmall, kLarge});
  std::string text = *platform::Files::read(purchases("device"));
  // The changed receipt names another product than its order does, so credit answers
  // IAP_VERIFY_FAILURE even if the signature didn't already give it away.
  text.replace(text.find(kSmall), std::string_view(kSmall).size(), kLarge);  // paid for 60, asks for 6000
  ASSERT_FALSE(platform::Files::write(purchases("device"), text));
  // Read again after the change, so the merged file holds the altered purchase, the untouched one
  // and the stranger's.
  auto held = platform::ValueFile::read(purchases("device"));
  held.merge(platform::ValueFile::read(purchases("stranger")));
  ASSERT_FALSE(platform::ValueFile::write(purchases("device"), held));

  openReadyShop();
  EXPECT_THAT(told, ElementsAre("error " + std::to_string(Code::IAP_RECEPIT_FOR_OTHER_ACCOUNT),
                                "error " + std::to_string(Code::IAP_VERIFY_FAILURE), "success 6000"));
  EXPECT_EQ(diamonds(), 6000);
  // The altered purchase has left the store although it was refused; the one of the other account
  // remains, so that its owner can still finish it.
  EXPECT_EQ(store->pendingCount(), 1);  // the stranger's
}

TEST_F(PurchaseTest, AReceiptWithoutAnAnswerIsHandedInAgainAndCreditedOnce) {
  openReadyShop();
  tellAge(1990);
  // The server credits the first purchase, but the client takes it for failed and keeps it in the
  // store.
  repliesToLose = 1;
  buy(kSmall);
  buy(kLarge);
  EXPECT_THAT(told, ElementsAre("error -1", "success 6000"));
  EXPECT_EQ(store->pendingCount(), 1);
  // Hands the receipt in again. The server finds the transaction credited and answers 60 from its
  // record without touching the wallet.
  shop->Restart();
  EXPECT_EQ(shop->GetLeftTransactionNum(), 1);
  frames(1);
  shop->Restart();  // while the answer is on its way
  until([&] { return shop->GetLeftTransactionNum() == 0; });
  // Leaves time for a second answer to the same receipt, which would show up as a fourth message.
  frames(20);
  EXPECT_THAT(told, ElementsAre("error -1", "success 6000", "success 60"));
  EXPECT_EQ(diamonds(), 6060);
  EXPECT_EQ(store->pendingCount(), 0);
}

// The store reports something else while the player buys: neither takes the other's place.
TEST_F(PurchaseTest, PurchasesDontMix) {
  openReadyShop();
  tellAge(1990);
  // A purchase that the store reports occupies the manager like one the player began, so
  // SelectProduct is turned down until it is finished.
  store->detectPurchase(kGift);
  until([&] { return shop->IsWaitingForPurchase(); });
  EXPECT_FALSE(shop->SelectProduct(kSmall));
  until([&] { return told.size() == 1; });
  EXPECT_TRUE(shop->SelectProduct(kSmall));
  // The gift arrives in the middle of the player's purchase and is finished first. The purchase
  // goes on waiting and succeeds afterwards: 100 + 100 + 60 = 260.
  store->detectPurchase(kGift);
  until([&] { return told.size() == 2; });
  EXPECT_THAT(told, ElementsAre("success 100", "success 100"));
  EXPECT_TRUE(shop->IsWaitingForPurchase());
  until([&] { return told.size() == 3; });
  EXPECT_FALSE(shop->IsWaitingForPurchase());
  EXPECT_EQ(diamonds(), 260);
}

TEST_F(PurchaseTest, AFailureWithoutATransactionEndsThePurchase) {
  openReadyShop();
  tellAge(platform::dateTime(std::time(nullptr) * 1000).year - 17);
  int asked = 0;
  using Answer = Manager::ConfirmAnswer;
  shop->PurchaseConfirmDelegate.add(  // the guardian is away
      platform::Callback<const InAppPurchase::NativePlugin::ProductInfo&, const std::string&, const Answer&,
                         const Answer&>::always([&](auto&, auto&, auto&, auto&) { ++asked; }));
  // Empty ids, no members at all, and text that isn't JSON: none names a transaction, yet each has
  // to end the purchase that is waiting.
  for (const char* report : {R"({"product_id":"","transaction_id":""})", "{}", "cancelled"}) {
    int before = asked;
    ASSERT_TRUE(shop->SelectProduct(kLarge));
    // The question to the guardian is the point where the purchase stands still, so the failure
    // surely meets one under way.
    until([&] { return asked > before; });
    EXPECT_TRUE(shop->IsWaitingForPurchase());
    shop->node().call("FailedMessage", {0, report});
    EXPECT_FALSE(shop->IsWaitingForPurchase()) << report;
  }
  EXPECT_THAT(told, ElementsAre("aborted 2", "aborted 2", "aborted 2"));
}

TEST_F(PurchaseTest, TheStoreMayFailAtEveryStep) {
  openReadyShop();
  tellAge(1990);
  store->script.refuses = true;
  buy(kSmall);
  // Assigning a whole new script also takes back refuses from the step before.
  store->script = {.outcome = ScriptedStore::Outcome::Failed};
  buy(kSmall);
  store->script = {.outcome = ScriptedStore::Outcome::Deferred};
  buy(kSmall);
  EXPECT_THAT(told, ElementsAre("error -1", "aborted 2", "aborted 3"));
  EXPECT_FALSE(shop->IsWaitingForPurchase());
  EXPECT_EQ(diamonds(), 0);

  openShop();
  // openShop returns before the store is set up, so the failure can still be scripted here.
  store->script.setupFails = true;
  until([&] { return shop->IsSetupFailed(); });
  // The error has to last: a few frames later the manager hasn't started over by itself, and it
  // takes the request below to do so.
  frames(3);
  EXPECT_EQ(shop->state(), Manager::State::ERROR);
  store->script.setupFails = false;
  shop->RequestProductsDataExternal();
  until([&] { return shop->IsPrepared(); });
  EXPECT_FALSE(shop->IsSetupFailed());

  for (const char* report : {"<html>", R"({"detail":5})"}) {  // the title would wait for ever
    openShop();
    // The report has to arrive while the manager is setting up. One text isn't JSON, the other is
    // JSON with a number as its detail, and both have to end as a failed setup at once.
    until([&] { return shop->state() == Manager::State::SETUP; });
    shop->node().call("UpdateProductListMessage", {0, report});
    EXPECT_TRUE(shop->IsSetupFailed()) << report;
  }
}

}  // namespace
}  // namespace server
