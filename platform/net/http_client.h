#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/callback.h"

namespace platform {

// Requests over TLS, in the background. "http:" is sent as "https:", and a server whose certificate doesn't
// pass the standard check is never spoken to. Cookies are kept for the run. For the main thread.
class HttpClient {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;

  struct Request {
    std::string url;
    Headers headers;
    std::optional<std::string> body;  // makes it a POST; a form unless the headers name another Content-Type
    bool keepAlive = true;            // false takes a connection of its own and closes it
    float timeout = 0;                // seconds of real time for all of it; 0 for none
  };
  struct Reply {
    std::string error;  // empty: it came whole, with a status below 400
    int status = 0;     // 0: there was none
    Headers headers;
    std::string body;  // as it was sent, also when compressed

    bool ok() const { return error.empty(); }
    // The first of this name, in any case of letters.
    std::optional<std::string> header(std::string_view name) const;
  };
  using Ticket = int;

  // Ends in exactly one call at the start of a later frame, or in none after an abort. `ended` may move the
  // body out.
  static Ticket send(Request request, Callback<Reply&> ended);
  // Harmless when it has ended.
  static void abort(Ticket ticket);
  static void clearCookies();

  // Trusts the authorities in this file besides the device's own, in place of those given before; an empty
  // path takes them back. False when it holds none.
  static bool trust(const std::string& authority);

  // Whether the device has a network that could lead to this address; always for one on the device itself.
  static bool reachable(std::string_view url);
  // Answers in its place, for tests. None ends that.
  static void setReachable(std::function<bool()> reachable);
};

}  // namespace platform
