#include "platform/render/blur.h"

#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"

KNOWN(platform::Blur)

namespace platform {
namespace {

constexpr int kShrink = 4;

const Drawer kAfterAll(1000, [](const Camera& camera) {
  if (auto blur = camera.component<Blur>(); blur && blur->isActive() && blur->size() > 0) blur->soften();
});

}  // namespace

// Each pass reads one small copy and fills the other, first from side to side, then up and down.
void Blur::soften() {
  static Material& material = *new Material("soften");
  Renderer::copyDrawn(copy_, kShrink);
  if (!other_ || other_->width() != copy_->width() || other_->height() != copy_->height())
    other_ = Texture::makeTarget(copy_->width(), copy_->height());
  for (float reach : {size_ / 4, size_ / 2}) {
    material.set("reach", Vec2(reach / static_cast<float>(copy_->width()), 0));
    Renderer::pass(*copy_, material, other_.get());
    material.set("reach", Vec2(0, reach / static_cast<float>(copy_->height())));
    Renderer::pass(*other_, material, copy_.get());
  }
  Renderer::pass(*copy_, *Material::standard());
}

}  // namespace platform
