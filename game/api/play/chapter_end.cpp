/*
 * Applies ENDPOINTS to the requests for a chapter's result, read log, decks, mini-game title and
 * scripts.
 */
#include "game/api/play/chapter_end.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Adv;

ENDPOINTS(ChapterEndRequest, ChapterReadLogRequest, ChapterSaveDeckRequest, ChapterMinigameTitleRequest,
          ChapterScriptContainerRequest)
