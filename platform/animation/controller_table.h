#pragma once

#include <memory>
#include <string_view>

#include "platform/animation/controller.h"

namespace platform {

// Many small controllers in one file, a line for each state: content/animators/figures.xml tells how they are
// written.
struct ControllerTable {
  // By the last part of its path, without extension and case: "Data/Controllers/Single.controller" is
  // "single". Null when it isn't there.
  static std::shared_ptr<const AnimatorController> find(std::string_view path);
};

}  // namespace platform
