/*
 * Computes MD5 digests with OpenSSL, as raw bytes or as text with the high half of each byte
 * first, so 0x0A reads 0a.
 */
#include "platform/values/digest.h"

#include <openssl/evp.h>

namespace platform {

std::array<std::uint8_t, 16> md5(std::string_view bytes) {
  std::array<std::uint8_t, 16> digest{};
  EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr);
  return digest;
}

std::string md5Text(std::string_view bytes) {
  std::string text;
  for (std::uint8_t byte : md5(bytes)) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

}  // namespace platform
