#pragma once

#include <algorithm>
#include <charconv>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/strings.h"

// Small questions to maps, lists and texts.
namespace QRVFW::Common {

// False when the key is there already; the map stays as it is then.
template <class Map>
bool AddSafely(Map& map, const typename Map::key_type& key, typename Map::mapped_type value) {
  return map.try_emplace(key, std::move(value)).second;
}
template <class Map>
typename Map::mapped_type GetSafely(const Map& map, const typename Map::key_type& key,
                                    typename Map::mapped_type other = {}) {
  auto found = map.find(key);
  return found == map.end() ? std::move(other) : found->second;
}

// Keeps a list free of repetitions, and of nothings where there can be any.
template <class T>
bool AddSafely(std::vector<T>& list, const std::type_identity_t<T>& value) {
  if constexpr (requires { value == nullptr; })
    if (value == nullptr) return false;
  if (std::ranges::find(list, value) != list.end()) return false;
  list.push_back(value);
  return true;
}
template <class T, class Range>
void AddRangeSafely(std::vector<T>& list, const Range& values) {
  for (auto& value : values) AddSafely(list, value);
}

// The whole text as a number, with blanks around it; `other` when it is none or too large.
template <class Number>
Number ToNumber(std::string_view text, Number other) {
  text = platform::trim(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  Number value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : other;
}
inline int ToInt(std::string_view text, int other = 0) { return ToNumber(text, other); }
inline float ToFloat(std::string_view text, float other = 0) { return ToNumber(text, other); }

using Patterns = std::vector<std::string_view>;
inline bool IsMatchAny(std::string_view text, const Patterns& patterns) {
  return std::ranges::find(patterns, text) != patterns.end();
}
inline bool ContainsAny(std::string_view text, const Patterns& patterns) {
  return std::ranges::any_of(patterns, [text](auto one) { return text.find(one) != text.npos; });
}
inline bool ContainsAll(std::string_view text, const Patterns& patterns) {
  return std::ranges::all_of(patterns, [text](auto one) { return text.find(one) != text.npos; });
}
inline bool StartsWithAny(std::string_view text, const Patterns& patterns) {
  return std::ranges::any_of(patterns, [text](auto one) { return text.starts_with(one); });
}
inline bool EndsWithAny(std::string_view text, const Patterns& patterns) {
  return std::ranges::any_of(patterns, [text](auto one) { return text.ends_with(one); });
}

}  // namespace QRVFW::Common
