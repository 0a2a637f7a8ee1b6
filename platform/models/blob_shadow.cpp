#include "platform/models/blob_shadow.h"

#include <cstring>

#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/shape.h"

KNOWN(platform::BlobShadow)

namespace platform {
namespace {

constexpr float kAboveGround = 0.002f, kFadesBy = 0.3f;

const Shape& square() {
  static const Shape& shape = []() -> const Shape& {
    const float corners[] = {-1, -1, 1, -1, 1, 1, -1, 1};
    std::vector<std::uint8_t> points(sizeof corners);
    std::memcpy(points.data(), corners, sizeof corners);
    return *new Shape({{2}}, std::move(points), {0, 1, 2, 2, 3, 0});
  }();
  return shape;
}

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
  node().setLocalScale(Vec3(std::clamp(1 - height / kFadesBy, 0.f, 1.f)));
}

void BlobShadow::drawBody(Pass pass, const Camera&) {
  if (pass != Pass::SeeThrough) return;
  static Material& material = []() -> Material& {
    auto& made = *new Material("blob");
    made.seeThrough = true;
    return made;
  }();
  material.set("tint", Vec4(shade_.r, shade_.g, shade_.b, shade_.a));
  material.set("size", size_);
  Mat4 rows = glm::transpose(node().matrix());
  Renderer::draw(square(), 0, material, std::span<const Vec4>(&rows[0], 3));
}

void BlobShadow::tellReach(std::vector<Vec4>& places) const {
  places.push_back(Vec4(node().position(), size_ * 1.5f * glm::length(Vec3(node().matrix()[0]))));
}

}  // namespace platform
