#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"

// Single story scripts.

namespace HttpRequest::Script {

struct ScriptResponse : Reply<ScriptResponse> {
  FIELDS(script)
  std::string script;  // empty: there is no such story
};
struct ScriptRequest : Endpoint<ScriptRequest, ScriptResponse> {
  static constexpr EndpointInfo kInfo{"Script.do"};
  FIELDS(id, block_id, type, index)
  std::int64_t id = 0;  // of the chapter, card or story
  int block_id = 0;
  int type = 0;  // 1 a chapter's, 2 a card's, 4 a unit's or an event's
  int index = 0;
};

struct ScriptListResponse : Reply<ScriptListResponse> {
  FIELDS(list)
  Records<Adv::SvDbgAdvScriptType> list;
};
struct ScriptListRequest : Endpoint<ScriptListRequest, ScriptListResponse> {
  static constexpr EndpointInfo kInfo{"ScriptList.do", Key::Default};
};

}  // namespace HttpRequest::Script
