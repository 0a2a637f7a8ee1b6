/*
 * Plays a store without payment: products come from store.xml, purchases are signed and kept in a
 * file under their transaction ids, and results go out as calls of the operations named in
 * Reports. The key has to be set before initialize, which fails without one, and initialize before
 * anything that reports. Each query reads the file anew and each change writes it whole, so
 * purchases outlast the process until they are consumed.
 */
#include "platform/services/billing.h"

#include <openssl/hmac.h>

#include <chrono>
#include <iterator>
#include <pugixml.hpp>
#include <random>

#include "platform/core/log.h"
#include "platform/files/folders.h"
#include "platform/files/value_file.h"
#include "platform/values/format.h"
#include "platform/values/strings.h"

namespace platform {
namespace {

using Texts = std::map<std::string, std::string>;  // written as a JSON object

std::filesystem::path purchasesFile() { return Folders::persistent() / "store_purchases.txt"; }
StoredValues purchases() { return ValueFile::read(purchasesFile()); }
bool keep(const StoredValues& purchases) {
  std::error_code error = ValueFile::write(purchasesFile(), purchases);
  if (error) Log::error("the store can't keep its purchases: " + error.message());
  return !error;
}

// The document is read once and stays alive, because the nodes handed out point into it. When it
// can't be read, the node is empty and lookups find no product.
pugi::xml_node products() {
  static const pugi::xml_document document = [] {
    pugi::xml_document read;
    auto result = read.load_file((Folders::content() / "store.xml").c_str());
    if (!result) Log::error(std::string("store.xml: ") + result.description());
    return read;
  }();
  return document.child("store");
}

std::string newTransactionId() {
  auto now = std::chrono::system_clock::now().time_since_epoch();  // so that they are held in their order
  std::random_device random;
  // The random number is padded to ten digits, the length of the largest 32-bit value. Ids from
  // the same millisecond sort by it, not by time.
  return format("{0}-{1:D10}", std::chrono::duration_cast<std::chrono::milliseconds>(now).count(), random());
}

}  // namespace

std::string Receipt::signatureWith(const std::string& key) const {
  // The line breaks keep the fields apart, so "ab" with "c" and "a" with "bc" give different
  // texts. The signature itself isn't part of what is signed.
  std::string signedText = product_id + '\n' + transaction_id + '\n' + payload, text;
  unsigned char bytes[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
       reinterpret_cast<const unsigned char*>(signedText.data()), signedText.size(), bytes, &size);
  // Two hex digits for each byte: the 32 bytes of SHA-256 become 64 characters.
  for (unsigned int i = 0; i < size; ++i) text += formatNumber(bytes[i], "x2");
  return text;
}

void ScriptedStore::initialize(const Reports& reports, bool) {
  reports_ = reports;
  bool fails = script.setupFails || key_.empty();
  reportTo(reports_.object, fails ? reports_.setupFailed : reports_.setupFinished,
           fails ? "not available" : "");
}

void ScriptedStore::requestDetails(const std::string& productIds) {
  std::vector<std::map<std::string, StoredValue>> details;
  auto asked = split(productIds, ',');
  for (pugi::xml_node product : products().children("product")) {
    std::string id = product.attribute("product_id").value();
    int price = product.attribute("price").as_int();
    // Ids that the store doesn't list are left out without an error, and the answer follows the
    // order of store.xml, not that of the request.
    if (std::ranges::find(asked, id) == asked.end()) continue;
    // A price of 1200 is sent twice, as the text ¥1,200 to show and as the number 1200 to count
    // with.
    details.push_back({{"product_id", StoredValue(id)},
                       {"name", StoredValue(product.attribute("item_name").value())},
                       {"price", StoredValue(format("¥{0:#,0}", price))},
                       {"amount", StoredValue(price)},
                       {"currency_code", StoredValue("JPY")}});
  }
  reportTo(reports_.object, reports_.productList,
           escapeUrl(StoredValue(std::map<std::string, decltype(details)>{{"detail", details}}).text()));
}

std::string ScriptedStore::keepPurchase(const std::string& productId, const std::string& payload) const {
  Receipt receipt{productId, newTransactionId(), payload};
  // Signed only once the other fields are filled, since the signature covers them.
  receipt.signature = receipt.signatureWith(key_);
  Texts texts;
  Receipt::eachField(receipt,
                     [&](std::string_view name, const std::string& text) { texts.emplace(name, text); });
  StoredValues held = purchases();
  held[receipt.transaction_id] = StoredValue(texts);
  return keep(held) ? receipt.transaction_id : "";
}

bool ScriptedStore::startPurchase(const std::string& productId, const std::string& payload) {
  bool known = products().find_child_by_attribute("product", "product_id", productId.c_str());
  // False means that no report follows. From here on exactly one does, and the result is true.
  if (script.refuses || !known) return false;
  if (script.outcome == Outcome::Purchased) {
    // A purchase that can't be written down falls through and is reported as failed.
    if (std::string id = keepPurchase(productId, payload); !id.empty())
      return report(reports_.purchased, productId, id), true;
  }
  // One that a guardian has yet to allow is no purchase either.
  bool deferred = script.outcome == Outcome::Deferred;
  // The id is new and nothing is kept under it, so purchase() gives an empty text for it.
  report(deferred ? reports_.deferred : reports_.failed, productId, newTransactionId());
  return true;
}

void ScriptedStore::detectPurchase(const std::string& productId) {
  // Neither the script nor store.xml is asked here, so any id can be detected.
  if (std::string id = keepPurchase(productId, ""); !id.empty()) report(reports_.detected, productId, id);
}

void ScriptedStore::report(const std::string& operation, const std::string& productId,
                           const std::string& transactionId) const {
  reportTo(reports_.object, operation,
           StoredValue(Texts{{"product_id", productId}, {"transaction_id", transactionId}}).text());
}

bool ScriptedStore::consume(const std::string& transactionId) {
  StoredValues held = purchases();
  // An unknown id erases nothing and gives false before the file is written.
  return held.erase(transactionId) && keep(held);
}
void ScriptedStore::consumeAll() { keep({}); }
int ScriptedStore::pendingCount() { return static_cast<int>(purchases().size()); }

std::string ScriptedStore::pendingId(int index) {
  StoredValues held = purchases();
  if (index < 0 || index >= static_cast<int>(held.size())) return {};
  // The index counts in the order of the ids and shifts when an earlier purchase is consumed.
  // Whoever consumes while counting up from 0 skips every second one.
  return std::next(held.begin(), index)->first;
}

std::string ScriptedStore::purchase(const std::string& transactionId) {
  StoredValues held = purchases();
  auto found = held.find(transactionId);
  return found == held.end() ? "" : escapeUrl(found->second.text());
}

std::unique_ptr<Billing> Billing::standIn() { return std::make_unique<ScriptedStore>(); }

}  // namespace platform
