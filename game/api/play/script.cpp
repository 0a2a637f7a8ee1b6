/*
 * Lists the requests for one script and for the list of scripts.
 */
#include "game/api/play/script.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Script;

ENDPOINTS(ScriptRequest, ScriptListRequest)
