#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/net/http_client.h"

namespace QRVFW::Http {

// One exchange for one attempt of a request. It sends the fields that were added, and is asked once a frame
// whether it has ended. Dropping it cancels it.
class Connection : public platform::Tracked {
 public:
  ~Connection() override { platform::HttpClient::abort(ticket_); }

  void AddField(std::string_view name, std::string_view value);
  // Sends the fields: scrambled when there is a key, as a form for a POST, else as the query.
  void Request(const std::string& url, bool keepAlive);

  bool IsBusy() const { return busy_; }
  // It ended without a body.
  bool IsError() const { return !busy_ && !bytes_; }
  // The reply, unpacked when it came compressed.
  const std::string& Bytes() const { return *bytes_; }
  const std::string& Fields() const { return fields_; }

  bool IsPostMethod = false;
  std::string UserAgent, EncryptKey;

  // The part of the scrambling that all requests share; from the settings.
  static inline std::string EncryptPad;

 private:
  void finish(platform::HttpClient::Reply& reply);

  std::string fields_;
  platform::HttpClient::Ticket ticket_ = 0;
  bool busy_ = false;
  std::optional<std::string> bytes_;
};

}  // namespace QRVFW::Http
