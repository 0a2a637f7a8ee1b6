#pragma once

#include <memory>
#include <string>

#include "framework/http/request.h"

// Every question to the game server goes this way:
//
//   Connection::Http::Request(HomeRequest::Create(), {this, [this](auto& reply, int code, auto& message) {
//                               if (reply) show(*reply);
//                             }});
//
// While it is under way the waiting mark shows. When it fails, the player is told and can try again or go
// back to the title; only result codes that the screens know what to do about come back to them, without a
// reply.

namespace Vexa::Connection {

template <class Reply>
using FinishedWith = platform::Callback<const std::shared_ptr<Reply>&, int, const std::string&>;
using Finished = FinishedWith<QRVFW::Http::Response>;

template <class Request>
struct ReplyOf {
  using Type = QRVFW::Http::Response;
};
template <class Request>
  requires requires { typename Request::ReplyRecord; }
struct ReplyOf<Request> {
  using Type = typename Request::ReplyRecord;
};

class Http {
 public:
  // For a request made in the same frame. `retry` decides about result codes without a rule: whether the
  // player may try again, or the caller gets them.
  template <class RequestType>
  static void Request(std::shared_ptr<RequestType> request,
                      FinishedWith<typename ReplyOf<RequestType>::Type> finished = {}, bool retry = true,
                      bool disableLog = false) {
    using Reply = typename ReplyOf<RequestType>::Type;
    Send(std::move(request), Finished::always([finished](auto& reply, int code, auto& message) {
           finished(std::static_pointer_cast<Reply>(reply), code, message);
         }),
         retry, disableLog);
  }
  // The same for callers who know no more than that it is a request, as the login does.
  static void Send(std::shared_ptr<QRVFW::Http::Request> request, Finished finished, bool retry,
                   bool disableLog);
  // For what the player didn't ask for and needn't wait for. Whatever goes wrong, only the caller hears of
  // it.
  static void SendUnseen(std::shared_ptr<QRVFW::Http::Request> request, Finished finished);
};

}  // namespace Vexa::Connection
