/*
 * Applies ENDPOINTS to the requests that list chapters and start one.
 */
#include "game/api/play/chapter_list.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Adv;

ENDPOINTS(ChapterListRequest, ChapterStartRequest)
