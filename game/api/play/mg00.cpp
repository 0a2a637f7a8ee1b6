/*
 * Hands the single request of this namespace, TestARequest, to ENDPOINTS.
 */
#include "game/api/play/mg00.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::MG00;

ENDPOINTS(TestARequest)
