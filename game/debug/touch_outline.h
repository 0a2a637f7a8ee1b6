#pragma once

#include "platform/ui/graphic.h"

// Outlines all that touches can meet, on a canvas of its own above everything else.
class DebugUILine final : public platform::Graphic {
 public:
  DebugUILine() { setTouchable(false); }
  void update() override { markVertices(); }
  void populate(platform::Mesh& mesh) override;
};
