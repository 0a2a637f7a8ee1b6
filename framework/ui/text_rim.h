#pragma once

#include "platform/ui/effects.h"

namespace QRVFW::uGUI {

// A thick rim around letters that stand alone, for words that jump out of the picture.
class TextRim final : public platform::Shadow {
 public:
  FIELDS_AFTER(platform::Shadow, width)
  float width = 5;
  void modify(platform::Mesh& mesh) override;
};

}  // namespace QRVFW::uGUI
