/*
 * Redraws the scene of another camera with distance shaders into a texture and publishes it as a
 * global for other effects. The redraw follows each drawing of the "seen" camera, and update()
 * sets the global again every frame.
 */
#include "game/chara/camera/depth_grayscale.h"

#include "game/chara/camera/camera_low_resolution.h"
#include "platform/render/renderer.h"
#include "platform/render/window.h"

KNOWN(PostProcessDepthGrayscale)

using platform::Camera;
using platform::Material;

platform::Vec2 PostProcessDepthGrayscale::bufferSize() const {
  constexpr float kHighest = 750;
  platform::Vec2 size = platform::Window::drawnSize();
  // Keeps the shape while limiting the height: 1920 by 1080 becomes 1333 by 750, and 933 by 525
  // without performance.
  if (size.y > kHighest) size = {std::trunc(size.x / size.y * kHighest), kHighest};
  return glm::trunc(size * VexaCameraLowResolution::AdvPerformanceScale());
}

void PostProcessDepthGrayscale::enable() {
  if (!m_DepthTexture) {
    auto size = bufferSize();
    m_DepthTexture = platform::Texture::makeTarget(std::max(1, static_cast<int>(size.x)),
                                                   std::max(1, static_cast<int>(size.y)), true);
  }
  auto copy = component<Camera>();
  copy->setEnabled(false);  // it draws only when it is asked to
  copy->setTarget(m_DepthTexture);
  // White stands for the far end, so places where nothing is drawn count as farthest.
  copy->setBackground({1, 1, 1, 1});
  listener_ =
      Camera::afterDrawing().add({this, [this](Camera& drawn) {
                                    if (seen && &drawn == seen.get())
                                      platform::Renderer::redraw(drawn, *component<Camera>(), repShader);
                                  }});
}

void PostProcessDepthGrayscale::disable() {
  Camera::afterDrawing().remove(listener_);
  // Takes the texture away from the effects, as no redraw refreshes it from here on.
  Material::setGlobal("_CameraDepthTexture2", std::shared_ptr<platform::Texture>());
}

void PostProcessDepthGrayscale::update() {
  Material::setGlobal("_CameraDepthTexture2", m_useBlurTexture ? m_blurTexture : m_DepthTexture);
}
