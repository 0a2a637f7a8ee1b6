#pragma once

#include "framework/http/endpoint.h"

// What the declarations of the game server's endpoints are written with.

namespace HttpRequest {

using QRVFW::Http::Endpoint;
using QRVFW::Http::EndpointInfo;
using QRVFW::Http::Key;
using QRVFW::Http::Reply;

}  // namespace HttpRequest
