#pragma once

#include "game/minigame/common/icons/icon_bar.h"

namespace Vexa::Scenes::MiniGame::Common {

// The opening: what each idol feels today streams into her icon as passion. Its object goes when it is over.
class MGPassionProduction final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(mAnimator, mIconManager, mConditionPrefab, mBaseEffectPrefab, mPassionPrefab, mCionNull)

  // For each idol her condition and her passion, as a share of `passionmax`. Without icons nothing happens.
  void Entry(const platform::Ref<MGCharaIconManager>& manager, std::vector<int> conditionlist,
             std::vector<float> passion, float passionmax);
  void Entry(std::vector<int> conditionlist, std::vector<float> passion, float passionmax);
  void Out();

  bool IsEnd = false;  // it is leaving

  void destroy() override;

 private:
  static constexpr float sMovetime = 0.3f;       // seconds of the way back into the row
  static constexpr float mStepPointPar = 0.05f;  // what one particle carries, of the maximum
  struct Marks {
    Node condition, base;
  };
  platform::Routine run(std::vector<int> conditionlist, std::vector<float> passion, float passionmax);
  platform::Routine pour(int index, float passion, float passionmax);
  platform::Routine leave();

  platform::Ref<platform::Animator> mAnimator;
  platform::Ref<MGCharaIconManager> mIconManager;
  std::vector<Node> mConditionPrefab;  // by condition
  Node mBaseEffectPrefab, mPassionPrefab;
  std::vector<Node> mCionNull;  // where the icons stand meanwhile
  std::vector<Marks> mIconList;
  int mPassionObjNum = 0;  // on their way
  int mPouring = 0;        // idols who still send some
  int mLoopSeChannel = -1;
};

}  // namespace Vexa::Scenes::MiniGame::Common
