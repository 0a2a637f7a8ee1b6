#pragma once

#include <string>
#include <string_view>

#include "framework/json/record.h"
#include "game/api/records/base_data.h"

namespace server {

using ::HttpRequest::Array;
using ::HttpRequest::Records;

// The master tables, as the client has them.
const ::HttpRequest::BaseData::SvBaseData& master();

// A table's record with this id; null when there is none.
template <class T>
const T* find(const Records<T>& table, int id) {
  auto found = std::ranges::find_if(table, [&](auto& record) { return record && record->id == id; });
  return found == table.end() ? nullptr : found->get();
}

std::string readTable(std::string_view name);
// The server's own rules: short tables in content/server that the client never sees. T names its file as
// kFile.
template <class T>
const T& rules() {
  static const std::shared_ptr<T> read = QRVFW::Common::Json::readRecord<T>(readTable(T::kFile));
  return *read;
}

template <class T>
std::shared_ptr<T> copyOf(const T& record) {
  return std::make_shared<T>(record);
}

}  // namespace server
