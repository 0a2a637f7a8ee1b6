/*
 * Holds two effects that rework a camera's finished picture and a component that renders a
 * background once. All three listen to afterDrawing while enabled and react to the camera on their
 * own object. The effects copy what was drawn and paint it back through a shader. The background
 * component instead switches its object off after the first drawing that follows its set-up.
 */
#include "game/chara/camera/screen_effects.h"

#include "game/chara/drawn/load_jpeg.h"
#include "platform/render/renderer.h"

KNOWN(VexaCRT)
KNOWN(VexaBlurController)
KNOWN(VexaBackgroundRenderer)

using platform::Camera;
using platform::Renderer;

// ---------------------------------------------------------------- the picture of a camera, changed

void VexaCRT::enable() {
  listener_ = Camera::afterDrawing().add({this, [this](Camera& drawn) {
                                            if (&drawn.node() != &node()) return;
                                            look.write(material);
                                            Renderer::copyDrawn(copy_);
                                            Renderer::pass(*copy_, material);
                                          }});
}
void VexaCRT::disable() { Camera::afterDrawing().remove(listener_); }

void VexaBlurController::enable() {
  listener_ = Camera::afterDrawing().add(
      {this, [this](Camera& drawn) {
         if (&drawn.node() != &node() || val <= 0) return;
         Renderer::copyDrawn(copy_, 2);
         platform::Vec2 size(copy_->width(), copy_->height());
         // Both textures must have the same size, because the loop swaps them.
         if (!soft_ || soft_->width() != copy_->width() || soft_->height() != copy_->height())
           soft_ = platform::Texture::makeTarget(copy_->width(), copy_->height());
         // Each round softens the last result with a wider reach: 0.75, 1.75, 2.75 and 3.75 pixels
         // for a val of 4. After the swap copy_ holds the newest picture.
         for (int i = 0; i < val; ++i) {
           material.set("reach", platform::Vec2(0.75f + static_cast<float>(i)) / size);
           Renderer::pass(*copy_, material, soft_.get());
           std::swap(copy_, soft_);
         }
         // A reach of 0 brings the result back without widening the blur further.
         material.set("reach", platform::Vec2(0));
         Renderer::pass(*copy_, material);
       }});
}
void VexaBlurController::disable() { Camera::afterDrawing().remove(listener_); }

// ---------------------------------------------------------------- a background, drawn once

void VexaBackgroundRenderer::SetBgFile(const platform::Ref<platform::Node>& obj) {
  background_ = obj;
  // Clearing m_init keeps the listener from switching the object off before the new background is
  // set up. The object must be active for update() to run at all.
  m_doInit = true, m_init = false;
  node().setActive(true);
}

void VexaBackgroundRenderer::update() {
  if (std::exchange(m_doInit, false)) setUp();
}

void VexaBackgroundRenderer::setUp() {
  const platform::Vec3 kPlace(500, 0, 25), kCamera(500, 0, 0);  // where nobody else looks
  texture_ = platform::Texture::makeTarget(m_width, m_height, true);
  component<Camera>()->setTarget(texture_);
  if (background_) {
    auto made = platform::Node::copy(background_);
    made->setPosition(kPlace);
    if (renderObj) renderObj->remove();
    // The camera is moved before the copy becomes its child, since moving it afterwards would
    // carry the background along. The copy ends up 25 units in front of it on the z axis.
    node().setPosition(kCamera);
    made->setParent(&node());
    renderObj = made;
    made->add<LoadJpeg>()->LoadData();
  }
  if (m_img) m_img->setTexture(texture_);
  m_init = true;
}

void VexaBackgroundRenderer::enable() {
  listener_ = Camera::afterDrawing().add({this, [this](Camera& drawn) {
                                            // One drawing is enough: the texture keeps the
                                            // picture, and SetBgFile wakes the object for the next
                                            // one.
                                            if (&drawn.node() == &node() && m_init) node().setActive(false);
                                          }});
}
void VexaBackgroundRenderer::disable() { Camera::afterDrawing().remove(listener_); }

void VexaBackgroundRenderer::destroy() {
  if (auto camera = component<Camera>()) camera->setTarget(nullptr);
}
