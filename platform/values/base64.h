#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {

std::string toBase64(std::string_view bytes);
// None when a character doesn't belong there.
std::optional<std::string> fromBase64(std::string_view text);

}  // namespace platform
