/*
 * Turns C++ values into compact text and back. put() and take() pick a branch by type at compile
 * time and call themselves for enums, entries and keys, which is how nested containers work. The
 * text carries the kind of a value but not its C++ type, so a reader has to ask for a type that
 * fits.
 */
#pragma once

#include <charconv>
#include <concepts>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace platform {

// A value as text that knows its kind: 42, 0.5, true, "text", [1,2], {"a":1}. Takes numbers, enums, texts,
// lists and maps of these, and other stored values.
class StoredValue {
 public:
  StoredValue() = default;
  template <class T>
    requires(!std::same_as<std::remove_cvref_t<T>, StoredValue>)
  explicit StoredValue(const T& value) : text_() {
    put(text_, value);
  }

  // None when it is of another kind or too large for T.
  template <class T>
  std::optional<T> get() const {
    T value{};
    std::string_view text = text_;
    // What is left over counts as a failure: 0.5 read as an int takes the 0, leaves .5 and gives
    // none.
    if (!take(text, value) || !text.empty()) return {};
    return value;
  }
  const std::string& text() const { return text_; }
  // Compares the texts, so 1 and 1.0 are different.
  bool operator==(const StoredValue&) const = default;

  // Takes one value off the front of `text`; false, and `text` anywhere, when there is none.
  template <class T>
  static bool take(std::string_view& text, T& value);
  template <class T>
  static void put(std::string& text, const T& value);

 private:
  static void putText(std::string& text, std::string_view value);
  static bool takeText(std::string_view& text, std::string& value);
  static void putFloat(std::string& text, double value, bool single);
  static bool takeAny(std::string_view& text);  // passes over a value of any kind
  // Leaves the text alone when the sign isn't there, so that callers can try another one.
  static bool takeSign(std::string_view& text, char sign) {
    if (!text.starts_with(sign)) return false;
    text.remove_prefix(1);
    return true;
  }

  std::string text_ = "null";
};

template <class T>
void StoredValue::put(std::string& text, const T& value) {
  // The order of the branches matters: bool is an integral type too, and a std::string would also
  // pass for a list.
  if constexpr (std::same_as<T, StoredValue>) {
    text += value.text_;
  } else if constexpr (std::same_as<T, bool>) {
    text += value ? "true" : "false";
  } else if constexpr (std::is_enum_v<T>) {
    // Enums are kept as their numbers, so renumbering the enumerators changes what saved data
    // means.
    put(text, static_cast<std::underlying_type_t<T>>(value));
  } else if constexpr (std::integral<T>) {
    text += std::to_string(value);
  } else if constexpr (std::floating_point<T>) {
    putFloat(text, value, std::same_as<T, float>);
  } else if constexpr (std::convertible_to<const T&, std::string_view>) {
    putText(text, value);
  } else if constexpr (requires { typename T::mapped_type; }) {
    // The first entry gets the brace, later ones a comma. If the sign is still a brace after the
    // loop, there were no entries and both braces are due.
    char sign = '{';
    for (auto& [key, entry] : value) {
      text += std::exchange(sign, ',');
      put(text, key);
      text += ':';
      put(text, entry);
    }
    text += sign == '{' ? "{}" : "}";
  } else {
    char sign = '[';
    // The spelled-out type turns the proxies of std::vector<bool> into real bools, which put() has
    // a branch for.
    for (const typename T::value_type& entry : value) {
      text += std::exchange(sign, ',');
      put(text, entry);
    }
    text += sign == '[' ? "[]" : "]";
  }
}

template <class T>
bool StoredValue::take(std::string_view& text, T& value) {
  if constexpr (std::same_as<T, StoredValue>) {
    // takeAny() may stop anywhere when it fails, so it works on a copy; what it passed over is the
    // value's text.
    std::string_view rest = text;
    if (!takeAny(rest)) return false;
    value.text_ = text.substr(0, text.size() - rest.size());
    text = rest;
    return true;
  } else if constexpr (std::same_as<T, bool>) {
    value = text.starts_with("true");
    if (!value && !text.starts_with("false")) return false;
    text.remove_prefix(value ? 4 : 5);
    return true;
  } else if constexpr (std::is_enum_v<T>) {
    std::underlying_type_t<T> number{};
    if (!take(text, number)) return false;
    value = static_cast<T>(number);
    return true;
  } else if constexpr (std::integral<T> || std::floating_point<T>) {
    // A number that doesn't fit is an error here: 300 isn't taken as a std::uint8_t.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    std::string_view digits(text.data(), end);
    // Only floats have a point, an exponent or no digits at all.
    if (error != std::errc() || (digits.find_first_of(".einf") == digits.npos) != std::integral<T>)
      return false;
    text.remove_prefix(digits.size());
    return true;
  } else if constexpr (std::same_as<T, std::string>) {
    return takeText(text, value);
  } else if constexpr (requires { typename T::mapped_type; }) {
    if (!takeSign(text, '{')) return false;
    // The loop expects an entry, so an empty map has to be settled first. For the same reason a
    // comma before the closing brace is refused.
    if (takeSign(text, '}')) return true;
    do {
      typename T::key_type key{};
      typename T::mapped_type entry{};
      if (!take(text, key) || !takeSign(text, ':') || !take(text, entry)) return false;
      // In a std::map the first of several equal keys stays.
      value.emplace(std::move(key), std::move(entry));
    } while (takeSign(text, ','));
    return takeSign(text, '}');
  } else {
    if (!takeSign(text, '[')) return false;
    if (takeSign(text, ']')) return true;
    do {
      typename T::value_type entry{};
      if (!take(text, entry)) return false;
      value.push_back(std::move(entry));
    } while (takeSign(text, ','));
    return takeSign(text, ']');
  }
}

using StoredValues = std::map<std::string, StoredValue>;

}  // namespace platform
