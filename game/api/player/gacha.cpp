/*
 * Passes the four draw requests to ENDPOINTS; their declarations are in the header.
 */
#include "game/api/player/gacha.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Gacha;

ENDPOINTS(GachaRequest, GachaExecRequest, GachaRedrawRequest, GachaHistoryRequest)
