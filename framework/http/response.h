#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/json/reader.h"

namespace QRVFW::Http {

// What every reply of the server begins with. A derived reply reads its own keys and leaves the others here.
class Response {
 public:
  virtual ~Response() = default;
  std::int32_t res_code = 0;     // 0: done
  std::string msg;               // for the player, on errors
  float client_wait = 0;         // seconds to wait before the next request
  std::int64_t server_time = 0;  // Unix time in milliseconds

  // Reads a whole reply. False when the text is no JSON object or breaks off: nothing in it can be relied on.
  bool read(Common::Json::Reader& reader);

 protected:
  // Reads the value that follows the key.
  virtual void parseResponse(std::string_view key, Common::Json::Reader& reader);
};

}  // namespace QRVFW::Http
