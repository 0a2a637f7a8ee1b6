#pragma once

#include "platform/core/component.h"

// Beside a story's flat camera: on a screen that is narrower than the one it was made for, it shows more
// above and below instead of cutting the sides.
class ADVCameraResize final : public platform::Component {
 public:
  FIELDS(w, h, isDebug)
  float w = 1334, h = 750;
  bool isDebug = false;
  void start() override { SetCameraSize(); }
  void SetCameraSize();
};
