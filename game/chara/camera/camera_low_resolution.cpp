/*
 * Keeps a small render target, has the scene's cameras draw into it and, once the camera on its
 * own object has drawn, paints that picture out with the chosen look. DoIt makes the target and
 * pointCameras redirects the cameras. From then on output() runs through the afterDrawing listener
 * between enable and disable. Apart from that, fit() gives the own camera a viewport of the wanted
 * shape and repeats this when the screen size changes. The static performance switch halves the
 * target's size when it is off.
 */
#include "game/chara/camera/camera_low_resolution.h"

#include "game/common/settings.h"
#include "platform/render/renderer.h"
#include "platform/render/window.h"

KNOWN(VexaCameraLowResolution)

using platform::Camera;
using platform::Log;
using platform::Renderer;
using platform::Vec2;

// The player chooses it among the settings.
const bool kJoined =
    (Vexa::Util::UserSetting::hooks().setCameraPerformance = VexaCameraLowResolution::SetPerformance, true);

// The larger side first, whichever way the device is held.
static Vec2 screenSides() {
  Vec2 size = platform::Window::drawnSize();
  return {std::max(size.x, size.y), std::min(size.x, size.y)};
}

void CrtLook::write(platform::Material& material) const {
  material.set("_NoiseX", noiseX);
  material.set("_RGBNoise", rgbNoise);
  material.set("_SinNoiseScale", sinNoiseScale);
  material.set("_SinNoiseWidth", sinNoiseWidth);
  material.set("_SinNoiseOffset", sinNoiseOffset);
  material.set("_ScanLineSpeed", scanLineSpeed);
  material.set("_ScanLineTail", scanLineTail);
  material.set("_Offset", platform::Vec4(offset, 0, 0));
  // The time is stored with the other values, so write has to be called for each drawing or the
  // noise and scan lines stand still.
  material.set("_Time", static_cast<float>(platform::Clock::time()));
}

// ---------------------------------------------------------------- the picture

int VexaCameraLowResolution::ProperWidth() const {
  Vec2 screen = screenSides();
  float aspect = m_forceAspect ? x_aspect / y_aspect : screen.x / screen.y;
  // The width follows from the aspect and m_width. With 375 and a forced 16:9 it is 666, and 333
  // without performance, while the height goes from 375 to 187. At least 1 is kept, so the target
  // is never empty.
  return std::max(1, static_cast<int>(aspect * m_width * (m_performance ? 1 : 0.5f)));
}

int VexaCameraLowResolution::ProperHeight() const {
  return std::max(1, m_performance ? m_height : m_height / 2);
}

void VexaCameraLowResolution::DoIt() {
  // A camera set in the fields wins, then one on the parent, then the main camera.
  if (!m_cam) {
    if (auto above = node().parent()) m_cam = above->component<Camera>();
    if (!m_cam) m_cam = Camera::main();
  }
  // The old picture stays alive in this variable, because pointCameras has to recognise the
  // cameras that still draw into it.
  auto old = std::exchange(m_renderTex, makePicture());
  Log::info(std::to_string(ProperWidth()));
  Log::info(std::to_string(ProperHeight()));
  if (!m_cam) Log::info("m_cam is Null!");
  flag = false;
  pointCameras(old);
}

// All who draw the scene, and whoever else drew into the picture before. The UI stays sharp: its camera has
// the tag, too.
void VexaCameraLowResolution::pointCameras(const Picture& from) {
  // The test for a null "from" matters on the first call: without it, cameras with no target would
  // match and be drawn into the small picture as well.
  if (m_cam) m_cam->setTarget(m_renderTex);
  for (auto& camera : Camera::all())
    if (&camera->node() != &node() && ((camera->node().tag == "MainCamera" && !camera->orthographic()) ||
                                       (from && camera->target() == from)))
      camera->setTarget(m_renderTex);
}

void VexaCameraLowResolution::SetRes(float val) {
  m_width = m_height = static_cast<int>(val);
  DoIt();
}

void VexaCameraLowResolution::SetRenderTexture(const platform::Ref<platform::Node>& cam) {
  if (auto camera = cam ? cam->component<Camera>() : nullptr) camera->setTarget(m_renderTex);
}

VexaCameraLowResolution::Picture VexaCameraLowResolution::GetCaptureImage() {
  // When output goes to a texture, the finished picture is handed over and the cameras keep their
  // target. Otherwise the scene's own target is given away, so the cameras must move to the new
  // one.
  if (m_renderToTexture) return std::exchange(m_renderTexAct, makePicture());
  auto shown = std::exchange(m_renderTex, makePicture());
  pointCameras(shown);
  return shown;
}

// ---------------------------------------------------------------- the part of the screen

bool VexaCameraLowResolution::ShouldUpdateLetterbox() const { return screenSides() != currentScreen_; }

platform::Box VexaCameraLowResolution::calcAspect(float width, float height) {
  if (m_autoFit) {
    Vec2 screen = screenSides();
    width = screen.x, height = screen.y;
    float size = 1;
    // Narrow screens see more of the scene: 1.7 gives a half height of 1, 1.5 gives 1.3 and 4:3
    // gives 1.55.
    if (width / height <= 1.7f) size = ((width / height - 1.5f) * -5 + 1) * 0.3f + 1;
    if (m_cam) m_cam->setHalfHeight(size);
  }
  currentScreen_ = screenSides();
  // Below 1 the screen is too narrow for the shape. 4:3 against 16:9 gives 0.75, so the box is
  // 0.75 high and starts at 0.125. With auto fit the ratio is 1 and the box fills the screen.
  float ratio = currentScreen_.x / currentScreen_.y / (width / height);
  return ratio < 1 ? GetLetterboxRect(ratio) : GetPillarboxRect(ratio);
}

void VexaCameraLowResolution::fit() {
  auto camera = component<Camera>();
  if (camera && (m_forceAspect || m_autoFit)) camera->setViewport(calcAspect(x_aspect, y_aspect));
}

void VexaCameraLowResolution::awake() { fit(); }

void VexaCameraLowResolution::update() {
  if ((m_forceAspect || m_autoFit) && (ShouldUpdateLetterbox() || retry)) fit();
  retry = false;
  if (flag) DoIt();
}

// ---------------------------------------------------------------- what the screen gets

void VexaCameraLowResolution::enable() {
  listener_ = Camera::afterDrawing().add({this, [this](Camera& camera) {
                                            if (&camera.node() == &node()) output();
                                          }});
}

void VexaCameraLowResolution::disable() { Camera::afterDrawing().remove(listener_); }

void VexaCameraLowResolution::output() {
  if (!m_renderTex) return;
  m_mat.set("_White", m_white);
  if (m_blur > 0) {
    // Halved twice, which softens it.
    int width = std::max(1, ProperWidth() / 4), height = std::max(1, ProperHeight() / 4);
    // The two small targets are kept between frames and made again when the size has changed.
    if (!m_smallRenderTex || m_smallRenderTex->width() != width || m_smallRenderTex->height() != height) {
      m_smallRenderTex = platform::Texture::makeTarget(width, height);
      m_blurTex = platform::Texture::makeTarget(width, height);
    }
    m_mat.setShader("post/shrink");
    m_mat.set("reach", Vec2(0.75f) / Vec2(width, height));
    Renderer::pass(*m_renderTex, m_mat, m_blurTex.get());
    Renderer::pass(*m_blurTex, m_mat, m_smallRenderTex.get());
    m_mat.setShader("low/soft");
    m_mat.set("_Weight", m_blur);
    m_mat.set("_BlurTexD", m_smallRenderTex);
    return Renderer::pass(*m_renderTex, m_mat);
  }
  // The looks exclude each other: blur goes first, then the television, then the tone.
  if (m_crtFlag) {
    m_mat.setShader("low/crt");
    crt.write(m_mat);
    return Renderer::pass(*m_renderTex, m_mat);
  }
  if (m_renderToTexture && !m_renderTexAct) m_renderTexAct = makePicture();
  m_mat.setShader("low/tone");
  // The shader counts from 0: Normal 7 becomes 0, Sepia 1 and Mono 2.
  m_mat.set("_Mode",
            static_cast<float>(static_cast<int>(m_renderMode) - static_cast<int>(RenderMode::Normal)));
  Renderer::pass(*m_renderTex, m_mat, m_renderToTexture ? m_renderTexAct.get() : nullptr);
}

void VexaCameraLowResolution::destroy() {
  // Cameras that still draw into the picture are released from it before it is dropped.
  for (auto& camera : Camera::all())
    if (m_renderTex && camera->target() == m_renderTex) camera->setTarget(nullptr);
  m_renderTex = m_renderTexAct = nullptr;
}
