/*
 * Lists the six league requests; bronze and silver stay separate despite their common reply.
 */
#include "game/api/play/ranking.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Rank;

ENDPOINTS(RankingTopRequest, RankingBronzeInfoRequest, RankingSilverInfoRequest, RankingGoldInfoRequest,
          RankingGroupRankRequest, RankingIconListRequest)
