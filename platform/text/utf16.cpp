/*
 * Converts between UTF-8 and UTF-16 and finds the place in one that belongs to a place in the
 * other. Counting, searching and `toUtf16` all read through `nextCharacter`, so they agree on
 * where characters start, even in broken text. Input that can't be read becomes U+FFFD instead of
 * an error.
 */
#include "platform/text/utf16.h"

namespace platform {

// `at` must be below the text's size. After a fault it has moved by one byte only, so the bytes
// behind it are read afresh.
char32_t nextCharacter(std::string_view text, std::size_t& at) {
  constexpr char32_t unknown = 0xFFFD;
  auto first = static_cast<unsigned char>(text[at++]);
  if (first < 0x80) return first;
  std::size_t more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4 || at + more > text.size()) return unknown;
  // Keeps 5, 4 or 3 bits of the first byte; each later one adds 6. E6 B5 B7 gives 6, then 0x1B5,
  // then 0x6D77.
  char32_t character = first & (0x3F >> more);
  for (std::size_t i = 0; i < more; ++i) {
    auto next = static_cast<unsigned char>(text[at + i]);
    if ((next & 0xC0) != 0x80) return unknown;
    character = character << 6 | (next & 0x3F);
  }
  constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
  bool surrogate = character >= 0xD800 && character < 0xE000;
  // Also refuses a character written with more bytes than it needs, and halves of surrogate pairs.
  if (character < least[more] || character > 0x10FFFF || surrogate) return unknown;
  at += more;
  return character;
}

std::size_t utf16Length(std::string_view text) {
  std::size_t units = 0;
  for (std::size_t at = 0; at < text.size();) units += utf16Units(nextCharacter(text, at));
  return units;
}

std::size_t utf8Position(std::string_view text, std::size_t unit) {
  std::size_t at = 0;
  for (std::size_t units = 0; at < text.size();) {
    std::size_t start = at;
    units += utf16Units(nextCharacter(text, at));
    if (units > unit) return start;
  }
  return at;
}

std::u16string toUtf16(std::string_view text) {
  std::u16string units;
  for (std::size_t at = 0; at < text.size();) {
    char32_t character = nextCharacter(text, at);
    if (character >= 0x10000) {
      // U+20B9F less 0x10000 is 0x10B9F: the upper bits, 0x42, give D842 and the lower ten, 0x39F,
      // give DF9F.
      units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
      units += static_cast<char16_t>(0xDC00 + ((character - 0x10000) & 0x3FF));
    } else {
      units += static_cast<char16_t>(character);
    }
  }
  return units;
}

std::string toUtf8(std::u16string_view units) {
  std::string text;
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    // A high half joins the low one behind it, and `++i` skips that one. A half on its own becomes
    // U+FFFD.
    bool high = c >= 0xD800 && c < 0xDC00, low = c >= 0xDC00 && c < 0xE000;
    if (high && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000)
      c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
    else if (high || low)
      c = 0xFFFD;
    if (c < 0x80) {
      text += static_cast<char>(c);
      continue;
    }
    int following = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    constexpr int kLead[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(kLead[following] | c >> (6 * following));
    while (following-- > 0) text += static_cast<char>(0x80 | (c >> (6 * following) & 0x3F));
  }
  return text;
}

}  // namespace platform
