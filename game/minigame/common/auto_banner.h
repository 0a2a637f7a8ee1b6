#pragma once

#include "platform/animation/animator.h"

namespace Vexa::Scenes::MiniGame::Common {

// Says that the game plays by itself, and keeps touches off it.
class MGAutoPlay final : public platform::Component {
 public:
  FIELDS(mMask, mAnimator)
  void OnAuto(bool on);
  bool IsStay() const { return is("Stay"); }
  bool IsAutoPlaying() const { return is("auto_play_entry_MG"); }
  void start() override;

 private:
  bool is(const char* state) const { return mAnimator && mAnimator->current().isName(state); }
  platform::Ref<platform::Node> mMask;
  platform::Ref<platform::Animator> mAnimator;
};

}  // namespace Vexa::Scenes::MiniGame::Common
