#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

std::array<std::uint8_t, 16> md5(std::string_view bytes);
// In lower-case hexadecimal digits.
std::string md5Text(std::string_view bytes);

}  // namespace platform
