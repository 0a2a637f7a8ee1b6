/*
 * Builds the mesh of paper ribbons anew from the time, the eye and the opacity of the object's
 * CanvasGroup. populate() turns opacity into how far they are torn and calls add() for each
 * ribbon, which lays two strips of quads that meet where it will break. No state is kept between
 * frames: what differs between ribbons comes from random(), so a ribbon keeps its shape.
 */
#include "platform/models/ribbons.h"

#include "platform/core/clock.h"
#include "platform/render/camera.h"
#include "platform/ui/canvas.h"

KNOWN(platform::Ribbons)

namespace platform {
namespace {

constexpr int kPieces = 18;

// Of each ribbon its own, always the same.
float random(int index, int what) {
  float value =
      std::sin(static_cast<float>(index) * 12.9898f + static_cast<float>(what) * 78.233f) * 43758.5453f;
  return value - std::floor(value);
}

}  // namespace

Ribbons::Ribbons() { setTouchable(false); }

void Ribbons::populate(Mesh& mesh) {
  auto group = component<CanvasGroup>();
  float torn = group ? 1 - group->alpha() : 0;
  Vec3 eye = node().toLocal(Camera::viewerOf(node().layer()));
  for (int i = 0; i < ribbons_; ++i) add(mesh, i, torn, Clock::time(), eye);
}

void Ribbons::add(Mesh& mesh, int index, float torn, double seconds, Vec3 eye) const {
  constexpr float kFalls = 3.2f, kSpreads = 1.7f, kWide = 0.028f;
  // The seconds wrap at 1000 before they become a float, which would grow too coarse for smooth
  // waves.
  auto now = static_cast<float>(std::fmod(seconds, 1000.));
  // Spreads the ribbons evenly from -1 to 1. A single one stands in the middle, which also avoids
  // a division by zero.
  float side = ribbons_ > 1 ? 2.f * static_cast<float>(index) / static_cast<float>(ribbons_ - 1) - 1 : 0;
  float own = random(index, 1), breaks = 0.35f + 0.3f * random(index, 2);
  Vec3 from(side * width_ / 2 + 0.2f * (own - 0.5f), 0.25f * (random(index, 3) - 0.5f), 0);
  Vec3 to = Vec3(side * width_ / 2 * kSpreads + 1.2f * (random(index, 4) - 0.5f),
                 0.4f * (random(index, 5) - 0.5f), 0) +
            reach_ * (0.85f + 0.3f * own);
  Color color = colors_.empty() ? this->color() : colors_[static_cast<std::size_t>(index) % colors_.size()];
  std::uint32_t packed = packColor(color);

  auto at = [&](float share, bool isFirst) {
    // 0 at the end that is held, so that end stays in place however far the ribbon has torn.
    float loose = isFirst ? share / breaks : (1 - share) / (1 - breaks);  // 1 where it has torn
    Vec3 place = glm::mix(from, to, share);
    // 4 * share * (1 - share) is 0 at both ends and 1 in the middle, so sag and wind leave the
    // ends fixed.
    place.y -= slack_ * (0.6f + 0.8f * own) * 4 * share * (1 - share);
    place.x += 0.06f * std::sin(now * 1.9f + share * 7 + own * 20) * 4 * share * (1 - share);
    place.y += 0.04f * std::sin(now * 2.7f + share * 11 + own * 31) * 4 * share * (1 - share);
    if (torn <= 0) return place;
    place = glm::mix(place, isFirst ? from : to, 0.75f * torn * loose);  // it springs back
    place.y -= kFalls * torn * torn * loose;
    place.x += 0.25f * torn * loose * std::sin(share * 25 + own * 9);
    return place;
  };
  // The two halves are one ribbon until they tear.
  for (bool isFirst : {true, false}) {
    float begin = isFirst ? 0 : breaks, end = isFirst ? breaks : 1;
    Vec3 before(0), across(0);
    for (int i = 0; i <= kPieces / 2; ++i) {
      float share = glm::mix(begin, end, static_cast<float>(i) / (kPieces / 2));
      Vec3 place = at(share, isFirst), along = at(share + 0.01f, isFirst) - place;
      // It is twisted, so its edge is seen now and then.
      float wide = kWide * (0.35f + 0.65f * std::abs(std::sin(share * 15 + own * 40 + now * 0.8f)));
      // At right angles to the ribbon and to the line of sight, so its width faces the viewer. The
      // lower bound below covers a ribbon seen end on, where the cross product vanishes.
      Vec3 edge = glm::cross(along, eye - place);
      edge *= wide / std::max(glm::length(edge), 1e-5f);
      if (i > 0) {
        const Vertex corners[] = {{before - across, {}, packed},
                                  {before + across, {}, packed},
                                  {place + edge, {}, packed},
                                  {place - edge, {}, packed}};
        for (int corner : {0, 1, 2, 2, 3, 0}) mesh.vertices.push_back(corners[corner]);
      }
      before = place, across = edge;
    }
  }
}

}  // namespace platform
