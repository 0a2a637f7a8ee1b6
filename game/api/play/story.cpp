/*
 * Hands the album's thirteen request types to ENDPOINTS by their bare names, which the using
 * directive makes possible; a request added to the header belongs in this list too.
 */
#include "game/api/play/story.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Story;

ENDPOINTS(StoryMainTopRequest, StoryMainBlockSelectRequest, StoryUnitTopRequest, StoryUnitSelectRequest,
          StoryCardTopRequest, StoryCardListSelectRequest, StoryCardSelectRequest, StoryEventTopRequest,
          StoryEventSelectRequest, StoryOpenRequest, StoryOtherTopRequest, StoryOtherSelectRequest,
          StoryMainChapterSelectRequest)
