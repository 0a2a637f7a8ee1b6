#pragma once

#include "platform/core/math.h"

namespace platform {

// Angles in degrees: about z first, then x, then y.
Quat fromDegrees(Vec3 degrees);
Vec3 toDegrees(Quat rotation);

}  // namespace platform
