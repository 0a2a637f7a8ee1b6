#pragma once

#include "framework/scene/base.h"

namespace QRVFW::Scene {

// A screen that the player leaves by the back button of its title bar or window. While it has control, the
// device's back key presses that button, and needs no answer of the screen's own.
class Page : public Base {
 public:
  void OnStartControl() override { enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void OnBackScene() override {}
};

}  // namespace QRVFW::Scene
