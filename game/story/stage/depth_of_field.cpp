/*
 * Stores the strengths of softness and glow and hands them to the post effects component in each
 * update while that is enabled. SetEffect sets up a whole look at once, while the single setters
 * change one part of it. Softness and glow are switched separately, and the post effects run while
 * either is on.
 */
#include "game/story/stage/depth_of_field.h"

#include "game/chara/camera/depth_grayscale.h"
#include "game/chara/drawn/model_opacity.h"
#include "platform/render/material.h"

KNOWN(VexaDepthOfField)

constexpr float kFilterWeight = 7.27f;

void VexaDepthOfField::awake() {
  m_IOSPostEffects = component<IOSPostEffects>();
  SetEffect(m_type);
}

void VexaDepthOfField::SetColorFilter(platform::Color cl) {
  m_IOSPostEffects->Weight = kFilterWeight;
  m_IOSPostEffects->Filter = cl;
}

void VexaDepthOfField::SetSepia(bool flag) {
  if (flag && m_depCam) {
    m_depCam->m_blurTexture = m_sepiaTexture;
    m_depCam->m_useBlurTexture = true;
  }
  m_scale = flag ? 3 : 0;
}

void VexaDepthOfField::drawDistances(bool on) {
  if (m_depCam) m_depCam->setEnabled(on);
}

void VexaDepthOfField::SetImageEffect(bool val) {
  drawDistances(val);
  softens_ = val;
  m_IOSPostEffects->UseIOSPostEffects = val || glows_;
}

void VexaDepthOfField::SetEffect(EffectType type) {
  m_type = type;
  if (type < EffectType::NONE || type > EffectType::COLOR) return;
  // Even NONE enables the component, since update returns early while it is disabled.
  m_IOSPostEffects->setEnabled(true);
  SetImageEffect(type != EffectType::NONE);
  // Cleared for each look and set again by SetSepia, so that the sepia texture does not linger in
  // the next one.
  if (m_depCam) m_depCam->m_useBlurTexture = false;
  bool tones = type == EffectType::SEPIA || type == EffectType::COLOR;
  m_IOSPostEffects->UseFilter = tones;
  if (!tones) return;
  m_IOSPostEffects->Weight = kFilterWeight;
  if (type == EffectType::SEPIA)
    SetSepia(true);
  else
    m_scale = 0;
}

void VexaDepthOfField::update() {
  platform::Material::setGlobal(kModelOpacity, 1.0f);
  if (!m_IOSPostEffects->enabled()) return;
  if (auto focus = m_IOSPostEffects->focusTransform) focus->setLocalPosition({0, 0, m_focalDistance});
  m_IOSPostEffects->UseIOSPostEffects = softens_ || glows_;
  // m_scale keeps its value while softness is off; only the aperture goes to 0.
  m_IOSPostEffects->DOFApature = softens_ ? m_scale : 0;
  m_IOSPostEffects->bloomStrength = glows_ ? m_bloom : 0;
}
