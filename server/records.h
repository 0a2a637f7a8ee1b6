#pragma once

#include <string_view>

#include "framework/json/record.h"
#include "server/store.h"

namespace server {

// What is kept for an account, as records of the client's own kind. An older version may have written them: a
// member that was something else then begins anew, and the rest stays.
template <class T>
T readKept(std::string text) {
  return *QRVFW::Common::Json::readRecord<T>(std::move(text), true);
}
// One that was never saved is a new one.
template <class T>
T load(Store& store, std::string_view account, std::string_view name) {
  auto text = store.load(account, name);
  return text ? readKept<T>(*text) : T();
}
template <class T>
void save(Store& store, std::string_view account, std::string_view name, const T& record) {
  store.save(account, name, QRVFW::Common::Json::toJson(record));
}

// The paid currency. What was bought and what was given are counted apart.
struct Wallet {
  static constexpr const char* kName = "cp";
  FIELDS(buy, free)
  int buy = 0, free = 0;
};

}  // namespace server
