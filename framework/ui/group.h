#pragma once

#include <limits>
#include <string>

#include "framework/ui/layer.h"
#include "platform/core/component.h"

namespace QRVFW::uGUI {

// Marks an object that stands directly under the UI root with the group that it is cleared with.
class Group final : public platform::Component {
 public:
  std::string label;
  Layer layer = Layer::None;
  // Its highest sorting order and a little more; the lowest number when it has none.
  std::int32_t order = std::numeric_limits<std::int32_t>::min();

  void destroy() override;
};

}  // namespace QRVFW::uGUI
