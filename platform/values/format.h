#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace platform {

// What can stand for an item of a format: a number or a text. It refers to the text.
class FormatValue {
 public:
  FormatValue(std::string_view text) : value_(text) {}
  FormatValue(const std::string& text) : value_(text) {}
  FormatValue(const char* text) : value_(text) {}
  template <class T>
    requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>)
  FormatValue(T number) {
    if constexpr (std::is_floating_point_v<T>)
      value_ = number;
    else if constexpr (sizeof(T) > 4)
      value_ = static_cast<std::int64_t>(number);
    else if constexpr (std::is_unsigned_v<T>)
      value_ = static_cast<std::uint32_t>(number);
    else
      value_ = static_cast<std::int32_t>(number);
  }
  const auto& get() const { return value_; }

 private:
  std::variant<std::string_view, std::int32_t, std::uint32_t, std::int64_t, float, double> value_;
};

// A number as a text. `how` is one of
//   "D6"  at least six digits             000042
//   "x8"  hexadecimal, "X8" in capitals   0000002a
//   "F1"  one decimal                     42.0
//   "N0"  no decimal, but commas          1,234
// or a pattern: "0" is a digit, "#" one that is left out where it would be a leading or trailing zero, a
// comma between them parts the thousands, and anything around them stands as it is: "00", "#,0", "0.##",
// "0.0秒". Halves are rounded away from zero, as a reader of the decimal number expects. Without `how` come
// all digits.
std::string formatNumber(const FormatValue& number, std::string_view how = {});

// Puts the values in the places of "{0}", "{1}" and so on. "{0:00}" says how a number is written, "{0,2}"
// that it takes at least two characters, blanks first ("{0,-2}": last). "{{" and "}}" are single braces. An
// item that has no value and a lone brace stay as they are.
//
// It is an object: for a function, a text among the values would bring in the standard library's one, too.
struct Format {
  std::string operator()(std::string_view pattern, std::span<const FormatValue> values) const;
  std::string operator()(std::string_view pattern, const std::vector<std::string>& texts) const {
    return (*this)(pattern, std::vector<FormatValue>(texts.begin(), texts.end()));
  }
  template <class... Values>
    requires(std::is_convertible_v<const Values&, FormatValue> && ...)
  std::string operator()(std::string_view pattern, const Values&... values) const {
    const FormatValue all[] = {FormatValue(values)..., {""}};
    return (*this)(pattern, std::span(all, sizeof...(values)));
  }
};
inline constexpr Format format;

}  // namespace platform
