#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {

std::string gzip(std::string_view bytes);
// None when it is no whole gzip stream, or unpacks to more than `most` bytes.
std::optional<std::string> gunzip(std::string_view bytes, std::size_t most = std::size_t{1} << 28);

}  // namespace platform
