#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

#include "platform/core/enum_names.h"

namespace QRVFW::Ab {

// What went wrong with an asset. Listeners get it; it isn't thrown at callers.
class Exception : public std::runtime_error {
 public:
  enum class Code : std::int32_t { Unknown, FileIO, FileEOF, Timeout, Hash, Parse, Version };
  explicit Exception(Code code, const std::string& message = {}) : std::runtime_error(message), code(code) {}

  // "QRVFW.Ab.Exception [code:Timeout] timeout"
  std::string ToString() const {
    return "QRVFW.Ab.Exception [code:" + std::string(platform::enumName(code)) + "] " + what();
  }
  Code code;
};

}  // namespace QRVFW::Ab
