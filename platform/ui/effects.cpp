/*
 * Adds shadows and outlines by appending vertices: the earlier ones become the coloured copy, and
 * the untouched mesh ends up last, on top.
 */
#include "platform/ui/effects.h"

KNOWN(platform::Shadow)
KNOWN(platform::Outline)

namespace platform {

void Shadow::addCopy(Mesh& mesh, std::size_t begin, std::size_t end, Color color, Vec2 offset) const {
  auto& vertices = mesh.vertices;
  vertices.reserve(vertices.size() + end - begin);
  for (std::size_t i = begin; i < end; ++i) {
    vertices.push_back(vertices[i]);
    Vertex& copy = vertices[i];
    copy.place += Vec3(offset, 0);
    Color faded = color;
    if (useAlpha_) faded.a *= static_cast<float>(copy.color >> 24) / 255;
    copy.color = packColor(faded);
  }
}

void Shadow::modify(Mesh& mesh) { addCopy(mesh, 0, mesh.vertices.size(), color_, distance_); }

void Outline::modify(Mesh& mesh) {
  std::size_t count = mesh.vertices.size(), begin = 0;
  mesh.vertices.reserve(count * 5);
  for (Vec2 side : {Vec2(1, 1), Vec2(1, -1), Vec2(-1, 1), Vec2(-1, -1)}) {
    // Each round colours what the last one appended: of 4 vertices, 0 to 3 go first, then 4 to 7,
    // and the originals end at 16 to 19.
    addCopy(mesh, begin, begin + count, color_, distance_ * side);
    begin += count;
  }
}

}  // namespace platform
