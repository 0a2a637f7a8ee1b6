#pragma once

#include <string>
#include <string_view>

namespace QRVFW::Common {

// The values of content/settings.xml: what client and server agree on, and the keys of outside kits.
class Settings {
 public:
  // Empty, with a log line, when the file has no such value.
  static const std::string& get(std::string_view name);
};

}  // namespace QRVFW::Common
