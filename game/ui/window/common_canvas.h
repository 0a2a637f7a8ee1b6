/*
 * Makes a canvas from one fixed template through the UI manager, with the caller's group, name and
 * layer, and adds no state or behaviour of its own.
 */
#pragma once

#include "framework/ui/manager.h"

namespace Vexa::Common::UI {

// An empty canvas, for a screen's own effects.
class CommonCanvas final : public platform::Component {
 public:
  static platform::Ref<CommonCanvas> Create(const std::string& group, const std::string& name,
                                            QRVFW::uGUI::Layer layer) {
    return QRVFW::uGUI::Manager::Create<CommonCanvas>("Prefabs/Common/UI/CommonCanvas",
                                                      {.group = group, .name = name, .layer = layer});
  }
};

}  // namespace Vexa::Common::UI
