#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

// Texts are UTF-8; the game counts characters in UTF-16 units.

// The character at `at`, which moves behind it. A byte that is no UTF-8 reads as U+FFFD.
char32_t nextCharacter(std::string_view text, std::size_t& at);
// How many units the character takes.
constexpr std::size_t utf16Units(char32_t character) { return character > 0xFFFF ? 2 : 1; }
// The number of units of a text.
std::size_t utf16Length(std::string_view text);
// The byte at which the character that holds this unit starts; the end of a text that has fewer units.
std::size_t utf8Position(std::string_view text, std::size_t unit);
// The unit at which the character at this byte starts.
inline std::size_t utf16Position(std::string_view text, std::size_t byte) {
  return utf16Length(text.substr(0, byte));
}

// Whole strings. What is no valid character becomes U+FFFD.
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view units);

}  // namespace platform
