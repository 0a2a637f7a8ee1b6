#pragma once

#include <openssl/x509.h>

#include <memory>

namespace platform {

// The authorities that servers are checked against: the device's own and the one that HttpClient::trust
// added.
std::shared_ptr<X509_STORE> trustedAuthorities();

}  // namespace platform
