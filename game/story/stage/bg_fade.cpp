#include "game/story/stage/bg_fade.h"

KNOWN(VexaBgFade)

void VexaBgFade::SetOpacity(float val) { show(val, false); }

void VexaBgFade::show(float val, bool keepsHorizon) {
  constexpr float kHorizon = 29.5f;
  m_opacity = std::clamp(val, 0.0f, 1.0f);
  if (m_rens.empty()) m_rens = node().componentsBelow<platform::Graphic>(true);
  for (auto& layer : m_rens)
    if (layer)
      layer->setColor({1, 1, 1, keepsHorizon && layer->node().position().z > kHorizon ? 1 : m_opacity});
}

// The new horizon comes over the old one, so that no dark shines through the two.
void VexaBgFade::CrossFade(float val) {
  if (!m_old) return;
  m_old->setActive(m_crossFade < 1);
  if (auto old = m_old->component<VexaBgFade>()) old->show(1 - val, true);
}

void VexaBgFade::OnUpdate(float val) {
  m_crossFade = val;
  SetOpacity(val);
  CrossFade(val);
}
