/*
 * Colours the vertices of a mesh by their height between its lowest and highest one, multiplying
 * the blend of bottom and top into the colour they have.
 */
#include "framework/ui/gradient.h"

#include <algorithm>

KNOWN(QRVFW::uGUI::VerticalGradient)

namespace QRVFW::uGUI {

using platform::Color;

namespace {

// `part` of the way from one to the other, laid over a third.
Color tinted(const Color& color, const Color& from, const Color& to, float part) {
  auto mix = [part](float a, float b) { return a + (b - a) * part; };
  return {color.r * mix(from.r, to.r), color.g * mix(from.g, to.g), color.b * mix(from.b, to.b),
          color.a * mix(from.a, to.a)};
}

}  // namespace

void VerticalGradient::modify(platform::Mesh& mesh) {
  auto height = [](const platform::Vertex& vertex) { return vertex.place.y; };
  auto [low, high] = std::ranges::minmax_element(mesh.vertices, {}, height);
  // An empty mesh has both at its end, and a single vertex has no height to blend over.
  if (low == high) return;
  // The lower limit avoids a division by zero when the mesh is flat.
  float from = low->place.y, length = std::max(high->place.y - from, 1e-3f);
  for (auto& vertex : mesh.vertices) {
    float part = (vertex.place.y - from) / length;
    vertex.color = packColor(tinted(platform::unpackColor(vertex.color), bottom_, top_, part));
  }
}

}  // namespace QRVFW::uGUI
