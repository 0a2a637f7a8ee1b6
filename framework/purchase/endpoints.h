/*
 * Describes the messages of a purchase as plain structs, a request paired with its reply. The way
 * through them is: fetch the products, check the buyer's age, start a purchase, confirm it if the
 * reply asks for that, then complete or abort it. Fields that several messages share sit in small
 * base structs, which the messages for both stores inherit. FIELDS names the members a message
 * carries, and kInfo gives its path and whether it is posted.
 */
#pragma once

#include <vector>

#include "framework/http/endpoint.h"

// What the sale of the paid currency asks of the server. Each phone's store has endpoints of its own.

namespace QRVFW::HttpRequest::InAppPurchase {

using Http::Endpoint;
using Http::EndpointInfo;
using Http::Key;
using Http::Reply;

struct IapProductData {
  // A member added below has to be named here as well, like the others.
  FIELDS(product_type_id, product_id, item_name, price, add_cp_buy, add_cp_free, google_promo_flg)
  int product_type_id = 0;
  // product_id ties this entry to the store's own: the manager looks up both lists by it.
  std::string product_id, item_name;
  int price = 0, add_cp_buy = 0, add_cp_free = 0, google_promo_flg = 0;
};
struct CpProductListResponse : Reply<CpProductListResponse> {
  FIELDS(product_list)
  std::vector<IapProductData> product_list;
};
// The request names its reply's type, so whoever gets the answer knows what to cast it to.
struct CpProductListRequest : Endpoint<CpProductListRequest, CpProductListResponse> {
  static constexpr EndpointInfo kInfo{"iap/CpProductList.do"};
  // The manager's call of Create passes its values in this order. All three are int, so a swap
  // would still compile.
  FIELDS(lang, platform, store)
  int lang = 0, platform = 0, store = 0;
};

// ---------------------------------------------------------------- the player's age

struct CpBuyCheckResponse : Reply<CpBuyCheckResponse> {
  // The manager passes both on as they are; whether the request itself went through is told
  // separately.
  FIELDS(is_cpbuy_error, message)
  int is_cpbuy_error = 0;  // CPBUY_CHECK_RESULT_OK and its neighbours
  std::string message;
};
struct CpBuyCheckRequest : Endpoint<CpBuyCheckRequest, CpBuyCheckResponse> {
  static constexpr EndpointInfo kInfo{"iap/CpBuyCheck.do"};
  FIELDS(platform, store, product_id)
  int platform = 0, store = 0;
  std::string product_id;
};

struct UserAgeChangeExecResponse : Reply<UserAgeChangeExecResponse> {
  // Handed on when the request succeeded; otherwise the manager reports 0 in its place.
  FIELDS(limit)
  int limit = 0;  // a month
};
struct UserAgeChangeExecRequest : Endpoint<UserAgeChangeExecRequest, UserAgeChangeExecResponse> {
  static constexpr EndpointInfo kInfo{"iap/UserAgeChangeExec.do"};
  // Create gets the date in this order, year first, and three ints don't tell when they are mixed
  // up.
  FIELDS(year, month, day)
  int year = 0, month = 0, day = 0;
};

// ---------------------------------------------------------------- before the store takes over

struct PurchaseStart {
  // Not a message by itself: the start replies of both stores inherit it. need_parental_confirm
  // decides whether ConfirmIapUnderAgeRequest comes in between.
  FIELDS(need_parental_confirm, item_id, uniq_id)
  int need_parental_confirm = 0;
  std::string item_id, uniq_id;  // what to buy, and the purchase's own name, which the store hands back
};
// What starting and aborting have in common; AbortFields builds on it.
struct ProductFields {
  FIELDS(lang, platform, store, bundle_id, product_id)
  int lang = 0, platform = 0, store = 0;
  std::string bundle_id, product_id;
};
// Empty, because everything comes from the two bases. It still needs a type of its own, since
// Reply takes the struct itself as its parameter.
struct StartIapPurchaseGoogleResponse : Reply<StartIapPurchaseGoogleResponse>, PurchaseStart {};
struct StartIapPurchaseGoogleRequest
    : Endpoint<StartIapPurchaseGoogleRequest, StartIapPurchaseGoogleResponse>,
      ProductFields {
  static constexpr EndpointInfo kInfo{"iap/StartIapPurchaseGoogle.do"};
};
struct StartIapPurchaseAppleResponse : Reply<StartIapPurchaseAppleResponse>, PurchaseStart {};
struct StartIapPurchaseAppleRequest : Endpoint<StartIapPurchaseAppleRequest, StartIapPurchaseAppleResponse>,
                                      ProductFields {
  static constexpr EndpointInfo kInfo{"iap/StartIapPurchaseApple.do"};
};

struct ConfirmIapUnderAgeResponse : Reply<ConfirmIapUnderAgeResponse> {
  // The same two as in PurchaseStart, without the question that this request has answered.
  FIELDS(item_id, uniq_id)
  std::string item_id, uniq_id;
};
struct ConfirmIapUnderAgeRequest : Endpoint<ConfirmIapUnderAgeRequest, ConfirmIapUnderAgeResponse> {
  static constexpr EndpointInfo kInfo{"iap/ConfirmIapUnderAge.do"};
  // Goes out as uuid but holds the uniq_id that the start reply gave.
  FIELDS(uuid)
  std::string uuid;  // the uniq_id
};

// ---------------------------------------------------------------- after it

struct Grant {
  // The common part of the three complete replies.
  FIELDS(cp, cp_destination)
  int cp = 0, cp_destination = 0;
};
// Shared by the complete requests of both stores. It carries the transaction and its receipt
// instead of the product_id that started the purchase.
struct ReceiptFields {
  FIELDS(lang, platform, store, bundle_id, transaction_id, receipt_data, presentbox)
  int lang = 0, platform = 0, store = 0;
  std::string bundle_id, transaction_id, receipt_data;  // the receipt in Base64
  int presentbox = 0;
};
struct CompleteIapPurchaseGoogleResponse : Reply<CompleteIapPurchaseGoogleResponse>, Grant {};
struct CompleteIapPurchaseGoogleRequest
    : Endpoint<CompleteIapPurchaseGoogleRequest, CompleteIapPurchaseGoogleResponse>,
      ReceiptFields {
  // Unlike the requests above, those that complete or abort a purchase set post.
  static constexpr EndpointInfo kInfo{.path = "iap/CompleteIapPurchaseGoogle.do", .post = true};
};
struct CompleteIapPurchaseAppleResponse : Reply<CompleteIapPurchaseAppleResponse>, Grant {};
struct CompleteIapPurchaseAppleRequest
    : Endpoint<CompleteIapPurchaseAppleRequest, CompleteIapPurchaseAppleResponse>,
      ReceiptFields {
  static constexpr EndpointInfo kInfo{.path = "iap/CompleteIapPurchaseApple.do", .post = true};
};
// What the store gave out by itself.
struct CompleteIapPurchaseGooglePromoResponse : Reply<CompleteIapPurchaseGooglePromoResponse>, Grant {};
struct CompleteIapPurchaseGooglePromoRequest
    : Endpoint<CompleteIapPurchaseGooglePromoRequest, CompleteIapPurchaseGooglePromoResponse> {
  static constexpr EndpointInfo kInfo{.path = "iap/CompleteIapPurchaseGooglePromo.do", .post = true};
  // Spelled out instead of taken from ReceiptFields, because there is no transaction_id here.
  FIELDS(lang, platform, store, bundle_id, receipt_data, presentbox)
  int lang = 0, platform = 0, store = 0;
  std::string bundle_id, receipt_data;
  int presentbox = 0;
};

struct AbortFields : ProductFields {
  // Carries on the list of ProductFields, so transaction_id comes sixth, after product_id. A plain
  // FIELDS would name this struct's own member and leave out the five before it.
  FIELDS_AFTER(ProductFields, transaction_id)
  std::string transaction_id;
};
struct AbortIapPurchaseGoogleResponse : Reply<AbortIapPurchaseGoogleResponse> {
  // Nothing of its own to read: the reply matters for its result code.
  FIELDS()
};
struct AbortIapPurchaseGoogleRequest
    : Endpoint<AbortIapPurchaseGoogleRequest, AbortIapPurchaseGoogleResponse>,
      AbortFields {
  static constexpr EndpointInfo kInfo{.path = "iap/AbortIapPurchaseGoogle.do", .post = true};
};
struct AbortIapPurchaseAppleResponse : Reply<AbortIapPurchaseAppleResponse> {
  FIELDS()
};
struct AbortIapPurchaseAppleRequest : Endpoint<AbortIapPurchaseAppleRequest, AbortIapPurchaseAppleResponse>,
                                      AbortFields {
  static constexpr EndpointInfo kInfo{.path = "iap/AbortIapPurchaseApple.do", .post = true};
};

}  // namespace QRVFW::HttpRequest::InAppPurchase
