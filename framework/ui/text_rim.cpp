/*
 * Thickens letters by adding twelve copies, set width away from them in steps of 30 degrees.
 */
#include "framework/ui/text_rim.h"

#include <cmath>
#include <numbers>

KNOWN(QRVFW::uGUI::TextRim)

namespace QRVFW::uGUI {

void TextRim::modify(platform::Mesh& mesh) {
  constexpr int kSides = 12;
  std::size_t count = mesh.vertices.size();
  // Four vertices grow to 52: twelve copies and the letters themselves.
  mesh.vertices.reserve(count * (kSides + 1));
  for (int i = 0; i < kSides; ++i) {
    float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSides;
    addCopy(mesh, i * count, (i + 1) * count, color(),
            width * platform::Vec2(std::cos(angle), std::sin(angle)));
  }
}

}  // namespace QRVFW::uGUI
