#pragma once

#include <charconv>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/http/endpoint.h"
#include "server/store.h"

namespace server {

using Fields = std::vector<std::pair<std::string, std::string>>;

// Who asks, and what is kept for them. The account is empty before the login.
struct Caller {
  Store& store;
  Account account;
  std::string baseUrl;        // where this server is reached, without a "/" at the end
  std::string loggedIn = {};  // set by the login: its account
};

// Thrown by an answer: the client hears that the server isn't there now.
struct Unavailable {};

struct Route {
  QRVFW::Http::Key key;
  bool post;
  std::function<std::string(const Fields&, Caller&)> answer;  // gives the reply's JSON text
};
std::map<std::string, Route, std::less<>>& routes();

// Fills a request's fields from what was sent; a list takes all pairs of its name.
template <class T>
void readField(const Fields& sent, std::string_view name, T& field) {
  if (name.ends_with('_')) name.remove_suffix(1);
  for (auto& [key, value] : sent) {
    if (key != name) continue;
    if constexpr (std::is_same_v<T, bool>)
      field = value == "true" || value == "1";
    else if constexpr (std::is_floating_point_v<T>)
      field = static_cast<T>(QRVFW::Common::Json::toDouble(value));
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
      field = static_cast<T>(QRVFW::Common::Json::toLong(value));
    else if constexpr (QRVFW::Common::Json::Sequence<T>) {
      Fields one{{"", value}};
      readField(one, "", field.emplace_back());
    } else
      field = value;
  }
}

// Answers an endpoint with the client's own records:
//
//   const Answer<LoginRequest> kLogin([](const LoginRequest& asked, Caller& caller) { return LoginResponse();
//   });
template <class Request>
struct Answer {
  using Reply = typename Request::ReplyRecord;
  explicit Answer(std::function<Reply(const Request&, Caller&)> answer) {
    routes()[Request::kInfo.path] = {Request::kInfo.key, Request::kInfo.post,
                                     [answer = std::move(answer)](const Fields& sent, Caller& caller) {
                                       Request request;
                                       if constexpr (platform::Record<Request>)
                                         Request::eachField(request, [&](std::string_view name, auto& field) {
                                           readField(sent, name, field);
                                         });
                                       return replyText(answer(request, caller));
                                     }};
  }

 private:
  static std::string replyText(const Reply& reply);
};

// The members that every reply has, the server's time included.
std::string commonMembers(const QRVFW::Http::Response& reply);

template <class Request>
std::string Answer<Request>::replyText(const Reply& reply) {
  std::string json = "{" + commonMembers(reply), own;
  QRVFW::Common::Json::writeMembers(own, reply);
  return json + (own.empty() ? "" : ",") + own + "}";
}

// A reply that only says what went wrong.
template <class Reply>
Reply refusal(int code, std::string message = {}) {
  Reply reply;
  reply.res_code = code;
  reply.msg = std::move(message);
  return reply;
}

}  // namespace server
