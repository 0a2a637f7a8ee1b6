/*
 * Finds reply headers regardless of case and hands requests, aborts and cookies on to the
 * transfers and the network thread.
 */
#include "platform/net/http_client.h"

#include <strings.h>

#include "platform/net/exchange.h"
#include "platform/net/network_thread.h"
#include "platform/net/transfers.h"

namespace platform {

std::optional<std::string> HttpClient::Reply::header(std::string_view name) const {
  // The sizes are compared first, so that a mere beginning of a name doesn't match. Of several
  // equal headers the first counts.
  for (auto& [key, value] : headers)
    if (key.size() == name.size() && ::strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
  return {};
}

HttpClient::Ticket HttpClient::send(Request request, Callback<Reply&> ended) {
  return Transfers::start(std::move(request), {.ended = std::move(ended)})->ticket;
}
void HttpClient::abort(Ticket ticket) { Transfers::abort(ticket); }
void HttpClient::clearCookies() { NetworkThread::get().clearCookies(); }

}  // namespace platform
