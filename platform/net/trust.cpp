/*
 * Builds the OpenSSL stores that servers are checked against: the device's authorities alone, or
 * those with a chosen file's added. trust() puts a new store in place instead of changing the old
 * one, so exchanges under way keep the store they started with.
 */
#include "platform/net/trust.h"

#include <openssl/pem.h>

#include "platform/files/files.h"
#include "platform/net/http_client.h"

namespace platform {
namespace {

std::shared_ptr<X509_STORE> deviceAuthorities() {
  std::shared_ptr<X509_STORE> store(X509_STORE_new(), X509_STORE_free);
  X509_STORE_set_default_paths(store.get());
  return store;
}

std::shared_ptr<X509_STORE> chosen;  // the device's own, with one more; reading them takes its time

// How many there were in the file.
int add(X509_STORE* store, const std::string& pem) {
  std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())),
                                                 BIO_free);
  int count = 0;
  // Ends at the first null, at the end of the text or where no certificate is found. The store
  // takes its own reference, so this one is freed.
  while (X509* certificate = PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr)) {
    count += X509_STORE_add_cert(store, certificate);
    X509_free(certificate);
  }
  return count;
}

}  // namespace

std::shared_ptr<X509_STORE> trustedAuthorities() {
  if (chosen) return chosen;
  static const std::shared_ptr<X509_STORE> own = deviceAuthorities();
  return own;
}

bool HttpClient::trust(const std::string& authority) {
  auto trusted = deviceAuthorities();
  if (!authority.empty() && add(trusted.get(), Files::read(authority).value_or("")) == 0) return false;
  chosen = trusted;
  return true;
}

}  // namespace platform
