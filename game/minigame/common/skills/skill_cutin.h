#pragma once

#include <string>
#include <vector>

#include "game/ui/skills/skill_icon.h"
#include "platform/animation/animator.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::Common {

// What a cut-in says.
struct SkillCutinData {
  int mCharno = 0;  // the idol's id - 1
  std::string mName, mDescription;
  int mLevel = 0, mRank = 0;
  int mSkillType = 0;  // the skill's id
};

// The banner of a skill that has fired. It goes by itself.
class SkillCutin final : public platform::Component {
 public:
  FIELDS(mSkillIconView, mSkillName, mSkillLevel, mSkillDescription, mAnimator, mCharIcon, mRankStar,
         rootSkillEff)
  void SetData(const SkillCutinData& data);
  void start() override;
  void update() override;

 private:
  using Node = platform::Ref<platform::Node>;
  platform::Ref<Vexa::Common::UI::IdolSkillIconView::SkillIconView> mSkillIconView;
  platform::Ref<platform::Text> mSkillName, mSkillLevel, mSkillDescription;
  platform::Ref<platform::Animator> mAnimator;
  platform::Ref<platform::RawImage> mCharIcon;
  std::vector<Node> mRankStar;
  std::vector<Node> rootSkillEff;  // one for the light of rank 2, one for that of rank 3
};

}  // namespace Vexa::Scenes::MiniGame::Common
