#pragma once

#include <array>
#include <charconv>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// The names of an enumeration's values, as the compiler knows them. Values 0 to 63 have one here; any
// other is written as its number.

template <auto Value>
constexpr std::string_view compilerName() {
  // "... [with auto Value = Vexa::Size::Large; ...]", or "(Vexa::Size)9" for a value without a name.
  std::string_view text = __PRETTY_FUNCTION__;
  text.remove_prefix(text.find("Value = ") + 8);
  text = text.substr(0, text.find_first_of(";]"));
  if (text.front() == '(') return {};
  return text.substr(text.rfind(':') + 1);
}

template <class Enum>
std::string_view enumName(Enum value) {
  static constexpr auto names = []<std::size_t... I>(std::index_sequence<I...>) {
    return std::array{compilerName<static_cast<Enum>(I)>()...};
  }(std::make_index_sequence<64>());
  auto index = static_cast<std::size_t>(value);
  return index < names.size() ? names[index] : std::string_view();
}

// "Left|Right"
template <class Enum>
std::string enumNames() {
  std::string all;
  for (int i = 0; i < 64; ++i)
    if (auto name = enumName(static_cast<Enum>(i)); !name.empty())
      all.append(all.empty() ? "" : "|").append(name);
  return all;
}

template <class Enum>
std::optional<Enum> enumValue(std::string_view name) {
  for (int i = 0; i < 64; ++i)
    if (!name.empty() && enumName(static_cast<Enum>(i)) == name) return static_cast<Enum>(i);
  int number = 0;
  auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
  if (error != std::errc() || end != name.data() + name.size()) return {};
  return static_cast<Enum>(number);
}

}  // namespace platform
