/*
 * Turns field text into its query form, packs a whole field string into one hexadecimal value, and
 * undoes both. A scrambled value has three parts: a head of four bytes from the MD5 of the fields,
 * the fields XORed with the MD5 of that head, and an MD5 check that also covers key and pad.
 * unscramble recovers the fields with the head alone and then uses the check to see whether they
 * and the key are right.
 */
#include "framework/http/wire.h"

#include "platform/values/digest.h"

namespace QRVFW::Http {
namespace {

constexpr std::string_view kEscaped = "&;:<>=?'/\\!#%+$,{}|^[]@\"`";
// Counted in hexadecimal digits: the head is 4 bytes, the check the 16 bytes of an MD5.
constexpr std::size_t kHeadLength = 8, kCheckLength = 32;

void appendHex(std::string& text, unsigned char byte) {
  constexpr char kDigits[] = "0123456789abcdef";
  text += kDigits[byte >> 4];
  text += kDigits[byte & 15];
}

int hexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

// The byte at a position of a hexadecimal text, or -1.
int hexByte(std::string_view text, std::size_t at) {
  if (at + 2 > text.size()) return -1;
  int high = hexDigit(text[at]), low = hexDigit(text[at + 1]);
  return high < 0 || low < 0 ? -1 : high << 4 | low;
}

std::string checkOf(std::string_view fields, std::string_view key, std::string_view pad) {
  // For the key Shiomi7 and the pad nami-no-oto- this is iomi7na. Key and pad together need at
  // least two characters, or substr throws.
  std::string salt = std::string(key).append(pad).substr(2, 7);
  return platform::md5Text(std::string(fields) + salt + " ");
}

// Masks and unmasks: both are the same step.
std::string masked(std::string_view text, std::string_view head) {
  auto mask = platform::md5(head);
  std::string result(text);
  for (std::size_t i = 0; i < result.size(); ++i)
    result[i] = static_cast<char>(result[i] ^ mask[i % mask.size()]);
  return result;
}

}  // namespace

std::string escapeField(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    auto byte = static_cast<unsigned char>(c);
    if (c == ' ') {
      escaped += '+';
    } else if (byte < 32 || byte > 126 || kEscaped.find(c) != std::string_view::npos) {
      escaped += '%';
      appendHex(escaped, byte);
    } else {
      escaped += c;
    }
  }
  return escaped;
}

std::string unescapeField(std::string_view text) {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A percent sign without two hexadecimal digits behind it is kept as plain text.
    int byte = text[i] == '%' ? hexByte(text, i + 1) : -1;
    if (byte >= 0) i += 2;
    plain += byte >= 0 ? static_cast<char>(byte) : text[i] == '+' ? ' ' : text[i];
  }
  return plain;
}

std::string scramble(std::string_view fields, std::string_view key, std::string_view pad) {
  auto digest = platform::md5(fields);
  std::string head(digest.begin(), digest.begin() + kHeadLength / 2), value;
  for (char c : head + masked(fields, head)) appendHex(value, static_cast<unsigned char>(c));
  return value + checkOf(fields, key, pad);
}

std::optional<std::string> unscramble(std::string_view value, std::string_view key, std::string_view pad) {
  // The length test also keeps the subtraction in the loop below from wrapping around zero.
  if (value.size() < kHeadLength + kCheckLength || value.size() % 2 != 0) return {};
  std::string bytes;
  for (std::size_t i = 0; i < value.size() - kCheckLength; i += 2) {
    int byte = hexByte(value, i);
    if (byte < 0) return {};
    bytes += static_cast<char>(byte);
  }
  std::string fields = masked(bytes.substr(kHeadLength / 2), bytes.substr(0, kHeadLength / 2));
  if (checkOf(fields, key, pad) != value.substr(value.size() - kCheckLength)) return {};
  return fields;
}

}  // namespace QRVFW::Http
