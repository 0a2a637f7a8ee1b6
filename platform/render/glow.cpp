#include "platform/render/glow.h"

#include "platform/core/node.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"

KNOWN(platform::Glow)

namespace platform {
namespace {

constexpr int kFirst = 4;  // the largest one's part of the picture's width

Vec2 sizeOf(const Texture& texture) { return {texture.width(), texture.height()}; }

void fit(std::shared_ptr<Texture>& texture, Vec2 size) {
  size = glm::max(glm::floor(size), Vec2(1));
  if (!texture || sizeOf(*texture) != size)
    texture = Texture::makeTarget(static_cast<int>(size.x), static_cast<int>(size.y));
}

}  // namespace

void Glow::enable() {
  auto camera = component<Camera>();
  if (!camera || camera->target() || !allowed_) return;
  takePicture();
  // What has a texture of its own is drawn before all that the screen gets: this one shows it when its time has come.
  if (!shown_) shown_ = Node::create("shown", &node())->add<Camera>();
  shown_->setDepth(camera->depth());
  shown_->setClear(Camera::Clear::None);
  shown_->setCullingMask(0);
  listener_ = Camera::beforeDrawing().add({this, [this](Camera& drawn) {
                                             if (component<Camera>()->target() != picture_) return;
                                             if (&drawn.node() == &node()) Renderer::setMatte(0.75f);
                                             if (&drawn == shown_.get()) shine();
                                           }});
}

void Glow::takePicture() {
  constexpr int kSamples = 4;
  static std::weak_ptr<Texture> shared;
  Vec2 size = glm::floor(Window::drawnSize());
  picture_ = shared.lock();
  if (!picture_ || sizeOf(*picture_) != size)
    shared = picture_ = Texture::makeTarget(static_cast<int>(size.x), static_cast<int>(size.y), true, kSamples);
  component<Camera>()->setTarget(picture_);
}

void Glow::update() {
  if (picture_ && component<Camera>()->target() == picture_) takePicture();
}

void Glow::disable() {
  Camera::beforeDrawing().remove(listener_);
  if (auto camera = component<Camera>(); camera && picture_ && camera->target() == picture_) camera->setTarget(nullptr);
}

// Down a chain of ever smaller pictures, and up again; on the way up each adds its own light.
void Glow::shine() {
  static Material &bright = *new Material("shine/bright"), &smaller = *new Material("shine/smaller"),
                  &larger = *new Material("shine/larger"), &behind = *new Material("shine/behind"),
                  &finished = *new Material("shine/finished");
  bright.set("cutoff", cutoff_);
  const Texture* from = picture_.get();
  for (auto& level : levels_) {
    bool isFirst = from == picture_.get();
    fit(level, sizeOf(*from) / static_cast<float>(isFirst ? kFirst : 2));
    Material& material = isFirst ? bright : smaller;
    material.set("reach", Vec2(isFirst ? 0.25f : 0.5f) / sizeOf(*level));
    Renderer::pass(*from, material, level.get());
    from = level.get();
  }
  for (std::size_t i = kLevels - 1; i-- > 0;) {
    fit(sums_[i], sizeOf(*levels_[i]));
    larger.set("own", levels_[i]);
    larger.set("reach", Vec2(1) / sizeOf(*from));
    Renderer::pass(*from, larger, sums_[i].get());
    from = sums_[i].get();
  }
  if (blur_ > 0) {
    from = picture_.get();
    for (auto* copy : {&soft_, &softer_}) {
      fit(*copy, sizeOf(*from) / (copy == &soft_ ? 4.f : 2.f));
      behind.set("reach", Vec2(copy == &soft_ ? 0.3f : 0.7f) / sizeOf(**copy));
      Renderer::pass(*from, behind, copy->get());
      from = copy->get();
    }
  }
  finished.set("soft", softer_);
  finished.set("blur", blur_);
  finished.set("glow", sums_[0]);
  finished.set("strength", strength_);
  finished.set("corners", corners_);
  Renderer::show(*picture_, finished);
}

}  // namespace platform
