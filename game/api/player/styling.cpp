/*
 * Lists the eight style and costume requests, all from HttpRequest::Chara, in one ENDPOINTS call.
 */
#include "game/api/player/styling.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Chara;

ENDPOINTS(StyleTopRequest, StyleEquipInfoRequest, StyleListRequest, StyleMergeRequest, StyleMergeExecRequest,
          CharaCostumeRequest, CharaCostumeEditRequest, CharaCostumeSelectRequest)
