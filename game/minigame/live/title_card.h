#pragma once

#include "platform/animation/animator.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// Names the song and who made it, then goes.
class MGTitle final : public platform::Component {
 public:
  FIELDS(mTitleText, mSakusiText, mSakkyokuText, mHenkyokuText, mAnimator, mFadeCount)
  enum class FadeMode : std::int32_t { Non, In, Wait, Out, Count, end };
  void SetText(const std::string& title, const std::string& lyricist, const std::string& composer,
               const std::string& arranger);
  bool IsEnd() const { return mFadeMode > FadeMode::Out; }

  void start() override { mFadeMode = FadeMode::Wait; }
  void update() override;

 private:
  platform::Ref<platform::Text> mTitleText, mSakusiText, mSakkyokuText, mHenkyokuText;
  platform::Ref<platform::Animator> mAnimator;
  float mFadeCount = 3, mCount = 0;  // seconds that it stays, and has stayed
  FadeMode mFadeMode = FadeMode::Non;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
