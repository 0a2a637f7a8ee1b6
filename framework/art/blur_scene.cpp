/*
 * Draws a camera's picture into a multisampled texture, derives a blurred copy and a glow from it,
 * and composes the result into the camera's former target or onto the screen. setUp makes the
 * textures and records two lists of steps once. Each frame drawn first redraws the scene for the
 * glow through a second camera, then runs both lists. The recorded steps hold their textures, so
 * these must exist before recording, and blur is recorded and run before bloom, which reads the
 * blurred texture. tearDown gives everything back, after which setUp may start anew.
 */
#include "framework/art/blur_scene.h"

#include "platform/render/renderer.h"
#include "platform/render/window.h"

KNOWN(Tovik::Common::FX::BlurScene)

namespace Tovik::Common::FX {

using platform::Camera;
using platform::Material;
using platform::Renderer;
using platform::Vec2;
using platform::Vec4;
using Size = BlurScene::Size;

namespace {

constexpr int kMiddleHeight = 1136, kLowHeight = 852, kSamples = 4;

// Rounds to the nearest whole number and then up to an even one: 4 stays 4, since 5 & ~1 is 4, and
// 5 becomes 6.
int even(float length) { return (static_cast<int>(std::lround(length)) + 1) & ~1; }

// Keeps the shape while limiting the height. Middle turns a camera of 1080 x 2340 into 810 x 1756,
// and the limit of 1136 makes that 524 x 1136. A width scaled here is only rounded, not made even.
Size atMost(Size size, int height) {
  if (size.height <= height) return size;
  auto width = static_cast<float>(height) / static_cast<float>(size.height) * static_cast<float>(size.width);
  return {static_cast<int>(std::lround(width)), height};
}

std::shared_ptr<platform::Texture> target(Size size, bool depth = false, int samples = 1) {
  return platform::Texture::makeTarget(size.width, size.height, depth, samples);
}

// Half a texel to each side.
Vec4 offsetsOf(const platform::Texture& texture) {
  // A texture of 200 x 400 gives (0.0025, 0.00125, -0.0025, -0.00125).
  Vec2 half = Vec2(0.5f) / Vec2(texture.width(), texture.height());
  return {half, -half};
}

}  // namespace

// ---------------------------------------------------------------- sizes

Size BlurScene::mainSize(Resolution resolution, Vec2 camera) {
  switch (resolution) {
    case Resolution::Low:
      return atMost({even(std::floor(camera.x / 2)), even(std::floor(camera.y / 2))}, kLowHeight);
    case Resolution::Middle: return atMost({even(camera.x * 0.75f), even(camera.y * 0.75f)}, kMiddleHeight);
    // Default and High both end here, at the camera's full size without a height limit.
    default: return {even(camera.x), even(camera.y)};
  }
}

// Limits the longer side, lets the other follow in whole numbers, then halves by resolution. A
// main size of 1080 x 2340 becomes 524 x 1136 for Default, 262 x 568 for Middle and High, and 131
// x 284 for Low.
Size BlurScene::bloomSize(Resolution resolution, Size main) {
  Size size;
  if (main.height > main.width) {
    size.height = std::min(main.height, MaxBloomHeight);
    size.width = size.height * main.width / main.height;
  } else {
    size.width = std::min(main.width, MaxBloomWidth);
    // A width of 0 can reach this branch, so the divisor is kept at 1 or more.
    size.height = size.width * main.height / std::max(main.width, 1);
  }
  return size.shifted(resolution == Resolution::Low ? 2 : resolution == Resolution::Default ? 0 : 1);
}

// The first step below the blur texture; makeLevels halves on from here. For a main size of 1080 x
// 2340, Low starts at 135 x 292 and Default at 540 x 1170.
Size BlurScene::firstBlurSize(Size main) const {
  return main.shifted(blurResolution_ == Resolution::Low       ? 3
                      : blurResolution_ == Resolution::Default ? 1
                                                               : 2);
}

// ---------------------------------------------------------------- building and taking down

void BlurScene::setUp() {
  // prevQuality serves as the mark that all is set up. update calls this every frame, so the check
  // keeps repeated calls cheap, and a camera that is missing at first is looked for again.
  if (prevQuality != Quality::Invalid) return;
  camera_ = component<Camera>();
  if (!camera_) return;
  prevQuality = Quality::High;
  // Must be read before the camera is pointed at mainColorBuffer_ below: it gives the size,
  // receives the composed picture and is handed back in tearDown.
  cameraTarget_ = camera_->target();
  Vec2 whole =
      cameraTarget_ ? Vec2(cameraTarget_->width(), cameraTarget_->height()) : platform::Window::drawnSize();
  mainColorBuffer_ = target(mainSize(mainResolution_, whole), true, kSamples);
  // recordBloom sets the target of the copy camera and records passes on renderTargetBlur_, so the
  // camera and the blur have to come first.
  makeCopyCamera();
  recordBlur();
  recordBloom();
  camera_->setTarget(mainColorBuffer_);
  // The listener hears of all cameras, and drawn picks out its two. It holds this object's
  // address, so tearDown has to remove it.
  listener_ = Camera::afterDrawing().add({this, [this](Camera& camera) { drawn(camera); }});
}

// Copies the settings once. Only the field of view is followed later, in lateUpdate.
void BlurScene::makeCopyCamera() {
  auto child = platform::Node::create("MainRender", &node());
  cameraForMainRender_ = child->add<Camera>();
  Camera& copy = *cameraForMainRender_;
  copy.setEnabled(false);  // it draws only when it is told to
  copy.setOrthographic(camera_->orthographic());
  copy.setHalfHeight(camera_->halfHeight());
  copy.setRange(camera_->near(), camera_->far());
  copy.setCullingMask(camera_->cullingMask());
  copy.setViewport(camera_->viewport());
  copy.setDepth(camera_->depth() + 1);
  // drawn has already cleared the glow texture and put the scene's depth into it; a clear by this
  // camera would undo that.
  copy.setClear(Camera::Clear::None);
  copy.setBackground({0, 0, 0, 0});
}

void BlurScene::tearDown() {
  // A disable before any camera was found, or a second one, has nothing to undo.
  if (prevQuality == Quality::Invalid) return;
  prevQuality = Quality::Invalid;
  Camera::afterDrawing().remove(listener_);
  if (camera_) camera_->setTarget(std::exchange(cameraTarget_, nullptr));
  if (cameraForMainRender_) cameraForMainRender_->node().remove();
  // The recorded steps share ownership of the textures, so the lists must be emptied before the
  // textures can go.
  commandBufferBlur_.steps.clear();
  commandBufferBloom_.steps.clear();
  mainColorBuffer_ = renderTargetBlur_ = renderTargetBloom_ = nullptr;
  for (const char* name : {UniformNameBlurTexture, UniformNameScreenCopyTexture, "_Bloom"})
    Material::setGlobal(name, Texture());
  camera_ = cameraForMainRender_ = nullptr;
}

// ---------------------------------------------------------------- each frame

void BlurScene::lateUpdate() {
  if (cameraForMainRender_) cameraForMainRender_->setFieldOfView(camera_->fieldOfView());
}

// Runs twice in a frame: the scene's camera starts the redraw, and when the copy camera has drawn,
// the second branch runs the lists. Both need the textures made in setUp.
void BlurScene::drawn(Camera& camera) {
  if (&camera == camera_.get()) {
    Renderer::clear(*renderTargetBloom_);
    // Copied after the clear, so that the redraw starts from the depth the scene has left.
    Renderer::copyDepth(*mainColorBuffer_, *renderTargetBloom_);
    Renderer::redraw(camera, *cameraForMainRender_, shaderReplacement_);
  } else if (&camera == cameraForMainRender_.get()) {
    commandBufferBlur_.run();
    commandBufferBloom_.run();
  }
}

// ---------------------------------------------------------------- recording

Material BlurScene::material(Pass which) const {
  // Indexed by the value of Pass, so the order must match the enum. Two pairs of passes share a
  // shader: FirstShrink loads "shrink" and SpreadBlur loads "spread".
  constexpr const char* kShaders[] = {"shrink", "spread", "threshold", "compose",
                                      "spread", "copy",   "merge",     "shrink"};
  return Material(shaderBlurDual_ + "/" + kShaders[static_cast<int>(which)]);
}

void BlurScene::pass(CommandList& list, Pass which, const Texture& from, const Texture& into) const {
  // Captures by value: the material is made once, while recording, and the textures live as long
  // as the step. The source must not be null, as it is dereferenced when the step runs.
  list.steps.emplace_back(
      [from, into, painted = material(which)] { Renderer::pass(*from, painted, into.get()); });
}

void BlurScene::global(CommandList& list, const char* name, Material::Value value) {
  // Only the pointer to the name is kept, so it must outlive the list, as literals and the class
  // constants do.
  list.steps.emplace_back([name, value = std::move(value)] { Material::setGlobal(name, value); });
}

std::vector<BlurScene::Texture> BlurScene::makeLevels(Size first, int count) {
  std::vector<Texture> levels;
  // Level 0 has the size given and each next one half of it, never less than 1 pixel a side.
  for (int i = 0; i < count; ++i) levels.push_back(target(first.shifted(i)));
  return levels;
}

// Down a chain of ever smaller pictures and up again.
void BlurScene::recordBlur() {
  Size main{mainColorBuffer_->width(), mainColorBuffer_->height()};
  CommandList& list = commandBufferBlur_;
  renderTargetBlur_ = target(main.shifted(2));
  // Three iterations make two levels, since the step into renderTargetBlur_ counts as the first.
  // There is at least one level, so levels[0] below exists.
  auto levels = makeLevels(firstBlurSize(main), std::max(blurIterations_ - 1, 1));
  Pass up = blurIterations_ < 2 ? Pass::Spread : Pass::SpreadBlur;

  global(list, "offsets", offsetsOf(*renderTargetBlur_));
  pass(list, Pass::FirstShrink, mainColorBuffer_, renderTargetBlur_);
  Texture from = renderTargetBlur_;
  for (auto& level : levels) {
    global(list, "offsets", offsetsOf(*level));
    // exchange hands over the previous picture as the source and makes this level the source of
    // the next round.
    pass(list, Pass::Shrink, std::exchange(from, level), level);
  }
  // Goes from the smallest level up and stops at index 1. With two levels only levels[1] into
  // levels[0] is recorded; with one, nothing is.
  for (std::size_t i = levels.size(); --i > 0;) {
    global(list, "offsets", offsetsOf(*levels[i]));
    pass(list, up, levels[i], levels[i - 1]);
  }
  global(list, "offsets", offsetsOf(*renderTargetBlur_));
  pass(list, up, levels[0], renderTargetBlur_);
  global(list, UniformNameBlurTexture, renderTargetBlur_);
  global(list, UniformNameScreenCopyTexture, mainColorBuffer_);
}

void BlurScene::recordBloom() {
  Size size = bloomSize(bloomResolution_, {mainColorBuffer_->width(), mainColorBuffer_->height()});
  CommandList& list = commandBufferBloom_;
  // Needs depth of its own, because drawn copies the main picture's depth into it each frame.
  renderTargetBloom_ = target(size, true);
  cameraForMainRender_->setTarget(renderTargetBloom_);
  auto levels = makeLevels(size, std::max(bloomBlurIterations_, 1));

  global(list, "parameter", Vec4(bloomThreshold_, bloomIntensity_ * 2, 0, 0));
  // The bright parts go into a level of the same size as the glow texture; the levels after it
  // only shrink from there. Three iterations record two passes down and two up.
  pass(list, Pass::Threshold, renderTargetBloom_, levels[0]);
  for (std::size_t i = 1; i < levels.size(); ++i) {
    global(list, "offsets", offsetsOf(*levels[i]));
    pass(list, Pass::Shrink, levels[i - 1], levels[i]);
  }
  for (std::size_t i = levels.size(); --i > 0;) {
    global(list, "offsets", offsetsOf(*levels[i]));
    pass(list, Pass::Spread, levels[i], levels[i - 1]);
  }
  pass(list, Pass::WriteBack, levels[0], renderTargetBloom_);
  global(list, "_Bloom", renderTargetBloom_);
  // The soft picture glows as well.
  pass(list, Pass::Merge, renderTargetBlur_, levels[0]);
  // levels[0] is free again once the glow is written back, so it holds the merged picture for a
  // moment and no second texture of that size is needed.
  pass(list, Pass::WriteBack, levels[0], renderTargetBlur_);
  // Comes last, when blur and glow are finished. The target is captured as setUp found it, and
  // null leads to the screen.
  list.steps.emplace_back(
      [from = mainColorBuffer_, into = cameraTarget_, composed = material(Pass::Compose)] {
        if (into)
          Renderer::pass(*from, composed, into.get());
        else
          Renderer::show(*from, composed);
      });
}

}  // namespace Tovik::Common::FX
