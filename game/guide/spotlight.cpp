/*
 * Replaces the mesh of a dim picture with rings of triangles around a hole, so that the hole
 * itself is simply not drawn. SetHole asks for a new mesh when the box has changed, and modify
 * then builds it from the first vertex of the old one, whose depth and colour the new ones take
 * over. Without a hole the mesh stays as it was.
 */
#include "game/guide/spotlight.h"

#include <numbers>

KNOWN(Vexa::Scenes::Tutorial::GuideSystem::UI::Spotlight)

namespace Vexa::Scenes::Tutorial::GuideSystem::UI {

using platform::Vec2;

void Spotlight::SetHole(const platform::Box& hole) {
  if (std::exchange(hole_, hole) != hole) refresh();
}

// Rings around the hole: clear at its edge, dim a little further out, and from there to far beyond the
// screen.
void Spotlight::modify(platform::Mesh& mesh) {
  if (hole_.width <= 0 || hole_.height <= 0 || mesh.vertices.empty()) return;
  constexpr int kSteps = 8;  // of each corner
  constexpr float kCorner = 30, kSoft = 10, kFar = 3000;
  const platform::Vertex dim = mesh.vertices.front();
  // Keeps the colour and drops the top byte, the opacity, so the soft ring fades without changing
  // its hue.
  const std::uint32_t clear = dim.color & 0x00FFFFFF;
  // A small hole gets smaller corners: at 40 by 100 the radius is min(30, 20, 50) = 20, and the
  // short sides become half circles.
  const float radius = std::min({kCorner, hole_.width / 2, hole_.height / 2});
  mesh.clear();

  auto vertex = [&](Vec2 place, std::uint32_t color) {
    platform::Vertex made = dim;
    made.place = {place, dim.place.z};
    made.color = color;
    return made;
  };
  struct Ray {
    Vec2 edge, out;
  };
  auto ray = [&](int index) {
    // Nine rays for each corner, both ends included. Rays 8 and 9 both point along 90 degrees but
    // start from different corners, so the quad between them makes the straight side.
    int corner = index / (kSteps + 1) % 4, step = index % (kSteps + 1);
    float angle =
        (static_cast<float>(corner) + static_cast<float>(step) / kSteps) * std::numbers::pi_v<float> / 2;
    Vec2 out{std::cos(angle), std::sin(angle)};
    Vec2 middle{corner == 0 || corner == 3 ? hole_.right() - radius : hole_.x + radius,
                corner < 2 ? hole_.top() - radius : hole_.y + radius};
    return Ray{middle + out * radius, out};
  };
  auto quad = [&](const Ray& a, const Ray& b, float from, float to, std::uint32_t inner) {
    auto near = [&](const Ray& at) { return vertex(at.edge + at.out * from, inner); };
    auto far = [&](const Ray& at) { return vertex(at.edge + at.out * to, dim.color); };
    mesh.vertices.insert(mesh.vertices.end(), {near(a), near(b), far(b), near(a), far(b), far(a)});
  };
  constexpr int kRays = 4 * (kSteps + 1);
  for (int i = 0; i < kRays; ++i) {
    // The remainder joins ray 35 to ray 0 and closes the ring.
    Ray a = ray(i), b = ray((i + 1) % kRays);
    quad(a, b, 0, kSoft, clear);
    quad(a, b, kSoft, kFar, dim.color);
  }
}

}  // namespace Vexa::Scenes::Tutorial::GuideSystem::UI
