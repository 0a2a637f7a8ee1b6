#pragma once

#include <string_view>

namespace platform {

// The look that all screens share, read from content/look/look.xml at the start: colours, which content then
// names like color="ink", and type sizes, size="title".
class Look {
 public:
  static void read();
  // 0 when no size has that name.
  static int textSize(std::string_view name);
};

}  // namespace platform
