#pragma once

#include "platform/ui/layout.h"

namespace platform {

// What the frame's layout asks of the layout components.
class LayoutPass {
 public:
  // Marks the controllers on the object and in an unbroken line above it.
  static void mark(const Node& node);
  static bool isDirty(const LayoutController& controller);
  static bool childrenChanged(LayoutGroup& group);
  static bool takesPart(const Node& child);
  // Sizes and places everything on and below the object on one axis.
  static void arrange(Node& node, int axis);
};

}  // namespace platform
