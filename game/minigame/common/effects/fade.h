#pragma once

#include "platform/animation/animator.h"
#include "platform/ui/image.h"

// Fades the whole screen in a colour.
class MGFade final : public platform::Component {
 public:
  enum class Mode : std::int32_t { Non, In, Wait, Out };  // In covers the screen, Out uncovers it
  FIELDS(mMode, mImage, mColor)
  void ModeChange(Mode mode) { mMode = mode; }
  void start() override;
  void update() override;

 private:
  void show(float alpha);
  static constexpr float mTime = 0.5f;
  Mode mMode = Mode::Non;
  platform::Ref<platform::Image> mImage;
  platform::Color mColor{0, 0, 0, 1};
  float mCount = 0;  // seconds; from 1 down when it uncovers, so that the screen stays covered for a while
};

namespace Vexa::Scenes::MiniGame::Common {

// Closes a wipe before the picture, holds it, and opens it again.
class MGWipeCamera final : public platform::Component {
 public:
  FIELDS(mFadeEffectPre, mBiriBiriEffectPre)
  void FadeOut();
  void FadeIn();
  bool IsFadeOut() const { return mMode == Mode::Loop; }  // closed
  bool IsFadeIn() const { return mMode == Mode::Non; }    // open
  void BiriBiriEffectStart();
  void update() override;

 private:
  enum class Mode : std::int32_t { Non, OutWait, Loop, InWait, End };
  void makeWipe();
  Mode mMode = Mode::Non;
  platform::Ref<platform::Node> mFadeEffectPre, mBiriBiriEffectPre;
  platform::Ref<platform::Node> mWipeObject, mBiriBiriObject;
  platform::Ref<platform::Animator> mFadeAnimator;
};

}  // namespace Vexa::Scenes::MiniGame::Common
