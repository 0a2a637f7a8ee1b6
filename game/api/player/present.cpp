/*
 * Names the four present box requests in one ENDPOINTS list.
 */
#include "game/api/player/present.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Present;

ENDPOINTS(PresentListRequest, PresentLogRequest, PresentRecvRequest, PresentRecvAllRequest)
