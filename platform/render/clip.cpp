#include "platform/render/clip.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace platform {
namespace {

constexpr Vec4 kNowhere{0, 0, 0, 2};

// An object's own x and y as functions of a place in the world. Works for flat and mirrored objects too.
std::array<Vec4, 2> ownCoordinates(const Mat4& matrix) {
  Vec3 x(matrix[0]), y(matrix[1]), origin(matrix[3]);
  float xx = glm::dot(x, x), xy = glm::dot(x, y), yy = glm::dot(y, y), area = xx * yy - xy * xy;
  if (!(area > 0)) return {kNowhere, kNowhere};
  Vec3 alongX = (x * yy - y * xy) / area, alongY = (y * xx - x * xy) / area;
  return {Vec4(alongX, -glm::dot(alongX, origin)), Vec4(alongY, -glm::dot(alongY, origin))};
}

// -1 to 1 where `axis` runs from `from` to `to`.
Vec4 between(Vec4 axis, float from, float to) {
  if (!(to > from) || Vec3(axis) == Vec3(0)) return kNowhere;
  return (axis - Vec4(0, 0, 0, (from + to) / 2)) * (2 / (to - from));
}

bool isParallel(const Vec4& a, const Vec4& b) {
  Vec3 u(a), v(b);
  return glm::length(glm::cross(u, v)) <= 1e-4f * glm::length(u) * glm::length(v);
}

// What two parallel axes have in common.
Vec4 common(const Vec4& a, const Vec4& b) {
  if (a == kNowhere || b == kNowhere) return kNowhere;
  float turn = glm::dot(Vec3(b), Vec3(a)) / glm::dot(Vec3(a), Vec3(a));  // b runs so fast along a
  float shift = b.w - turn * a.w;
  float middle = -shift / turn, half = std::abs(1 / turn);
  return between(a, std::max(middle - half, -1.f), std::min(middle + half, 1.f));
}

}  // namespace

Clip::Clip(const Mat4& matrix, const Box& box, const Clip& outer) : Clip(outer) {
  auto [x, y] = ownCoordinates(matrix);
  limit(between(x, box.x, box.right()), between(y, box.y, box.top()));
}

Clip::Clip(const Mat4& matrix, const Box& box, const Texture* shape, const Box& uv, const Clip& outer)
    : Clip(matrix, box, outer) {
  if (!shape || box.width <= 0 || box.height <= 0) return;
  auto [x, y] = ownCoordinates(matrix);
  shape_ = shape;
  shapeUv_ = {(x - Vec4(0, 0, 0, box.x)) * (uv.width / box.width) + Vec4(0, 0, 0, uv.x),
              (y - Vec4(0, 0, 0, box.y)) * (uv.height / box.height) + Vec4(0, 0, 0, uv.y)};
}

// Rectangles with the same directions become one. Of more than two others, the last two count.
void Clip::limit(Vec4 x, Vec4 y) {
  for (int i : {0, 2}) {
    Vec4 &ownX = axes_[i], &ownY = axes_[i + 1];
    if (ownX == Vec4(0)) return ownX = x, ownY = y, void();
    if (isParallel(ownX, y) && isParallel(ownY, x)) std::swap(x, y);
    if (isParallel(ownX, x) && isParallel(ownY, y))
      return ownX = common(x, ownX), ownY = common(y, ownY), void();
  }
  axes_ = {axes_[2], axes_[3], x, y};
}

bool Clip::contains(Vec3 world) const {
  return std::ranges::all_of(axes_,
                             [&](const Vec4& axis) { return std::abs(glm::dot(axis, Vec4(world, 1))) <= 1; });
}

}  // namespace platform
