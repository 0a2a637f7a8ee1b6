#pragma once

#include "game/minigame/common/chara_param.h"
#include "platform/animation/animator.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// How an idol takes what she was given, large: she moves and speaks, then her passion flies to her icon.
class MG00CharCutIn final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Reaction = Common::CharReactionType;
  FIELDS(mRenderTexImage, mAnimator, mEffectNull, mSkillNull, mSkillPrefab)

  static void PreLoad();
  static void Dispose() { mEffectPrefab = nullptr; }

  void SetTexture(std::shared_ptr<platform::Texture> texture);
  // `passion` is what she gets; `skill`: a skill adds to it.
  void SetText(int textNo, int chara, float passion, Reaction reaction, bool skill);

 private:
  platform::Routine play(bool skill);
  platform::Routine fly(Node effect, platform::Vec3 from, platform::Vec3 to);
  void voice() const;

  static inline Node mEffectPrefab;
  platform::Ref<platform::RawImage> mRenderTexImage;
  platform::Ref<platform::Animator> mAnimator;
  Node mEffectNull, mSkillNull, mSkillPrefab;
  platform::Vec3 target_{0};  // her icon
  int mCharNo = 0;
  Reaction mTextNo = Reaction::Non;
  float mUpPoint = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
