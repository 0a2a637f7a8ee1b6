#pragma once

#include <string>

namespace platform {

// What draws, by its own name; empty without a window.
std::string graphicsCard();

}  // namespace platform
