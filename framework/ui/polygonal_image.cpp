/*
 * Draws and hit-tests one outline, the points given or else the rectangle. `populate()` fans it
 * into triangles, and `isTouchValid()` counts the edges beside the touched point.
 */
#include "framework/ui/polygonal_image.h"

#include "platform/core/rect.h"
#include "platform/ui/events.h"

KNOWN(QRVFW::uGUI::PolygonalImage2D)

namespace QRVFW::uGUI {

using platform::Box;
using platform::Vec2;

void PolygonalImage2D::setPoints(std::vector<Vec2> points) {
  points_ = std::move(points);
  markVertices();
}

std::vector<Vec2> PolygonalImage2D::corners(float inwards) const {
  Box box = node().rect()->box();
  // `inwards` is a part of the size, taken off at each side: 0.05 of a width of 200 leaves 180.
  Vec2 low = Vec2(box.x, box.y) + box.size() * inwards,
       high = Vec2(box.right(), box.top()) - box.size() * inwards;
  return {{low.x, high.y}, high, {high.x, low.y}, low};
}

void PolygonalImage2D::populate(platform::Mesh& mesh) {
  std::vector<Vec2> points = outline();
  if (points.size() < 3) return;
  Box box = node().rect()->box(), uv = sprite() ? sprite()->shapeUv() : Box{0, 0, 1, 1};
  // Keeps the division below from meeting a zero when the rectangle is empty.
  Vec2 size = glm::max(box.size(), Vec2(0.0001f));
  auto corner = [&](Vec2 point) {
    Vec2 part = (point - Vec2(box.x, box.y)) / size;
    return platform::Corner{point, Vec2(uv.x, uv.y) + part * uv.size()};
  };
  // Every triangle shares the first point, so 5 points give 3 triangles.
  for (std::size_t i = 1; i + 1 < points.size(); ++i)
    mesh.addTriangle(corner(points[0]), corner(points[i]), corner(points[i + 1]), color());
}

bool PolygonalImage2D::isTouchValid(Vec2 screenPoint, const platform::Camera* camera) const {
  Vec2 point;
  if (!platform::EventSystem::localPoint(node(), screenPoint, camera, point)) return false;
  std::vector<Vec2> points = outline();
  bool inside = false;
  for (std::size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
    Vec2 a = points[i], b = points[j];
    // A corner at just the point's height counts as above, so two edges that meet there are not
    // both counted by mistake.
    if ((a.y >= point.y) == (b.y >= point.y)) continue;
    bool left = (point.x - b.x) * (a.y - b.y) <= (a.x - b.x) * (point.y - b.y);
    // Counts edges to the right of the point; an odd number means inside. In a square from 0 to
    // 10, (5, 5) has one and (-5, 5) two.
    if (left == (a.y >= point.y)) inside = !inside;
  }
  return inside;
}

}  // namespace QRVFW::uGUI
