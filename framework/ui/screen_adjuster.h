#pragma once

#include "platform/ui/canvas.h"

namespace QRVFW::uGUI {

// Enlarges its object once, so that what was drawn for a screen of the base size covers the canvas.
class ScreenAdjuster final : public platform::Component {
 public:
  FIELDS(canvas, baseWidth, baseHeight)
  void awake() override;
  void start() override;

 private:
  platform::Ref<platform::Canvas> canvas;
  float baseWidth = 640, baseHeight = 1136;
};

}  // namespace QRVFW::uGUI
