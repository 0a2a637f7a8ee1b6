#pragma once

#include "framework/json/record.h"
#include "game/data/context.h"

namespace Vexa {

// Adds to the master data, as the server sends it. It is gone with the next `Loop::reset`.
inline void addMasterData(const std::string& json) {
  Context::data().basedata()->merge(
      *QRVFW::Common::Json::readRecord<HttpRequest::BaseData::SvBaseData>(json));
}

// Rows for its table "Character": so many idols, from id 1.
inline std::string idolRows(int count) {
  std::string rows;
  for (int id = 1; id <= count; ++id)
    rows += (id > 1 ? "," : "") + (R"({"id":)" + std::to_string(id) + R"(,"alias":"a1","name":"汐音"})");
  return rows;
}

}  // namespace Vexa
