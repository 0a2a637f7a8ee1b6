/*
 * Applies ENDPOINTS to the calendar's two requests, home and block info.
 */
#include "game/api/play/calendar.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Adv;

ENDPOINTS(ChapterHomeRequest, ChapterBlockInfoRequest)
