#pragma once

#include <vector>

#include "platform/core/math.h"
#include "platform/render/vertex.h"

namespace platform {

// A point of a mesh and the part of the texture that it shows.
struct Corner {
  Vec2 place, uv;
};

// The triangles of one graphic, three vertices each, in the order of drawing.
struct Mesh {
  std::vector<Vertex> vertices;

  void addTriangle(const Corner& a, const Corner& b, const Corner& c, Color color);
  // Six vertices; the first two are the ends of the lower edge.
  void addQuad(const Box& place, const Box& uv, Color color);
  void clear() { vertices.clear(); }
};

}  // namespace platform
