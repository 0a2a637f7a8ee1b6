/*
 * Collects small, separate helpers for pictures on meshes and in textures. WindOrbit slides the
 * pictures of its ribbons for a set time, CopyTex draws a list of colours into a texture, and
 * UseSpriteToMeshUV gives a mesh the picture of a sprite, cut out first when it is only part of a
 * larger one.
 */
#include "framework/art/mesh_parts.h"

#include "platform/core/clock.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"

KNOWN(WindOrbit)
KNOWN(QRVFW::Art::GUI::UseSpriteToMeshUV)
KNOWN(QRVFW::Art::Capture::CaptureMovie)

using platform::Material;
using platform::Renderer;
using platform::Texture;

void WindOrbit::update() {
  constexpr float kSecond = 0.85f;  // the second ribbon is a little slower
  for (auto& ribbon : m_ren)
    if (ribbon && ribbon->enabled() != m_go) ribbon->setEnabled(m_go);
  if (!m_go) {
    m_current = m_val = 0;
    return;
  }
  m_current += platform::Clock::delta();
  // Running from 0 to 2 within 1 second, m_val is 0.5 after 0.25 seconds. The clamp ends a late
  // frame exactly on m_end, and a duration of 0 or less goes there at once.
  m_val = glm::mix(m_begin, m_end, m_duration > 0 ? std::clamp(m_current / m_duration, 0.f, 1.f) : 1);
  // Only the first ribbon gets the full value; at an m_val of 2 any other gets 1.7.
  for (std::size_t i = 0; i < m_ren.size(); ++i)
    for (std::size_t part = 0; m_ren[i] && part < m_ren[i]->materialCount(); ++part)
      m_ren[i]->ownMaterial(part).set("_MainTexOffset", platform::Vec2(0, i == 0 ? m_val : m_val * kSecond));
  // The end offset has been set by now and stays visible until the next update, which hides the
  // ribbons and resets the time.
  if (m_current > m_duration) m_go = false, m_current = 0;
}

void CopyTex::Copy(const Material& material, const Texture& into,
                   const std::vector<platform::Color>& colors) {
  platform::Bitmap pixels(into.width(), into.height());
  // Colours beyond the texture's size are ignored, and with too few the remaining pixels stay as
  // the bitmap was made. Each pixel takes 4 bytes.
  std::size_t count = std::min(colors.size(), pixels.pixels.size() / 4);
  for (std::size_t i = 0; i < count; ++i) {
    std::uint32_t color = platform::packColor(colors[i]);
    std::copy_n(reinterpret_cast<const std::uint8_t*>(&color), 4, &pixels.pixels[i * 4]);
  }
  Renderer::pass(*Texture::make(pixels), material, &into);
}

namespace QRVFW::Art::GUI {

void UseSpriteToMeshUV::awake() {
  auto solid = component<platform::Solid>();
  if (!solid || !sprite || solid->materialCount() == 0) return;
  platform::Box part = sprite->uv();
  // A sprite that covers its whole texture can use it directly, without a copy.
  if (part.width >= 1 && part.height >= 1) return solid->ownMaterial(0).set("picture", sprite->texture());
  // A picture of its own can only be made while there is drawing.
  listener_ = platform::Camera::beforeDrawing().add({this, [this](platform::Camera&) { cutOut(); }});
}

void UseSpriteToMeshUV::cutOut() {
  // Removed first, so that the cutting happens once and not before each camera.
  platform::Camera::beforeDrawing().remove(listener_);
  platform::Box part = sprite->uv();
  auto own = Texture::makeTarget(static_cast<int>(sprite->rect.width), static_cast<int>(sprite->rect.height));
  Material cut("cut");
  cut.set("_Part", platform::Vec4(part.x, part.y, part.width, part.height));
  Renderer::pass(*sprite->texture(), cut, own.get());
  component<platform::Solid>()->ownMaterial(0).set("picture", own);
}

}  // namespace QRVFW::Art::GUI
