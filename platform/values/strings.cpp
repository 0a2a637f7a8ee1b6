/*
 * Trims, splits, compares and escapes text byte by byte. Case changes for ASCII letters only, so
 * the bytes of longer UTF-8 characters pass unchanged. Trimming and splitting return views, which
 * are valid only as long as the caller's text.
 */
#include "platform/values/strings.h"

#include <algorithm>
#include <charconv>

namespace platform {
namespace {
char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; }
bool isPlain(char c) {
  return (c >= '0' && c <= '9') || (lower(c) >= 'a' && lower(c) <= 'z') || c == '-' || c == '.' || c == '_' ||
         c == '~';
}
}  // namespace

std::string_view trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n\v\f";
  // For blanks alone the search gives npos; the minimum turns that into the whole length, which
  // leaves an empty view.
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

std::vector<std::string_view> split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

std::string lowerCase(std::string_view text) {
  std::string lowered(text);
  std::ranges::transform(lowered, lowered.begin(), lower);
  return lowered;
}

bool equalIgnoringCase(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, {}, lower, lower);
}

std::string escapeUrl(std::string_view text) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string escaped;
  for (char c : text) {
    // The cast matters where char is signed: 0xE8 would shift to a negative index instead of 14.
    if (isPlain(c))
      escaped += c;
    else
      escaped.append({'%', kDigits[static_cast<unsigned char>(c) >> 4], kDigits[c & 15]});
  }
  return escaped;
}

std::string unescapeUrl(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    std::uint8_t byte = 0;
    const char* digits = text.data() + at + 1;
    // Both digits have to be there and be hexadecimal: "%4" at the end and "%4g" stay as they are.
    bool escape = text[at] == '%' && at + 2 < text.size() &&
                  std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
    plain += escape ? static_cast<char>(byte) : text[at];
    if (escape) at += 2;
  }
  return plain;
}

}  // namespace platform
