#pragma once

#include <filesystem>
#include <system_error>

#include "platform/files/stored_value.h"

namespace platform {

// Values by name in one file, a line each.
class ValueFile {
 public:
  // Empty when there is no such file. A damaged one is kept beside it as "NAME.damaged"; what can still be
  // read takes its place. One that is there and can't be read gives an error, and isn't replaced until it
  // could be read again.
  static StoredValues read(const std::filesystem::path& file, std::error_code* error = nullptr);
  [[nodiscard]] static std::error_code write(const std::filesystem::path& file, const StoredValues& values);
};

}  // namespace platform
