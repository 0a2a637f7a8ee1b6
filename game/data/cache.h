#pragma once

#include <memory>
#include <vector>

#include "platform/core/loop.h"
#include "platform/values/ordered_map.h"

namespace Vexa {

// The player's records of one kind by their id, in the order in which they came.
template <class Key, class Data>
using RecordMap = platform::OrderedMap<Key, std::shared_ptr<Data>>;

template <class Map, class Key>
typename Map::mapped_type recordOf(const Map& map, const Key& key) {
  auto* found = map.find(key);
  return found ? *found : nullptr;
}

template <class Map>
std::vector<typename Map::mapped_type> recordsOf(const Map& map) {
  std::vector<typename Map::mapped_type> all;
  all.reserve(map.size());
  for (auto& [key, record] : map) all.push_back(record);
  return all;
}

// A map that lives as long as the game.
template <class Map>
struct Cache : Map {
  Cache() {
    platform::Loop::atReset([this] { this->clear(); });
  }
  Cache(const Cache&) = delete;
};

// What `update` makes of each record; those of which it makes nothing are left out.
template <class Records, class Update>
auto collect(const Records& records, Update update) {
  std::vector<decltype(update(*records.begin()))> updated;
  for (auto& record : records)
    if (auto data = update(record)) updated.push_back(std::move(data));
  return updated;
}

}  // namespace Vexa
