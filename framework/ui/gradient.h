#pragma once

#include "platform/ui/graphic.h"

namespace QRVFW::uGUI {

// Tints a text or an image from top to bottom, on top of its own colour.
class VerticalGradient final : public platform::MeshEffect {
 public:
  MEMBERS(top, bottom)

  platform::Color top() const { return top_; }
  void setTop(platform::Color color) { top_ = color, refresh(); }
  platform::Color bottom() const { return bottom_; }
  void setBottom(platform::Color color) { bottom_ = color, refresh(); }
  // Fades it out towards its lower edge, down to this opacity.
  void setBottomAlpha(float alpha) { bottom_.a = alpha, refresh(); }

  void modify(platform::Mesh& mesh) override;

 private:
  platform::Color top_, bottom_;
};

}  // namespace QRVFW::uGUI
