/*
 * Registers the pair of requests that open and close a mini-game.
 */
#include "game/api/play/minigame_play.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Minigame;

ENDPOINTS(MinigameStartRequest, MinigameResultRequest)
