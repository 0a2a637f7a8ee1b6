#pragma once

#include "platform/ui/effects.h"

// A soft glow around a text or an image: rings of faint copies.
class UguiSoftShadow final : public platform::Shadow {
 public:
  FIELDS(color_, distance_, useAlpha_, _OutlineWidth, _OutLineResolution, _BlurResolution, BlurContrast)
  void modify(platform::Mesh& mesh) override;

 private:
  float _OutlineWidth = 8, _BlurResolution = 4, BlurContrast = 0.3f;
  int _OutLineResolution = 12;
};
