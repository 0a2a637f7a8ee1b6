/*
 * Lists the five requests that lead into a mini-game or back to one.
 */
#include "game/api/play/minigame_select.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Minigame;

ENDPOINTS(MinigameSelectRequest, MinigameDeckSelectRequest, MinigameDeckFixedRequest, MinigamePreStartRequest,
          MinigameRestartRequest)
