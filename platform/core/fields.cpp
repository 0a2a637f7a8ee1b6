/*
 * Turns content's text into values. Numbers and vectors are cut into words and must use up the
 * whole text. A value is written only once its text has passed, so a refused one leaves the field
 * as it was.
 */
#include "platform/core/fields.h"

#include <charconv>

namespace platform {
namespace {

// Cuts the first word off `text`, which keeps the rest. Blanks, commas, tabs and line breaks all
// part words, so "1, 2" gives "1", then "2". Empty when no word is left.
std::string_view nextWord(std::string_view& text) {
  std::size_t begin = text.find_first_not_of(" ,\n\t");
  if (begin == std::string_view::npos) return text = {};
  std::size_t end = text.find_first_of(" ,\n\t", begin);
  std::string_view word = text.substr(begin, end == std::string_view::npos ? end : end - begin);
  text = end == std::string_view::npos ? std::string_view() : text.substr(end);
  return word;
}

template <class Number>
bool readNumber(Number& value, std::string_view text) {
  std::string_view word = nextWord(text);
  // from_chars accepts a minus but no plus.
  if (word.starts_with('+')) word.remove_prefix(1);
  Number number{};
  auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  // Refuses an empty word, a number out of range, trailing characters as in "12px", and a second
  // word.
  if (word.empty() || error != std::errc() || end != word.data() + word.size() || !nextWord(text).empty())
    return false;
  value = number;
  return true;
}

template <std::size_t Count>
bool readNumbers(float (&values)[Count], std::string_view text) {
  // Too few numbers fail here, as the missing word is empty; too many fail at the last check.
  for (float& value : values)
    if (!readNumber(value, nextWord(text))) return false;
  return nextWord(text).empty();
}

}  // namespace

// Takes the exact words only; blanks around them aren't skipped as they are for numbers.
bool fromText(bool& value, std::string_view text) {
  if (text != "true" && text != "false") return false;
  value = text == "true";
  return true;
}
bool fromText(int& value, std::string_view text) { return readNumber(value, text); }
bool fromText(std::uint32_t& value, std::string_view text) { return readNumber(value, text); }
bool fromText(std::int64_t& value, std::string_view text) { return readNumber(value, text); }
bool fromText(float& value, std::string_view text) { return readNumber(value, text); }
bool fromText(double& value, std::string_view text) { return readNumber(value, text); }
bool fromText(std::string& value, std::string_view text) { return value = text, true; }

bool fromText(Vec2& value, std::string_view text) {
  float v[2];
  return readNumbers(v, text) && (value = {v[0], v[1]}, true);
}
bool fromText(Vec3& value, std::string_view text) {
  float v[3];
  return readNumbers(v, text) && (value = {v[0], v[1], v[2]}, true);
}
bool fromText(Vec4& value, std::string_view text) {
  float v[4];
  return readNumbers(v, text) && (value = {v[0], v[1], v[2], v[3]}, true);
}
bool fromText(Box& value, std::string_view text) {
  float v[4];
  return readNumbers(v, text) && (value = {v[0], v[1], v[2], v[3]}, true);
}

// A name of the look is tried first, then "#" with six or eight hex digits.
bool fromText(Color& value, std::string_view text) {
  if (auto named = namedColors().find(text); named != namedColors().end()) return value = named->second, true;
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  std::uint32_t bits = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // Six digits get a full alpha: 2B2D52 becomes 2B2D52FF.
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  // Red is the top byte: 2B is 43, and 43 / 255 is about 0.17.
  auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255.f; };
  value = {part(24), part(16), part(8), part(0)};
  return true;
}

std::map<std::string, Color, std::less<>>& namedColors() {
  static std::map<std::string, Color, std::less<>> colors;
  return colors;
}

}  // namespace platform
