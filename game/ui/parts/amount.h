#pragma once

#include "platform/values/format.h"

namespace Vexa {

// How every screen writes how much there is of something, points and scores as well: 12,345. Levels, days and
// places on a list aren't amounts.
inline std::string amount(std::int64_t number) { return platform::formatNumber(number, "N0"); }

}  // namespace Vexa
