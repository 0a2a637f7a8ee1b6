/*
 * Lights the character on this node with the background's values anew in each frame, so that a
 * changed colour shows at once.
 */
#include "game/story/stage/check_color.h"

#include "game/chara/drawn/model_opacity.h"
#include "platform/render/material.h"

KNOWN(VexaDehoCheckColor)

void VexaDehoCheckColor::init() {
  // Cleared before the checks, so a missing background is logged once and not in every frame.
  m_init = false;
  if (!m_bg) return platform::Log::info("can not find bg.");
  platform::Log::info("bg:" + m_bg->name());
  mng = component<CharaLightingManager>();
  if (mng) mng->Init();
  param = m_bg->component<L2DLightingParam>();
  if (!param) platform::Log::info("can not find param.");
}

void VexaDehoCheckColor::update() {
  platform::Material::setGlobal(kModelOpacity, 1.0f);
  if (m_init) init();
  if (mng && param) mng->SetColor(*param, true);
}
