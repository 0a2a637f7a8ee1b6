#pragma once

#include <array>

#include "platform/core/math.h"

namespace platform {

class Texture;

// The part of the world that a graphic may show: the inside of a rectangle, of two that stand at an angle to
// each other, or of a picture's opaque part. Everything, when nothing limits it.
class Clip {
 public:
  Clip() : axes_{Vec4(0), Vec4(0), Vec4(0), Vec4(0)}, shapeUv_{Vec4(0), Vec4(0)} {}
  // What `outer` leaves of the rectangle `box` in the own coordinates of an object with that matrix.
  Clip(const Mat4& matrix, const Box& box, const Clip& outer = {});
  // The same, and each point only as far as the part `uv` of the texture is opaque there. The texture must
  // live until the frame has been drawn; of several such pictures the innermost counts.
  Clip(const Mat4& matrix, const Box& box, const Texture* shape, const Box& uv, const Clip& outer = {});

  // Whether a point lies inside the rectangles.
  bool contains(Vec3 world) const;
  friend bool operator==(const Clip&, const Clip&) = default;

 private:
  friend class Batch;
  void limit(Vec4 x, Vec4 y);

  // Two axes for each of two rectangles. An axis gives -1 to 1 for the points inside, and 0 everywhere when
  // it limits nothing.
  std::array<Vec4, 4> axes_;
  const Texture* shape_ = nullptr;
  std::array<Vec4, 2> shapeUv_;  // the texture coordinates of a place
};

}  // namespace platform
