/*
 * Hooks a glow onto the finish of the camera on the same node. The hook is set or removed when the
 * permission changes; when it runs, it gathers what is bright in shrinking pictures, adds them up
 * from the smallest, and lays the sum and a blurred copy over the camera's picture.
 */
#include "platform/render/glow.h"

#include "platform/core/node.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"

KNOWN(platform::Glow)

namespace platform {
namespace {

constexpr int kFirst = 4;         // the largest one's part of the picture's width
constexpr float kPeople = 0.75f;  // how little they shine

Vec2 sizeOf(const Texture& texture) { return {texture.width(), texture.height()}; }

// Makes a new target only when the size has changed, so that steady frames allocate nothing. Each
// side keeps at least one pixel.
void fit(std::shared_ptr<Texture>& texture, Vec2 size) {
  size = glm::max(glm::floor(size), Vec2(1));
  if (!texture || sizeOf(*texture) != size)
    texture = Texture::makeTarget(static_cast<int>(size.x), static_cast<int>(size.y));
}

}  // namespace

void Glow::update() {
  auto camera = component<Camera>();
  if (!camera || shines_ == allowed_) return;
  if (!allowed_) return disable();
  camera->setFinish({[this](const Texture& picture) { shine(picture); }, kPeople});
  shines_ = true;
}

void Glow::disable() {
  // The hook holds a pointer to this object, so it must not stay behind on the camera.
  if (auto camera = component<Camera>()) camera->setFinish({});
  shines_ = false;
  levels_ = sums_ = {};
  soft_ = softer_ = nullptr;
}

// Down a chain of ever smaller pictures, and up again; on the way up each adds its own light.
void Glow::shine(const Texture& picture) {
  static Material &bright = *new Material("shine/bright"), &smaller = *new Material("shine/smaller"),
                  &larger = *new Material("shine/larger"), &behind = *new Material("shine/behind"),
                  &finished = *new Material("shine/finished");
  bright.set("cutoff", cutoff_);
  const Texture* from = &picture;
  // A picture of 1334 by 750 gives levels of 333 by 187, 166 by 93, 83 by 46 and 41 by 23.
  for (auto& level : levels_) {
    bool isFirst = from == &picture;
    fit(level, sizeOf(*from) / static_cast<float>(isFirst ? kFirst : 2));
    Material& material = isFirst ? bright : smaller;
    // About one pixel of the source in texture coordinates: a quarter of a pixel here when the
    // source is four times as large, half of one when it is twice as large.
    material.set("reach", Vec2(isFirst ? 0.25f : 0.5f) / sizeOf(*level));
    Renderer::pass(*from, material, level.get());
    from = level.get();
  }
  // Runs through 2, 1 and 0. The smallest level has no sum of its own; it is the first to be
  // enlarged.
  for (std::size_t i = kLevels - 1; i-- > 0;) {
    fit(sums_[i], sizeOf(*levels_[i]));
    larger.set("own", levels_[i]);
    larger.set("reach", Vec2(1) / sizeOf(*from));
    Renderer::pass(*from, larger, sums_[i].get());
    from = sums_[i].get();
  }
  if (blur_ > 0) {
    from = &picture;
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
  Renderer::pass(picture, finished);
}

}  // namespace platform
