/*
 * Names ten requests for ENDPOINTS, from the home screen to the collecting of achievements. The
 * order here has no need to match the header.
 */
#include "game/api/player/home.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::Home;

ENDPOINTS(HomeRequest, GetHomeInfoRequest, PreLoadRequest, GetLandInfoRequest, MissionListRequest,
          MissionResultRequest, MissionResultAllRequest, RecodeListRequest, RecodeResultRequest,
          RecodeResultAllRequest)
