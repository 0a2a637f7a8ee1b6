#pragma once

#include <functional>
#include <string_view>

#include "platform/core/node.h"

namespace platform {

// A number on an object that animations can change: x, y, z (added to the object's own place), scale,
// scale_x, scale_y, rotation, rotation_x, rotation_y, alpha, active, and whatever other modules add.
struct AnimatedValue {
  std::function<float()> get;
  std::function<void(float)> set;
};
using AnimatedProperty = std::function<AnimatedValue(Node&)>;

void addAnimatedProperty(std::string name, AnimatedProperty property);
// Empty functions when the name is unknown.
AnimatedValue bindAnimatedValue(std::string_view name, Node& node);

}  // namespace platform
