#pragma once

#include <vector>

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/particles/particle_system.h"

// Removes an effect once its particles and animations have ended.
class EmotionEffectKiller final : public platform::Component {
 public:
  platform::Callback<> onFinished;
  void awake() override;
  void update() override;

 private:
  std::vector<platform::Ref<platform::ParticleSystem>> _ps;
  std::vector<platform::Ref<platform::Animator>> _anim;
};
