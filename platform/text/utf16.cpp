#include "platform/text/utf16.h"

namespace platform {

char32_t nextCharacter(std::string_view text, std::size_t& at) {
  constexpr char32_t unknown = 0xFFFD;
  auto first = static_cast<unsigned char>(text[at++]);
  if (first < 0x80) return first;
  std::size_t more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4 || at + more > text.size()) return unknown;
  char32_t character = first & (0x3F >> more);
  for (std::size_t i = 0; i < more; ++i) {
    auto next = static_cast<unsigned char>(text[at + i]);
    if ((next & 0xC0) != 0x80) return unknown;
    character = character << 6 | (next & 0x3F);
  }
  constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
  bool surrogate = character >= 0xD800 && character < 0xE000;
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

}  // namespace platform
