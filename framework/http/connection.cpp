/*
 * Joins escaped fields into one text, sends it and keeps the body of the reply for the caller who
 * polls.
 */
#include "framework/http/connection.h"

#include "framework/http/wire.h"
#include "platform/values/gzip.h"

namespace QRVFW::Http {
namespace {
constexpr std::size_t kMostBytes = 256 << 20;  // of an unpacked reply
}

void Connection::AddField(std::string_view name, std::string_view value) {
  if (!fields_.empty()) fields_ += '&';
  fields_ += escapeField(name) + "=" + escapeField(value);
}

void Connection::Request(const std::string& url, bool keepAlive) {
  // Works on a copy, so Fields() still returns the text as it was before scrambling.
  std::string parameters = fields_;
  if (!fields_.empty() && !EncryptKey.empty())
    parameters = "param=" + scramble(fields_, EncryptKey, EncryptPad);

  platform::HttpClient::Request request{.url = url, .keepAlive = keepAlive};
  request.headers = {{"Accept-Encoding", "gzip"}, {"User-Agent", UserAgent}};
  if (IsPostMethod)
    request.body = parameters;
  else if (!parameters.empty())
    request.url += "?" + parameters;
  // Set before sending, so that it cannot overwrite what finish() stores.
  busy_ = true;
  ticket_ = platform::HttpClient::send(std::move(request), {this, [this](auto& reply) { finish(reply); }});
}

void Connection::finish(platform::HttpClient::Reply& reply) {
  busy_ = false;
  // Leaves bytes_ unset, which is what IsError() reports.
  if (!reply.ok()) return;
  // These two bytes open every gzip stream.
  if (reply.body.starts_with("\x1F\x8B"))
    bytes_ = platform::gunzip(reply.body, kMostBytes);
  else
    bytes_ = std::move(reply.body);
}

}  // namespace QRVFW::Http
