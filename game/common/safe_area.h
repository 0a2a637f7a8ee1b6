#pragma once

#include "platform/core/rect.h"

namespace Vexa::Util::SafeArea {

// The part of the screen that no notch and no rounded corner covers.
class Manager {
 public:
  // In pixels of the display, from its lower left corner.
  static platform::Box GetSafeArea();
  // Pulls its anchors into the safe area.
  static void SetSafeAreaAnchor(const platform::Ref<platform::Rect>& target);
};

}  // namespace Vexa::Util::SafeArea

// Keeps what must stay fully visible in the safe area.
class SafeAreaAnchor final : public platform::Component {
 public:
  FIELDS(target)
  void awake() override;
  void SetAnchor() { Vexa::Util::SafeArea::Manager::SetSafeAreaAnchor(target); }

 private:
  platform::Ref<platform::Rect> target;  // its own rectangle unless another is named
};
