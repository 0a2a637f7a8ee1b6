/*
 * Gives ENDPOINTS the nine card requests and the deck request, which live in two namespaces, hence
 * both using directives.
 */
#include "game/api/player/card.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Card;
using namespace HttpRequest::Deck;

ENDPOINTS(CardListRequest, CardTopRequest, CardBoxRequest, CardAlbumRequest, CardEpisodeRequest,
          CardEvoRequest, CardEvoExecRequest, CardMergeExecRequest, CardViewChangeRequest,
          DeckCardChangeRequest)
