#pragma once

#include "framework/ui/manager.h"

namespace Vexa::Scenes::Training::Calendar::UI {

// Catches every tap on what lies below it. With an action, a tap anywhere is a command: go on, close, stop.
class MaskView final : public platform::Component {
 public:
  OPERATIONS(OnTapEvent)

  // `isOnce` drops the action after the first tap. None when there is no such template.
  static platform::Ref<MaskView> Create(const platform::Ref<platform::Node>& parent = {},
                                        const std::string& group = {},
                                        QRVFW::uGUI::Layer layer = QRVFW::uGUI::Layer::UI,
                                        bool isOnce = true);
  platform::Callback<> tapEvent;

  // Callers may call it in a player's place.
  void OnTapEvent();
  void Destroy() { node().remove(); }

 private:
  bool isOnce = true;
};

}  // namespace Vexa::Scenes::Training::Calendar::UI
