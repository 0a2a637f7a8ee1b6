#pragma once

#include <string>

#include "platform/core/math.h"

namespace platform {

// What the device is, in words for people who look into a fault. Empty where it doesn't tell.
struct Hardware {
  std::string system;  // "Linux 6.1.0 x86_64"
  std::string model;   // as its maker calls it
  std::string processor;

  static Hardware read();

  // How it is being moved, in units of gravity. Nothing is known of one that can't feel it.
  static inline Vec3 acceleration{0};
};

}  // namespace platform
