/*
 * Lists requests only, as each type already names its own reply.
 */
#include "game/api/play/event.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Event;

ENDPOINTS(EventTopRequest, EventRankingRequest)
