/*
 * Lists the request types for the ENDPOINTS macro; the using directives let them stand there by
 * bare name.
 */
#include "framework/services/endpoints.h"

#include "framework/http/endpoint_fields.h"

using namespace QRVFW::HttpRequest::Yelk;
using namespace QRVFW::HttpRequest::Kelvo;
using namespace QRVFW::HttpRequest::Frembor;

ENDPOINTS(RegistYelkIdRequest, KelvoInviteRequest, KelvoRewardRequest, FremborRewardRequest)
