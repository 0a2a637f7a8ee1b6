#pragma once

#include <string>
#include <string_view>

namespace platform {

// The same address with "https:" in place of "http:".
std::string secureAddress(std::string url);
// Whether it names this very device.
bool isLoopback(std::string_view url);

}  // namespace platform
