#pragma once

#include "platform/core/math.h"

namespace platform {

// The screen in UI units, whatever the window's size. Points on it count from its lower left corner.
inline constexpr Vec2 kScreenSize{1334, 750};

}  // namespace platform
