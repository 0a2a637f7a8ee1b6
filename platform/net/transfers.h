#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "platform/net/http_client.h"

namespace platform {

struct Exchange;

// The exchanges under way, as the main thread knows them. Their handlers run and end on this thread.
class Transfers {
 public:
  using Ticket = HttpClient::Ticket;
  struct Handlers {
    std::function<void(HttpClient::Reply&)> ended;
    // When set it gets the body as it comes, and the reply at the end has none. False stops the transfer.
    std::function<bool(std::string_view chunk)> receive = nullptr;
    // Before the first chunk, when the server tells it.
    std::function<void(std::int64_t length)> length = nullptr;
  };

  static std::shared_ptr<const Exchange> start(HttpClient::Request request, Handlers handlers);
  static void abort(Ticket ticket);
  // Hands on what has come. The network thread posts it.
  static void deliver(Ticket ticket);
};

}  // namespace platform
