/*
 * Turns a token or loose text into the type that is asked for, whatever the JSON value was. The
 * Token getters switch on the type and leave strings and floating numbers to the free conversions,
 * where unreadable text gives 0 or false instead of an exception. Brackets and the end of the text
 * throw TypeMismatch. GetString alone tells Null from Invalid: "null" against an empty string.
 */
#include "framework/json/token.h"

#include <charconv>
#include <cmath>

namespace QRVFW::Common::Json {
namespace {

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view kBlank = " \t\n\r\f\v";
  std::size_t begin = text.find_first_not_of(kBlank);
  if (begin == std::string_view::npos) return {};
  return text.substr(begin, text.find_last_not_of(kBlank) - begin + 1);
}

template <class Number>
Number parsed(std::string_view text) {
  text = trimmed(text);
  // from_chars takes no leading plus. " +12 " gives 12, while "+-5" keeps its plus and so fails to
  // 0.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text must be used up: "12px", an overflow, or "1.5" read as an integer give 0.
  return error == std::errc() && end == text.data() + text.size() ? value : Number{};
}

}  // namespace

std::int64_t toLong(std::string_view text) { return parsed<std::int64_t>(text); }
double toDouble(std::string_view text) {
  double value = parsed<double>(text);
  return std::isfinite(value) ? value : 0;  // "nan" and "inf" are no numbers here
}

std::int64_t toLong(double value) {
  constexpr double kLimit = 9223372036854775808.0;
  // The upper bound is left out because 2^63 itself doesn't fit. NaN fails both comparisons and
  // gives 0 too.
  return value >= -kLimit && value < kLimit ? static_cast<std::int64_t>(value) : 0;
}

bool toBool(std::string_view text) {
  text = trimmed(text);
  // Setting bit 32 folds ASCII capitals, so " True " is true; "1" is false.
  return text.size() == 4 && (text[0] | 32) == 't' && (text[1] | 32) == 'r' && (text[2] | 32) == 'u' &&
         (text[3] | 32) == 'e';
}

std::string toText(double value) {
  char digits[32];
  // Fifteen significant digits hide rounding noise: 0.1 + 0.2 becomes "0.3".
  return {digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, 15).ptr};
}

bool Token::GetBool() const {
  switch (type) {
    case Type::Floating: return doubleValue != 0;
    case Type::Integer: return longValue != 0;
    case Type::String: return toBool(stringValue);
    case Type::Boolean: return boolValue;
    case Type::Invalid:
    case Type::Null: return false;
    default: throw TypeMismatch();
  }
}

std::int64_t Token::GetLong() const {
  switch (type) {
    case Type::Floating: return toLong(doubleValue);
    case Type::Integer: return longValue;
    case Type::String: return toLong(stringValue);
    case Type::Boolean: return boolValue;
    case Type::Invalid:
    case Type::Null: return 0;
    default: throw TypeMismatch();
  }
}

double Token::GetDouble() const {
  switch (type) {
    case Type::Floating: return doubleValue;
    case Type::Integer: return static_cast<double>(longValue);
    case Type::String: return toDouble(stringValue);
    case Type::Boolean: return boolValue;
    case Type::Invalid:
    case Type::Null: return 0;
    default: throw TypeMismatch();
  }
}

std::string Token::GetString() const {
  switch (type) {
    case Type::Floating: return toText(doubleValue);
    case Type::Integer: return std::to_string(longValue);
    case Type::String: return std::string(stringValue);
    case Type::Boolean: return boolValue ? "true" : "false";
    case Type::Invalid: return {};
    case Type::Null: return "null";
    default: throw TypeMismatch();
  }
}

}  // namespace QRVFW::Common::Json
