/*
 * Darkens a mesh by scaling the colour bytes of its vertices; a changed gray asks for a refresh,
 * and modify does the work.
 */
#include "framework/ui/child_gray.h"

KNOWN(QRVFW::uGUI::VexaChildGray)

namespace QRVFW::uGUI {

void VexaChildGray::SetGray(float gray) {
  if (std::exchange(m_gray, gray) != gray) refresh();
}

void VexaChildGray::modify(platform::Mesh& mesh) {
  // Gray 1 leaves 0.5: 200 becomes 100, and 255 is cut to 127.
  float left = 1 - 0.5f * std::clamp(m_gray, 0.f, 1.f);
  if (left == 1) return;
  for (auto& vertex : mesh.vertices) {
    std::uint32_t color = vertex.color & 0xFF000000;
    for (int shift = 0; shift < 24; shift += 8)
      color |= static_cast<std::uint32_t>(static_cast<float>(vertex.color >> shift & 0xFF) * left) << shift;
    vertex.color = color;
  }
}

}  // namespace QRVFW::uGUI
