/*
 * Answers the client's requests around a purchase and credits the paid currency. The constants of
 * type Answer enter themselves in routes() when they are constructed, so nothing here has to be
 * called by hand. A purchase begins in startPurchase, which checks the buyer and saves an order
 * under a new id; the receipt later brings that id back as its payload, and credit matches the two
 * before it fills the wallet. Between requests the state lives in the Store: Buyer and Wallet
 * under the account, orders and transactions under two keys common to all accounts.
 */
#include <chrono>
#include <pugixml.hpp>
#include <random>

#include "framework/core/settings.h"
#include "framework/http/define.h"
#include "platform/files/folders.h"
#include "platform/services/billing.h"
#include "platform/values/base64.h"
#include "platform/values/date.h"
#include "platform/values/format.h"
#include "server/products.h"
#include "server/records.h"
#include "server/route.h"

// The sale of the paid currency: who may buy, what was begun, and what each receipt is worth.

namespace server {

using namespace QRVFW::HttpRequest::InAppPurchase;

// The file is read at the first call and kept until the program ends, so a changed store.xml takes
// effect after a restart. If it can't be loaded the list stays empty and the lookups find nothing.
const std::vector<IapProductData>& products() {
  static const std::vector<IapProductData> products = [] {
    std::vector<IapProductData> read;
    pugi::xml_document document;
    document.load_file((platform::Folders::content() / "store.xml").c_str());
    for (pugi::xml_node node : document.child("store").children("product"))
      IapProductData::eachField(read.emplace_back(), [&](std::string_view name, auto& field) {
        // The record's field names are also the attribute names in the XML, so a new field of
        // IapProductData is read from the attribute of the same name without a change here. A
        // missing attribute arrives as empty text.
        platform::fromText(field, node.attribute(std::string(name).c_str()).value());
      });
    return read;
  }();
  return products;
}

namespace {

using Code = QRVFW::Common::Server::ResCode;
using Define = QRVFW::Common::Server::Define;
using QRVFW::Common::Settings;

// The pointer leads into the static list, which doesn't change after it was read, so it stays
// valid. Null means that the id isn't sold.
const IapProductData* findProduct(const std::string& id) {
  auto found = std::ranges::find(products(), id, &IapProductData::product_id);
  return found == products().end() ? nullptr : &*found;
}

const Answer<CpProductListRequest> kProducts([](const auto&, Caller&) {
  CpProductListResponse reply;
  reply.product_list = products();
  return reply;
});

// ---------------------------------------------------------------- who may buy

platform::DateTime today() {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return platform::dateTime(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
}

// Kept for each account.
struct Buyer {
  static constexpr const char* kName = "buyer";
  FIELDS(year, month, day, spentIn, spent)
  int year = 0, month = 0, day = 0;  // of birth; 0 until the player has told
  int spentIn = 0, spent = 0;        // the last month with a purchase, 202601, and its sum

  int age() const {
    auto now = today();
    // The comparison takes one year off while this year's birthday is still to come. Born on 15
    // June 2000, a player is 20 - 1 = 19 on 14 June 2020 and 20 a day later.
    return now.year - year - (std::pair(now.month, now.day) < std::pair(month, day));
  }
  // In a month.
  int limit() const {
    // Both ages belong to their band, and the lower one has to be asked first, since the second
    // condition holds for the youngest too.
    if (age() <= Define::CPBUY_AGE_CHECK_LIMIT_AGE_LOW) return Define::CPBUY_AGE_CHECK_LIMIT_POINT_LOW;
    if (age() <= Define::CPBUY_AGE_CHECK_LIMIT_AGE_HIGH) return Define::CPBUY_AGE_CHECK_LIMIT_POINT_HIGH;
    return Define::CPBUY_AGE_CHECK_LIMIT_POINT_NOLIMIT;
  }
  bool isMinor() const { return limit() != Define::CPBUY_AGE_CHECK_LIMIT_POINT_NOLIMIT; }
  static int thisMonth() { return today().year * 100 + today().month; }
  // Changes nothing, so it can be asked before a purchase as often as needed. A sum from another
  // month counts as 0, and a purchase that reaches the limit exactly still passes.
  int check(int price) const {
    if (year == 0) return Define::CPBUY_CHECK_RESULT_NEED_AGE;
    int already = spentIn == thisMonth() ? spent : 0;
    return isMinor() && already + price > limit() ? Define::CPBUY_CHECK_RESULT_LIMIT_OVER
                                                  : Define::CPBUY_CHECK_RESULT_OK;
  }
  void spend(int price) {
    // The first purchase of a new month starts the sum again: with 202601 saved and 202602 now,
    // the old sum is dropped before the price is added.
    if (spentIn != thisMonth()) spentIn = thisMonth(), spent = 0;
    spent += price;
  }
};
// An account without a saved record gets a fresh Buyer, whose year 0 makes check ask for the age.
Buyer buyer(Caller& caller) { return load<Buyer>(caller.store, caller.account.account, Buyer::kName); }

const std::string kOverLimit = "今月の購入限度額を超えています。",
                  kUnknownProduct = "この商品は販売していません。";

const Answer<CpBuyCheckRequest> kBuyCheck([](const CpBuyCheckRequest& asked, Caller& caller) {
  const IapProductData* product = findProduct(asked.product_id);
  if (!product) return refusal<CpBuyCheckResponse>(Code::CP_ERROR, kUnknownProduct);
  CpBuyCheckResponse reply;
  // A failed check travels in is_cpbuy_error and not as a refusal, unlike in startPurchase; only
  // an unknown product is refused here.
  reply.is_cpbuy_error = buyer(caller).check(product->price);
  if (reply.is_cpbuy_error == Define::CPBUY_CHECK_RESULT_LIMIT_OVER) reply.message = kOverLimit;
  return reply;
});

const Answer<UserAgeChangeExecRequest> kAge([](const UserAgeChangeExecRequest& asked, Caller& caller) {
  platform::DateTime birth{asked.year, asked.month, asked.day};
  // The round trip through milliseconds finds days that the month doesn't have: 31 April comes
  // back as a different date. It stands last, so that it only sees months from 1 to 12 and days
  // from 1.
  bool exists = asked.year >= 1900 && asked.month >= 1 && asked.month <= 12 && asked.day >= 1 &&
                birth < today() && platform::dateTime(platform::unixMilliseconds(birth)) == birth;
  if (!exists)
    return refusal<UserAgeChangeExecResponse>(QRVFW::Server::ResCode::USER_BIRTHDAY_INVALID,
                                              "生年月日を確認してください。");
  // The saved record is loaded and changed, not replaced, so this month's sum survives when the
  // age is told again.
  Buyer told = buyer(caller);
  told.year = asked.year, told.month = asked.month, told.day = asked.day;
  save(caller.store, caller.account.account, Buyer::kName, told);
  UserAgeChangeExecResponse reply;
  reply.limit = told.limit();
  return reply;
});

// ---------------------------------------------------------------- before the store takes over

// Orders and transactions belong to the server, not to one account: a receipt can turn up anywhere.
constexpr const char *kOrders = "purchase orders", *kTransactions = "purchase transactions";

struct Order {
  FIELDS(account, product_id)
  std::string account, product_id;
};

// Four random numbers of 32 bits, each as eight hexadecimal digits, give an id of 32 characters.
std::string newOrderId() {
  std::random_device random;
  std::string id;
  for (int i = 0; i < 4; ++i) id += platform::formatNumber(random(), "x8");
  return id;
}

template <class Request>
typename Request::ReplyRecord startPurchase(const Request& asked, Caller& caller) {
  using Reply = typename Request::ReplyRecord;
  const IapProductData* product = findProduct(asked.product_id);
  // Promotional products can't be ordered; they reach credit as receipts that the store gave out
  // by itself.
  if (!product || product->google_promo_flg) return refusal<Reply>(Code::CP_ERROR, kUnknownProduct);
  Buyer who = buyer(caller);
  // kBuyCheck merely informs the client. The check is repeated here because this is where the
  // order comes into being.
  switch (who.check(product->price)) {
    case Define::CPBUY_CHECK_RESULT_NEED_AGE: return refusal<Reply>(Code::CP_ADD_NEED_AGE);
    case Define::CPBUY_CHECK_RESULT_LIMIT_OVER: return refusal<Reply>(Code::CP_ADD_OVER_LIMIT, kOverLimit);
    default: break;
  }
  Reply reply;
  reply.need_parental_confirm = who.isMinor();
  reply.item_id = product->product_id;
  reply.uniq_id = newOrderId();
  // credit compares the account and the product of the receipt with this record, so it has to be
  // saved before the client learns the id.
  save(caller.store, kOrders, reply.uniq_id, Order{caller.account.account, product->product_id});
  return reply;
}
const Answer<StartIapPurchaseGoogleRequest> kStartGoogle(startPurchase<StartIapPurchaseGoogleRequest>);
const Answer<StartIapPurchaseAppleRequest> kStartApple(startPurchase<StartIapPurchaseAppleRequest>);

const Answer<ConfirmIapUnderAgeRequest> kConfirm([](const ConfirmIapUnderAgeRequest& asked, Caller& caller) {
  // An unknown uuid loads an empty order, whose account differs from that of a logged-in caller,
  // and so ends in the same refusal as a stranger's order.
  auto order = load<Order>(caller.store, kOrders, asked.uuid);
  if (order.account != caller.account.account) return refusal<ConfirmIapUnderAgeResponse>(Code::CP_ERROR);
  ConfirmIapUnderAgeResponse reply;
  reply.item_id = order.product_id;
  reply.uniq_id = asked.uuid;
  return reply;
});

// ---------------------------------------------------------------- receipts

// A transaction that has been credited, and to whom.
struct Credited {
  FIELDS(account, cp)
  std::string account;
  // Bought and free together, kept so that a repeated receipt gets the same answer as the first.
  int cp = 0;
};

// Gives nothing for text that isn't Base64, for broken JSON, and for a signature that fits neither
// of the two keys.
std::optional<platform::Receipt> readReceipt(const std::string& data) {
  auto text = platform::fromBase64(data);
  if (!text) return {};
  try {
    auto receipt = QRVFW::Common::Json::readRecord<platform::Receipt>(*text);
    for (const char* key : {"store_key_development", "store_key_product"})
      if (receipt->signature == receipt->signatureWith(Settings::get(key))) return *receipt;
  } catch (const QRVFW::Common::Json::BrokenText&) {
  }
  return {};
}

// Hands out what a receipt is worth, once for each transaction id. A null transactionId skips the
// comparison with the receipt's own.
template <class Reply>
Reply credit(const std::string& receiptData, const std::string* transactionId, Caller& caller) {
  const std::string& account = caller.account.account;
  auto receipt = readReceipt(receiptData);
  const IapProductData* product = receipt ? findProduct(receipt->product_id) : nullptr;
  // Without a receipt product is null too, so the receipt is only looked into when there is one.
  if (!product || (transactionId && *transactionId != receipt->transaction_id))
    return refusal<Reply>(Code::IAP_VERIFY_FAILURE, "レシートを確認できませんでした。");

  auto credited = load<Credited>(caller.store, kTransactions, receipt->transaction_id);
  auto order = load<Order>(caller.store, kOrders, receipt->payload);
  // Whoever was credited comes before whoever ordered. With neither, as for a gift from the store,
  // the first account to hand in the receipt gets it.
  const std::string& owner = credited.account.empty() ? order.account : credited.account;
  if (!owner.empty() && owner != account)
    return refusal<Reply>(Code::IAP_RECEPIT_FOR_OTHER_ACCOUNT, "別のアカウントで購入された商品です。");
  // What the store gives out by itself has no order.
  if (order.product_id != product->product_id && !product->google_promo_flg)
    return refusal<Reply>(Code::IAP_VERIFY_FAILURE, "レシートを確認できませんでした。");

  // A receipt that comes again skips this block: the wallet and the monthly sum stay as they are,
  // and the reply repeats the saved amount.
  if (credited.account.empty()) {
    credited = {account, product->add_cp_buy + product->add_cp_free};
    save(caller.store, kTransactions, receipt->transaction_id, credited);
    auto wallet = load<Wallet>(caller.store, account, Wallet::kName);
    wallet.buy += product->add_cp_buy;
    wallet.free += product->add_cp_free;
    save(caller.store, account, Wallet::kName, wallet);
    Buyer who = buyer(caller);
    // The month's sum grows here and not at the start, so an order that is never paid uses up none
    // of the limit.
    who.spend(product->price);
    save(caller.store, account, Buyer::kName, who);
  }
  Reply reply;
  reply.cp = credited.cp;
  reply.cp_destination = Define::CP_DESTINATION_USER_RESOURCE;
  return reply;
}

template <class Request>
typename Request::ReplyRecord complete(const Request& asked, Caller& caller) {
  return credit<typename Request::ReplyRecord>(asked.receipt_data, &asked.transaction_id, caller);
}
const Answer<CompleteIapPurchaseGoogleRequest> kCompleteGoogle(complete<CompleteIapPurchaseGoogleRequest>);
const Answer<CompleteIapPurchaseAppleRequest> kCompleteApple(complete<CompleteIapPurchaseAppleRequest>);
// This request is credited without a transaction id to compare, hence the null.
const Answer<CompleteIapPurchaseGooglePromoRequest> kCompletePromo([](const auto& asked, Caller& caller) {
  return credit<CompleteIapPurchaseGooglePromoResponse>(asked.receipt_data, nullptr, caller);
});

// Nothing was paid, so there is nothing to take back.
const Answer<AbortIapPurchaseGoogleRequest> kAbortGoogle([](const auto&, Caller&) {
  // The saved order stays, so a receipt that still turns up after an abort can be matched and
  // credited.
  return AbortIapPurchaseGoogleResponse();
});
const Answer<AbortIapPurchaseAppleRequest> kAbortApple([](const auto&, Caller&) {
  return AbortIapPurchaseAppleResponse();
});

}  // namespace
}  // namespace server
