#pragma once

#include "platform/ui/graphic.h"
#include "platform/ui/text.h"

namespace QRVFW::uGUI {

// Squeezes a text of one line so that it never runs out of its rectangle.
class TextFitWidth final : public platform::MeshEffect {
 public:
  FIELDS(extend_width)

  // Whether a shorter text is stretched to fill the rectangle.
  bool IsExtendWidth() const { return extend_width; }
  // The part of its width that is left.
  float Ratio() const { return scale_x_; }
  void Refresh() { refresh(); }

  void awake() override;
  void modify(platform::Mesh& mesh) override;

 private:
  bool extend_width = false;
  float scale_x_ = 1;
};

// Slants the letters of a text: turned by 45 degrees, widened, and turned back as far as `adjust` says.
class Italic final : public platform::MeshEffect {
 public:
  enum class Adjust : std::int32_t { None, Type1, Type2, Type3, Type4 };
  FIELDS(adjust, italicRight, targetAngle, widthScale)

  void Refresh() { refresh(); }
  void modify(platform::Mesh& mesh) override;

 private:
  Adjust adjust = Adjust::Type1;
  bool italicRight = true;
  float targetAngle = 60, widthScale = 1;
};

// Lowers the font size of a text until it fits the height of its rectangle.
class TextFitHeight final : public platform::Component {
 public:
  FIELDS(minSize, maxSize)

  void enable() override;
  void disable() override;

 private:
  void ResizeFontToFitHeight();

  std::int32_t minSize = 10, maxSize = 20;
  int prevFontSize_ = 20, listener_ = 0;
  std::optional<std::string> fitted_;  // the text at the last look, and its room
  platform::Vec2 room_{0};
};

}  // namespace QRVFW::uGUI
