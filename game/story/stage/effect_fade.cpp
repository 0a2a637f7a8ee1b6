/*
 * Gives each graphic below the node its own material and writes one opacity into all of them. The
 * graphics are gathered once, in awake, while parts searches anew at each call.
 */
#include "game/story/stage/effect_fade.h"

#include "game/chara/drawn/model_opacity.h"
#include "platform/render/material.h"

KNOWN(VexaEffectFade)

// Each part gets a material of its own that knows the common opacity.
void VexaEffectFade::awake() {
  m_rens = node().componentsBelow<platform::Graphic>(true);
  for (auto& part : m_rens) {
    auto old = part->material();
    // Works on a copy, so the new shader and opacity do not reach others that share the old
    // material.
    auto own = old ? std::make_shared<platform::Material>(*old) : std::make_shared<platform::Material>();
    if (own->shader() == "ui") own->setShader("effect");
    if (own->shader() == "additive") own->setShader("effect_additive");
    part->setMaterial(own);
  }
  SetOpacity(m_opacity);
}

void VexaEffectFade::SetOpacity(float val) {
  // Both are set together, so update sees a difference only after a write from outside.
  m_opacity = m_bkup = val;
  for (auto& part : m_rens)
    if (part) part->material()->set(kModelOpacity, val);
}

// An animation may have changed it.
void VexaEffectFade::update() {
  if (m_opacity != m_bkup) SetOpacity(m_opacity);
}

std::vector<platform::Ref<platform::Node>> VexaEffectFade::parts() const {
  std::vector<platform::Ref<platform::Node>> found;
  for (auto& part : node().componentsBelow<platform::Graphic>(true))
    if (part->enabled()) found.push_back(&part->node());
  return found;
}
