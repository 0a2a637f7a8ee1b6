/*
 * Lists both requests for a block's event; they share one reply type.
 */
#include "game/api/play/event_start.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Adv;

ENDPOINTS(ChapterEventStartRequest, ChapterEventInfoRequest)
