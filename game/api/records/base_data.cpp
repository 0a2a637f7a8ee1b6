/*
 * Builds SvBaseData's member table here, where Members is complete, so that the header needs only
 * its declaration.
 */
#include "game/api/records/base_data.h"

#include "framework/json/record.h"

namespace HttpRequest::BaseData {

using QRVFW::Common::Json::Members;

const Members& SvBaseData::recordTable() { return Members::make<SvBaseData>(); }

}  // namespace HttpRequest::BaseData
