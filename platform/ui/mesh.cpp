/*
 * Appends shapes to a mesh as flat vertices at depth 0, with the colour packed once for each
 * shape.
 */
#include "platform/ui/mesh.h"

namespace platform {

void Mesh::addTriangle(const Corner& a, const Corner& b, const Corner& c, Color color) {
  std::uint32_t packed = packColor(color);
  for (const Corner* corner : {&a, &b, &c}) vertices.push_back({Vec3(corner->place, 0), corner->uv, packed});
}

void Mesh::addQuad(const Box& place, const Box& uv, Color color) {
  std::uint32_t packed = packColor(color);
  Vertex low{{place.x, place.y, 0}, {uv.x, uv.y}, packed},
      high{{place.right(), place.top(), 0}, {uv.right(), uv.top()}, packed};
  Vertex right{{place.right(), place.y, 0}, {uv.right(), uv.y}, packed},
      left{{place.x, place.top(), 0}, {uv.x, uv.top()}, packed};
  // Both triangles run counterclockwise and share the diagonal from lower left to upper right.
  vertices.insert(vertices.end(), {low, right, high, high, left, low});
}

}  // namespace platform
