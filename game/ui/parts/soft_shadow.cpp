/*
 * Draws a soft shadow by adding shifted, fainter copies of a mesh to itself, ring by ring in
 * evenly spaced directions.
 */
#include "game/ui/parts/soft_shadow.h"

#include <numbers>

KNOWN(UguiSoftShadow)

void UguiSoftShadow::modify(platform::Mesh& mesh) {
  std::size_t begin = 0, end = mesh.vertices.size();
  mesh.vertices.reserve(end * 5);
  for (int i = 0; i < _OutLineResolution; ++i) {
    float angle =
        static_cast<float>(i) * 2 * std::numbers::pi_v<float> / static_cast<float>(_OutLineResolution);
    for (int ring = 0; static_cast<float>(ring) < _BlurResolution; ++ring) {
      // Falls from the inner ring outwards: with _BlurResolution 4, ring 0 gets 191 / 255 and ring
      // 3 gets 0.
      float strength = std::nearbyint(255 - 255 / (_BlurResolution - static_cast<float>(ring))) / 255;
      float reach = static_cast<float>(ring) * _OutlineWidth;
      platform::Vec2 offset{reach * std::sin(angle) + distance_.x, reach * std::cos(angle) + distance_.y};
      addCopy(mesh, begin, end, color_.withAlpha(color_.a * strength * BlurContrast), offset);
      // The next copy starts from the vertices that this call has appended.
      begin = end;
      end = mesh.vertices.size();
    }
  }
}
