/*
 * Passes the request that ends a calendar's event to ENDPOINTS.
 */
#include "game/api/play/event_end.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Adv;

ENDPOINTS(ChapterEventEndRequest)
