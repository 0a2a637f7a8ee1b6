/*
 * Declares an echo and a version query, each tied to its reply by the Endpoint base. Both pass
 * Key::Default to kInfo besides the path.
 */
#pragma once

#include "game/api/endpoint.h"

// Whether the server answers, and which one it is.

namespace HttpRequest::Service {

struct EchoResponse : Reply<EchoResponse> {
  FIELDS(mes)
  std::string mes;
};
struct EchoRequest : Endpoint<EchoRequest, EchoResponse> {
  static constexpr EndpointInfo kInfo{"Echo.do", Key::Default};
  // Of the two values sent, only mes has a counterpart in the reply.
  FIELDS(sleep, mes)
  int sleep = 0;
  std::string mes;
};

struct ServiceInfoResponse : Reply<ServiceInfoResponse> {
  FIELDS(version)
  int version = 0;
};
struct ServiceInfoRequest : Endpoint<ServiceInfoRequest, ServiceInfoResponse> {
  static constexpr EndpointInfo kInfo{"ServiceInfo.do", Key::Default};
};

}  // namespace HttpRequest::Service
