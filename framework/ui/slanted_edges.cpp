/*
 * Shears a mesh sideways about its middle height and moves the texture coordinates along, so the
 * outline leans while the picture inside stays put.
 */
#include "framework/ui/slanted_edges.h"

#include <algorithm>

KNOWN(QRVFW::uGUI::SlantedEdges)

namespace QRVFW::uGUI {

void SlantedEdges::modify(platform::Mesh& mesh) {
  if (mesh.vertices.empty()) return;
  auto x = [](const platform::Vertex& vertex) { return vertex.place.x; };
  auto y = [](const platform::Vertex& vertex) { return vertex.place.y; };
  auto [left, right] = std::ranges::minmax_element(mesh.vertices, {}, x);
  auto [low, high] = std::ranges::minmax_element(mesh.vertices, {}, y);
  float width = right->place.x - left->place.x, height = high->place.y - low->place.y;
  if (width <= 0 || height <= 0) return;
  float middle = low->place.y + height / 2, perUnit = (right->uv.x - left->uv.x) / width;
  for (auto& vertex : mesh.vertices) {
    // With a height of 100 and lean_ 10 the top moves by 5, the bottom by -5, the middle not at
    // all.
    float shift = (vertex.place.y - middle) / height * lean_;
    vertex.place.x += shift;
    vertex.uv.x += shift * perUnit;
  }
}

}  // namespace QRVFW::uGUI
