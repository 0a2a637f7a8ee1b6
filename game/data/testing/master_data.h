#pragma once

#include "framework/json/record.h"
#include "game/data/context.h"

namespace Vexa {

// Adds to the master data, as the server sends it. It is gone with the next `Loop::reset`.
inline void addMasterData(const std::string& json) {
  Context::data().basedata()->merge(
      *QRVFW::Common::Json::readRecord<HttpRequest::BaseData::SvBaseData>(json));
}

}  // namespace Vexa
