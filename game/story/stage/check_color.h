#pragma once

#include <vector>

#include "game/chara/drawn/lighting_manager.h"
#include "game/chara/drawn/lighting_param.h"

// For whoever makes backgrounds: keeps a character in the light of one while its colours are being changed.
class VexaDehoCheckColor final : public platform::Component {
 public:
  FIELDS(m_bg)
  platform::Ref<platform::Node> m_bg;
  bool m_init = true;  // begin anew with the next frame
  void update() override;

 private:
  void init();
  platform::Ref<CharaLightingManager> mng;
  platform::Ref<L2DLightingParam> param;
};
