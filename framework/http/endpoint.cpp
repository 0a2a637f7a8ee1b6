/*
 * Copies an endpoint's settings into the request and calls Manager::Add last, so that the manager
 * receives it with address, key, timeout and method already set.
 */
#include "framework/http/endpoint.h"

namespace QRVFW::Http {

void EndpointRequest::start(const std::shared_ptr<EndpointRequest>& request, const EndpointInfo& info) {
  EndpointRequest& to = *request;
  to.url_ = info.path;
  to.server_ = Manager::ServerRoot(info.server);
  to.userAgent_ = Manager::UserAgent("sim");
  to.encryptKey_ = info.key == Key::None      ? std::string()
                   : info.key == Key::Default ? Manager::DefaultEncryptKey
                                              : Manager::AccountEncryptKey;
  to.timeoutTime_ = info.timeout;
  to.isPostMethod_ = info.post;
  Manager::Add(request);
}

}  // namespace QRVFW::Http
