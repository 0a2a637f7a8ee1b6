/*
 * Converts between bytes and padded base64 with OpenSSL's block functions, refusing text that the
 * decoder would let pass and cutting off the bytes that padding adds.
 */
#include "platform/values/base64.h"

#include <openssl/evp.h>

namespace platform {

std::string toBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                  reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
  return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
  if (text.empty() || text.size() % 4 != 0) return {};
  std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  // The decoder skips blanks at the ends, so they are refused here; "=" may stand only in the
  // final padding.
  if (text.find_first_of("= \t\r\n") < text.size() - padding) return {};
  std::string bytes(text.size() / 4 * 3, '\0');
  int length =
      EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                      reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  if (length < 0) return {};
  // The decoder counts padding as zero bytes: "QQ==" comes out as 3, of which 1 is kept.
  bytes.resize(length - padding);
  return bytes;
}

}  // namespace platform
