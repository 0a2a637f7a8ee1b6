/*
 * Names the echo and version requests in one ENDPOINTS list.
 */
#include "game/api/player/service.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Service;

ENDPOINTS(EchoRequest, ServiceInfoRequest)
