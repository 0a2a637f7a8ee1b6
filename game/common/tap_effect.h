#pragma once

#include "platform/animation/animator.h"
#include "platform/core/component.h"
#include "platform/render/camera.h"

namespace Vexa::Util::TapEffect {

// A few effects that are shown in turn.
class View final : public platform::Component {
 public:
  FIELDS(null_eff_base)
  static platform::Ref<View> Create(int count);
  void Set(platform::Vec2 place);

 private:
  platform::Ref<platform::Node> null_eff_base;
  std::vector<platform::Ref<platform::Animator>> eff_anim;
  std::vector<platform::Ref<platform::Node>> eff_trans;
  std::size_t count = 0;  // the one that comes next
};

// Shows where the player touches the screen, above everything else.
class Manager final : public platform::Component {
 public:
  static void Init(int count);
  static void Pause(bool pause) { _pause = pause; }
  void update() override;

 private:
  static inline platform::Ref<View> _view;
  static inline platform::Ref<platform::Camera> _cam;
  static inline bool _pause = false;
};

}  // namespace Vexa::Util::TapEffect
