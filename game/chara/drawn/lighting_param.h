#pragma once

#include <memory>

#include "platform/core/component.h"
#include "platform/ui/sprite.h"

// How a place lights the people in it. It stands on a background, a still picture or whatever else shows
// people.
class L2DLightingParam final : public platform::Component {
 public:
  using Color = platform::Color;
  using Picture = std::shared_ptr<platform::Texture>;
  FIELDS(type, ambient1, ambient2, ambient3, m_ambientScale, m_saturationOffset, specular, filter, scale,
         clampScale, globalTex, gradScale, gradationColor, grad, shadowGradScale, shadowGrad,
         m_depthScaleFactor, animationScale, speed)

  int type = 0;  // where the light comes from: 0 the left, 1 the right, 2 behind them
  Color ambient1{0, 0, 0, 0}, ambient2{0, 0, 0, 0},
      ambient3{0, 0, 0, 0};  // in the shade, in the light, all around
  float m_ambientScale = 1, m_saturationOffset = 0;
  Color specular{0, 0, 0, 0}, filter{0, 0, 0, 0};
  float scale = 1, clampScale = 1;
  Picture globalTex;
  float gradScale = 1;
  Color gradationColor{0, 0, 0, 0};
  Picture grad;
  float shadowGradScale = 1;
  Picture shadowGrad;
  float m_depthScaleFactor = 1;  // how strongly near things move against far ones
  float animationScale = 0, speed = 1;

  // The ambient colours as they are used: scaled, with more or less saturation.
  Color Ambient1() const { return adjusted(ambient1); }
  Color Ambient2() const { return adjusted(ambient2); }
  Color Ambient3() const { return adjusted(ambient3); }

 private:
  Color adjusted(Color color) const;
};
