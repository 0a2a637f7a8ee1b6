#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {

// For many similar files in one: what any of them has in common with an earlier one costs next to nothing.
std::string squeeze(std::string_view bytes);
// None when it isn't whole, or unpacks to more than `most` bytes.
std::optional<std::string> unsqueeze(std::string_view bytes, std::size_t most = std::size_t{1} << 28);

}  // namespace platform
