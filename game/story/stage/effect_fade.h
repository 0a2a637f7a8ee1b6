#pragma once

#include <memory>
#include <vector>

#include "platform/core/node.h"
#include "platform/ui/graphic.h"

// Fades all of an effect, particles and pictures, by one value. Each effect of a story carries it.
class VexaEffectFade final : public platform::Component {
 public:
  FIELDS(m_opacity)
  void SetOpacity(float val);
  float opacity() const { return m_opacity; }
  // The objects that are seen, for the depth of the stage.
  std::vector<platform::Ref<platform::Node>> parts() const;

  void awake() override;
  void update() override;

 private:
  std::vector<platform::Ref<platform::Graphic>> m_rens;  // whose materials others may change, too
  float m_opacity = 1, m_bkup = 1;
};
