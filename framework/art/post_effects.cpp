/*
 * Renders a camera's picture into a texture, makes a smaller, softened copy of it and joins the
 * two on the screen with one last shader. Both components listen to Camera::afterDrawing, which
 * reports other cameras too, so each picks out its own by the node. The effects' camera has to
 * draw first: its callback fills the soft copy, and the final blit's callback then calls show()
 * for the camera it sits on. One material serves all the passes, so the textures bound in awake
 * stay bound for the last one.
 */
#include "framework/art/post_effects.h"

#include "platform/render/renderer.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"

KNOWN(IOSPostEffects)
KNOWN(IOSPostEffectsFinalBlit)

using platform::Camera;
using platform::Renderer;
using platform::Vec2;

namespace {

constexpr float kHighest = 1000;

// Sides are cut to whole pixels before the division and never fall below 1: a length of 5 with
// divisor 8 gives 1, not 0.
std::shared_ptr<platform::Texture> target(Vec2 size, int divisor = 1, bool depth = false) {
  auto side = [divisor](float length) { return std::max(1, static_cast<int>(length) / divisor); };
  return platform::Texture::makeTarget(side(size.x), side(size.y), depth);
}

}  // namespace

PostEffectHooks& postEffectHooks() {
  static PostEffectHooks hooks;
  return hooks;
}

// A screen higher than 1000 is brought down to that height in proportion: 2000 x 1500 becomes 1333
// x 1000. At a scale of 0.5 the camera then gets 666 x 500, and the default capture of 512 x 512
// becomes 256 x 256.
IOSPostEffects::Sizes IOSPostEffects::sizes(Vec2 screen) const {
  if (screen.y > kHighest) screen = {std::trunc(screen.x / screen.y * kHighest), kHighest};
  Vec2 capture(CaptureBufferWidth, SquareLowerDownSampleBuffers ? CaptureBufferWidth : CaptureBufferHeight);
  double scale = postEffectHooks().performanceScale();
  return {glm::trunc(glm::dvec2(screen) * scale), glm::trunc(glm::dvec2(capture) * scale)};
}

void IOSPostEffects::awake() {
  auto camera = component<Camera>();
  if (!camera) return platform::Log::error("post effects without a camera: " + node().path());
  auto [picture, capture] = sizes(platform::Window::drawnSize());
  cameraRenderTexture = target(picture, 1, true);
  customGrabRenderTextureD = target(picture, 2);
  // The cheap copy goes straight from the picture to D, so B and C stay null. cheapPostEffects
  // must not be turned off after this, because makeSoftCopy would then need them.
  if (!cheapPostEffects) {
    customGrabRenderTextureB = target(capture, 2);
    customGrabRenderTextureC = target(capture, 4);
  }
  // All is as far as the camera sees until somebody draws the distances.
  platform::Material::setGlobal("_CameraDepthTexture2", Texture());
  cameraBlitMat.set("_BlurTexA", customGrabRenderTextureB);
  cameraBlitMat.set("_BlurTexD", customGrabRenderTextureD);
  camera->setTarget(cameraRenderTexture);
}

void IOSPostEffects::enable() {
  postEffectHooks().enableClearCamera(false);
  listener_ = Camera::afterDrawing().add({this, [this](Camera& drawn) {
                                            if (&drawn.node() == &node() && UseIOSPostEffects) makeSoftCopy();
                                          }});
}

void IOSPostEffects::disable() {
  Camera::afterDrawing().remove(listener_);
  postEffectHooks().enableClearCamera(true);
}

void IOSPostEffects::destroy() {
  if (auto camera = component<Camera>()) camera->setTarget(nullptr);
}

void IOSPostEffects::draw(const Texture& from, const char* shader, const Texture& into) {
  cameraBlitMat.setShader(shader);
  // Three quarters of a target pixel in texture coordinates, about 0.0029 for a side of 256.
  // Without a target `reach` keeps its last value.
  if (into) cameraBlitMat.set("reach", Vec2(0.75f) / Vec2(into->width(), into->height()));
  Renderer::pass(*from, cameraBlitMat, into.get());
}

void IOSPostEffects::makeSoftCopy() {
  if (cheapPostEffects) return draw(cameraRenderTexture, "post/shrink", customGrabRenderTextureD);
  // With the default sizes and a scale of 1 this goes through 256 x 256 and 128 x 128, then into D
  // at half the picture's size.
  draw(cameraRenderTexture, "post/shrink", customGrabRenderTextureB);
  draw(customGrabRenderTextureB, "post/shrink", customGrabRenderTextureC);
  draw(customGrabRenderTextureC, "post/gather", customGrabRenderTextureD);
}

void IOSPostEffects::show() {
  if (!cameraRenderTexture) return;
  if (!UseIOSPostEffects || !isActive()) return draw(cameraRenderTexture, "ui");
  float range = component<Camera>()->far();
  // Without a focus node the focus lies at the far end, so _DepthFar is 1 and the aperture is 0. A
  // node 25 away with a range of 100 gives 0.25.
  float focus = focusTransform ? glm::distance(node().position(), focusTransform->position()) : range;
  cameraBlitMat.set("_BloomCutoff", bloomCutoff);
  cameraBlitMat.set("_BloomStrength", bloomStrength);
  cameraBlitMat.set("_DOFApature", focusTransform ? DOFApature : 0);
  cameraBlitMat.set("_DepthFar", focus / range);
  cameraBlitMat.set("_Filter", Filter);
  cameraBlitMat.set("_Weight", UseFilter ? Weight : 0);
  draw(cameraRenderTexture, "post/final");
}

void IOSPostEffectsFinalBlit::start() {
  if (iOSPostEffects) return;
  if (auto main = Camera::main()) iOSPostEffects = main->component<IOSPostEffects>();
}

void IOSPostEffectsFinalBlit::enable() {
  listener_ = Camera::afterDrawing().add({this, [this](Camera& camera) {
                                            if (&camera.node() == &node() && iOSPostEffects)
                                              iOSPostEffects->show();
                                          }});
}

void IOSPostEffectsFinalBlit::disable() { Camera::afterDrawing().remove(listener_); }
