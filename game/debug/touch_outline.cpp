/*
 * Draws a frame around each touchable graphic in the node tree. The mesh is rebuilt every frame,
 * so the frames follow whatever moves; each graphic's box goes from its own space through the
 * world to the screen.
 */
#include "game/debug/touch_outline.h"

#include "platform/core/tree.h"
#include "platform/render/camera.h"
#include "platform/ui/canvas.h"

KNOWN(DebugUILine)

using platform::Vec2;
using platform::Vec3;

namespace {

void addLine(platform::Mesh& mesh, Vec2 from, Vec2 to, platform::Color color) {
  constexpr float kHalfWidth = 1;
  // Two equal points have no direction, and normalizing their difference would divide by zero.
  if (from == to) return;
  // For a line from (0, 0) to (10, 0), side is (0, 1): the two triangles cover y from -1 to 1.
  Vec2 way = glm::normalize(to - from), side = Vec2(-way.y, way.x) * kHalfWidth;
  mesh.addTriangle({from - side, {}}, {from + side, {}}, {to + side, {}}, color);
  mesh.addTriangle({from - side, {}}, {to + side, {}}, {to - side, {}}, color);
}

}  // namespace

void DebugUILine::populate(platform::Mesh& mesh) {
  const Vec2 origin(node().rect()->box().x, node().rect()->box().y);  // the lower left corner of the screen
  for (platform::Node* top : platform::Tree::top())
    for (auto& graphic : top->componentsBelow<Graphic>()) {
      auto canvas = platform::Canvas::nearest(graphic->node());
      auto camera = canvas ? canvas->camera() : nullptr;
      auto* rect = graphic->node().rect();
      if (!graphic->touchable() || !camera || !rect) continue;
      platform::Box box = rect->box();
      std::array<Vec2, 4> fourCorners{Vec2(0, 0), {0, box.height}, {box.width, box.height}, {box.width, 0}};
      for (Vec2& corner : fourCorners) {
        Vec3 world = graphic->node().toWorld(Vec3(Vec2(box.x, box.y) + corner, 0));
        corner = origin + Vec2(camera->worldToScreen(world));
      }
      // The corners run around the box, and the remainder leads the last one back to the first.
      for (int i = 0; i < 4; ++i) addLine(mesh, fourCorners[i], fourCorners[(i + 1) % 4], color());
    }
}
