#pragma once

#include "game/minigame/common/icons/chara_icon.h"

namespace Vexa::Scenes::MiniGame::Common {

// The unit as a row of icons, one of which can be chosen.
class MGCharaIconManager : public platform::Component {
 public:
  using Icon = platform::Ref<MGCharaIcon>;
  FIELDS(mIconPrefab, mPoint)

  // The icons stay hidden until the game shows them.
  void Initializ(const platform::Ref<MGCharaManager>& charamanager, int gameno, platform::Callback<int> act,
                 float pssionmax);
  int Count() const { return static_cast<int>(mMGCharaIconList.size()); }
  Icon Item(int index) const { return index >= 0 && index < Count() ? mMGCharaIconList[index] : Icon(); }

  virtual void CharaSelect(int no);
  virtual void CharIconOut();
  // Nobody is chosen any more; then also the buttons go, or the marks of those who want something.
  void AllReset();
  void UnselectReset();
  void AllCautionReset();
  void EmotionReset() {}
  // The icon that is chosen.
  platform::Ref<platform::Node> GetEffectPoint(int no = 0) const;
  std::vector<float> GetPassionAmountList() const;

  bool mIsEnable = false;  // she can be chosen
  int mSelectChara = -1;   // where the chosen one stands; -1 for none
  std::vector<Icon> mMGCharaIconList;
  platform::Ref<MGCharaManager> mCharaManager;

  void start() override;

 protected:
  platform::Callback<int> mSelectAction;

 private:
  void centre(int idols);

  platform::Ref<platform::Node> mIconPrefab;
  std::vector<platform::Ref<platform::Node>> mPoint;  // by the place where she stands
};

}  // namespace Vexa::Scenes::MiniGame::Common
