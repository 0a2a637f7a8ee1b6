/*
 * Lists the eight idol requests for ENDPOINTS; awards of idols and of units are separate entries.
 */
#include "game/api/player/idol_info.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Chara;

ENDPOINTS(CharacterListRequest, CharaInfoRequest, CharaUnitListRequest, CharaAwardListRequest,
          UnitAwardListRequest, CharaLinkSkillRequest, CharaVoiceListRequest, CharaVoicePlayRequest)
