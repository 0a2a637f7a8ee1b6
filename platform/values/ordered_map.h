#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

// A map that is walked in the order in which its keys were added; a new value for a key keeps its place.
//   for (auto& [id, card] : cards) ...
// Looking up takes constant time, removing takes time for the whole map. Adding and removing move the
// values, so pointers to them end with that.
template <class K, class V>
class OrderedMap {
 public:
  using key_type = K;
  using mapped_type = V;
  using value_type = std::pair<K, V>;  // the keys are not to be changed
  // What a key can be looked up by.
  using Lookup = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    for (auto& [key, value] : entries) (*this)[key] = value;
  }

  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

  bool contains(const Lookup& key) const { return find(key); }
  // Null when there is none.
  const V* find(const Lookup& key) const {
    std::uint32_t index = slots_.empty() ? 0 : slots_[slotOf(key)];
    return index ? &entries_[index - 1].second : nullptr;
  }
  V* find(const Lookup& key) { return const_cast<V*>(std::as_const(*this).find(key)); }
  V& at(const Lookup& key) { return const_cast<V&>(std::as_const(*this).at(key)); }
  const V& at(const Lookup& key) const {
    if (auto* value = find(key)) return *value;
    throw std::out_of_range("a map has no such key");
  }
  // Adds a value when there is none.
  V& operator[](const Lookup& key) {
    if (V* value = find(key)) return *value;
    entries_.emplace_back(K(key), V());
    if (entries_.size() * 2 > slots_.size())
      index();
    else
      slots_[slotOf(key)] = static_cast<std::uint32_t>(entries_.size());
    return entries_.back().second;
  }

  // False when there was none.
  bool remove(const Lookup& key) {
    return removeIf([&](const value_type& entry) { return entry.first == key; }) > 0;
  }
  template <class Condition>
  std::size_t removeIf(Condition condition) {
    std::size_t count = std::erase_if(entries_, condition);
    if (count) index();
    return count;
  }
  void clear() {
    entries_.clear();
    slots_.clear();
  }

  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries_ == b.entries_; }

 private:
  // The slot that holds the key's entry, or the free one where it belongs.
  std::size_t slotOf(const Lookup& key) const {
    // Ids often differ by a multiple of a power of two: spread them over all bits.
    std::uint64_t hash = std::hash<Lookup>()(key) * 0x9E3779B97F4A7C15u;
    std::size_t slot = (hash ^ hash >> 32) & (slots_.size() - 1);
    while (slots_[slot] && entries_[slots_[slot] - 1].first != key) slot = (slot + 1) & (slots_.size() - 1);
    return slot;
  }
  void index() {
    std::size_t count = 8;
    while (count < entries_.size() * 3) count *= 2;
    slots_.assign(count, 0);
    for (std::size_t i = 0; i < entries_.size(); ++i)
      slots_[slotOf(entries_[i].first)] = static_cast<std::uint32_t>(i + 1);
  }

  std::vector<value_type> entries_;
  std::vector<std::uint32_t> slots_;  // the entry's number from 1, or 0; at least half of them are free
};

}  // namespace platform
