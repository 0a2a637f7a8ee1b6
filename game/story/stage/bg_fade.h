#pragma once

#include <vector>

#include "platform/core/node.h"
#include "platform/ui/graphic.h"

// Fades the layers of a background, and the one that it replaces against them.
class VexaBgFade final : public platform::Component {
 public:
  platform::Ref<platform::Node> m_old;
  void SetOpacity(float val);
  void CrossFade(float val);
  void OnUpdate(float val);
  float opacity() const { return m_opacity; }

 private:
  void show(float val, bool keepsHorizon);
  std::vector<platform::Ref<platform::Graphic>> m_rens;
  float m_opacity = 1, m_crossFade = 0;
};
