#include "game/chara/drawn/lighting_param.h"

#include <algorithm>
#include <cmath>

KNOWN(L2DLightingParam)

// Through hue, saturation and value and back: each channel keeps its share of the way from white to the
// colour.
platform::Color L2DLightingParam::adjusted(Color color) const {
  float channels[] = {color.r * m_ambientScale, color.g * m_ambientScale, color.b * m_ambientScale};
  float most = std::max({channels[0], channels[1], channels[2]});
  float least = std::min({channels[0], channels[1], channels[2]});
  if (m_saturationOffset != 0 && most > least) {
    float saturation = (most - least) / most,
          wanted = std::clamp(saturation + m_saturationOffset, 0.0f, 1.0f);
    for (float& channel : channels) channel = most - (most - channel) * wanted / saturation;
  }
  return {channels[0], channels[1], channels[2], color.a * m_ambientScale};
}
