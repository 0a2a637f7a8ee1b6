/*
 * Draws a flat square that follows another object in x and z, just above the ground, and shrinks
 * as that object rises. lateUpdate moves and scales the node; drawBody and tellReach take place
 * and size from its matrix.
 */
#include "platform/models/blob_shadow.h"

#include "platform/render/material.h"
#include "platform/render/renderer.h"

KNOWN(platform::BlobShadow)

namespace platform {
namespace {

constexpr float kAboveGround = 0.002f, kFadesBy = 0.3f;

}  // namespace

BlobShadow::BlobShadow() {
  setTouchable(false);
  last_ = true;  // the figure has moved
}

void BlobShadow::lateUpdate() {
  if (!under_ || !node().parent()) return;
  Vec3 place = node().parent()->toLocal(under_->position());
  if (ground_ < 0) ground_ = place.y;
  float height = std::max(place.y - ground_, 0.f);
  node().setLocalPosition({place.x, kAboveGround, place.z});
  // At 0.15 above the height at rest the scale is 1 - 0.15 / 0.3 = 0.5; from 0.3 on it is 0.
  node().setLocalScale(Vec3(std::clamp(1 - height / kFadesBy, 0.f, 1.f)));
}

// All that follow one another are one call.
void BlobShadow::drawBody(Pass pass, const Camera&) {
  if (pass != Pass::SeeThrough) return;
  static const Material& material = *new Material("blob");
  std::uint32_t color = packColor(shade_);
  auto corner = [&](float x, float z) {
    return Vertex{node().toWorld({x * size_, 0, z * size_}), {x, z}, color};
  };
  const Vertex corners[] = {corner(-1, -1), corner(1, -1), corner(1, 1),
                            corner(1, 1),   corner(-1, 1), corner(-1, -1)};
  Renderer::draw(nullptr, &material, corners);
}

void BlobShadow::tellReach(std::vector<Vec4>& places) const {
  // A corner is about 1.41 * size_ from the middle, so 1.5 covers it.
  places.push_back(Vec4(node().position(), size_ * 1.5f * glm::length(Vec3(node().matrix()[0]))));
}

}  // namespace platform
