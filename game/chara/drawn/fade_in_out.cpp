/*
 * Turns a stored opacity into what is seen. SetOpacity only keeps the number; update() acts on it:
 * below 1 the model is moved off the stage before its own camera, strictly between 0 and 1 a
 * texture takes the film and the picture shows it, and at 1 the model is back in its place.
 * awake() makes the camera and picture that the other methods use and takes a height from a set
 * shared by all instances, which destroy() gives back.
 */
#include "game/chara/drawn/fade_in_out.h"

#include <set>

#include "game/chara/camera/camera_low_resolution.h"
#include "game/chara/drawn/model_opacity.h"
#include "platform/animation/animator.h"
#include "platform/render/material.h"

KNOWN(VexaFadeInOut)

using platform::Node;
using platform::Vec3;

namespace {

std::set<int> taken;  // the heights at which somebody is filmed

// A mirrored model has a negative scale, hence the absolute values.
float larger(Vec3 scale) { return std::max(std::abs(scale.x), std::abs(scale.y)); }

}  // namespace

int VexaFadeInOut::Live2D_Count() { return static_cast<int>(taken.size()); }

void VexaFadeInOut::awake() {
  // Takes the lowest free number, so that no two models get into each other's film: with 1 and 3
  // taken it gets 2, and transY() is 120.
  for (place_ = 1; !taken.insert(place_).second;) ++place_;
  // Hangs beside the model, not below it, so it stays on the stage when the model is moved away.
  Live2D_Quad = Node::create(node().name() + "_Quad", node().parent());
  Live2D_Quad->setLayer(node().layer());
  Quad_render = Live2D_Quad->add<FlatPicture>();
  Quad_render->setMaterial(std::make_shared<platform::Material>("effect"));
  bkup = node().localPosition();
  Live2D_Quad->setLocalPosition(bkup);
  // The camera takes in 1.1 times the model, so the picture must be larger by the same factor to
  // show it in its true size. x is made positive because the film already shows a mirrored model
  // mirrored.
  renTexScale = node().localScale() * camScale;
  renTexScale.x = std::abs(renTexScale.x);

  Live2D_Cam = Node::create("Live2D Camera " + node().name());
  live2DRenderCamera = Live2D_Cam->add<platform::Camera>();
  live2DRenderCamera->setBackground({0, 0, 0, 0});
  live2DRenderCamera->setDepth(2);
  live2DRenderCamera->setEnabled(false);
  ShowRenderTexture(false);
  ResetViewportSpaceScale(true);
}

void VexaFadeInOut::ResetModel() {
  node().setLocalPosition(bkup);
  isAway_ = false;
  if (auto animator = component<platform::Animator>()) animator->setEnabled(true);
}

std::shared_ptr<platform::Texture> VexaFadeInOut::GetRenderTexture() const {
  int side = VexaCameraLowResolution::GetPerformance() ? renderSize : 440;
  return platform::Texture::makeTarget(side, side, true);
}

void VexaFadeInOut::ReleaseRenderTexture() {
  if (!renderTex) return;
  renderTex = nullptr;
  live2DRenderCamera->setTarget(nullptr);
  live2DRenderCamera->setEnabled(false);
  Quad_render->setTexture(nullptr);
}

// Off the stage, before its own camera.
void VexaFadeInOut::place() {
  Vec3 there(0, transY() + bkup.y, 0);
  node().setPosition(there);
  Live2D_Cam->setPosition(there - Vec3(0, 0, 10));
  // A scale of 2 gives a half height of 1.1, so a view 2.2 high.
  live2DRenderCamera->setHalfHeight(larger(node().scale()) * 0.5f * camScale);
  isAway_ = true;
}

void VexaFadeInOut::update() {
  if (!Live2D_Quad) return;
  RescaleZoom();
  // A texture is held only during the fade itself; the small margins catch values that are 0 or 1
  // but for rounding.
  if (!node().activeInTree() || opacity > 0.999999f || opacity < 0.000001f) {
    ReleaseRenderTexture();
  } else if (!renderTex) {
    renderTex = GetRenderTexture();
    Quad_render->setTexture(renderTex);
    live2DRenderCamera->setTarget(renderTex);
  }
  if (opacity < 1) {
    // bkup_opacity is that of the last update. At 0 or 1 a fade may just be starting, so the
    // shader values are forced anew; later steps keep them.
    if (bkup_opacity == 0 || bkup_opacity == 1) SetViewportSpaceScale(true);
    place();
    StartRenderingTexture();
    Live2D_Quad->setLocalScale(renTexScale);
    Quad_render->setColor({1, 1, 1, opacity});
    Quad_render->material()->set(kModelOpacity, 1.0f);
    // At opacity 0 there is no texture, so the picture is hidden while the model stands away:
    // nothing is seen on the stage.
    ShowRenderTexture(renderTex != nullptr);
  } else {
    ResetViewportSpaceScale(false);
    // Only on the way back; at full opacity, a reset in each frame would undo any later move of
    // the model.
    if (isAway_) ResetModel();
    StopRenderingTexture();
    ShowRenderTexture(false);
  }
  bkup_opacity = opacity;
}

// ---------------------------------------------------------------- what the shaders know of the screen

void VexaFadeInOut::setOnParts(float scaleX, float offsetX, float scaleY, float offsetY) {
  for (auto& part : node().componentsBelow<platform::Graphic>(true))
    if (auto& material = part->material()) {
      material->set("_ViewportScale", scaleX);
      material->set("_ViewportOffset", offsetX);
      material->set("_ViewportScaleY", scaleY);
      material->set("_ViewportOffsetY", offsetY);
    }
}

void VexaFadeInOut::SetViewportSpaceScale(bool force) {
  if (m_viewScaleEnable && !force) return;
  auto seen = Node::any("DramaCamera");
  auto camera = seen ? seen->component<platform::Camera>() : platform::Camera::main();
  if (!camera || !node().parent()) return;
  float half = live2DRenderCamera->halfHeight();
  // The difference of two points gives a size free of the camera's own position.
  Vec3 view = camera->worldToViewport(node().parent()->localPosition()),
       size = camera->worldToViewport({2 * half, 2 * half, 0}) - camera->worldToViewport(Vec3(0));
  // Scale and offset give the film's span on the screen: a centre of 0.5 and a size of 0.4 make an
  // offset of 0.3, so it reaches from 0.3 to 0.7.
  setOnParts(size.x, view.x - size.x * 0.5f, size.y, view.y - size.y * 0.5f);
  m_viewScaleEnable = true;
}

void VexaFadeInOut::ResetViewportSpaceScale(bool force) {
  if (!m_viewScaleEnable && !force) return;
  setOnParts(1, 0, 1, 0);
  m_viewScaleEnable = false;
}

// ---------------------------------------------------------------- the stage's zoom

// It is filmed in its own size, and the film takes the parent's.
void VexaFadeInOut::zoom() {
  // The parent's scale, from x alone. With 2 above and an original of 1, the local scale becomes
  // 0.5 and the model is filmed at 1. A local scale of 0 gives no finite number and changes
  // nothing.
  float above = node().scale().x / node().localScale().x;
  if (above != 0 && std::isfinite(above)) node().setLocalScale(originalScale / above);
}

void VexaFadeInOut::RescaleZoom() {
  if (opacity > 0 && opacity < 1) {
    // Kept only on the first step of a fade, before zoom() overwrites it.
    if (!std::exchange(enableZoomFade, true)) originalScale = node().localScale();
    zoom();
  } else if (std::exchange(enableZoomFade, false)) {
    node().setLocalScale(originalScale);
  }
}

// Camera and picture are nodes of their own and don't go out with this one.
void VexaFadeInOut::disable() {
  if (live2DRenderCamera) live2DRenderCamera->setEnabled(false);
  if (Live2D_Quad) ShowRenderTexture(false);
}

void VexaFadeInOut::destroy() {
  // Comes first, as it still uses the camera and the picture.
  ReleaseRenderTexture();
  if (Live2D_Cam) Live2D_Cam->remove();
  if (Live2D_Quad) Live2D_Quad->remove();
  taken.erase(place_);
}
