/*
 * Lists the seven player requests, from record and profile to stamina recovery.
 */
#include "game/api/player/user.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::User;

ENDPOINTS(UserDataRequest, UserProfileRequest, CardSelectExecRequest, AccountTransferInfoRequest,
          AccountProfileRequest, ProducerAwardListRequest, UserTimeRecoveryRequest)
