#pragma once

#include <functional>

#include "game/minigame/live/controls/item_window.h"
#include "game/minigame/live/controls/live_idols.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// The seconds that are left, as a number in a ring.
class MG00CharaSelectWnd final : public platform::Component {
 public:
  FIELDS(mCountText, mAnim, mRing)
  OPERATIONS(ChengeTimeCount)
  void AnimStart() { mAnim->setTrigger("start"); }
  void SetTimecount(int time) { mTime = time; }
  void ChengeTimeCount();
  void SetRest(float share) { mRing->setFillAmount(share); }

 private:
  platform::Ref<platform::Text> mCountText;
  platform::Ref<platform::Animator> mAnim;
  platform::Ref<platform::Image> mRing;
  int mTime = 0;
};

// One turn of the player: in a few seconds an idol, and an item for her. What the choice is worth the game
// decides.
class MG00Action final : public platform::Component {
 public:
  using Item = Common::MGItemData;
  using Reaction = Common::CharReactionType;
  // Whether a skill made it better, and how she takes it; Non: it doesn't count.
  using Judge = std::function<std::pair<bool, Reaction>(int chara, const Item& item)>;
  using Requests = std::vector<MG00CharaData::Request>;
  FIELDS(mCharaBase, mMG00CharaSelectWnd, mMG00ItemSelectWnd, mItemSelectManager, mMGCharIconManager)
  static constexpr int ACTION_CNT = 5, FIRST_TIME = 4;

  // Once, with the idols of the play.
  void IconInitializ(const platform::Ref<MG00CharaManager>& idols, Judge judge,
                     platform::Callback<int> timeUp, float passionMax);
  // What each idol asks for, and how long the player has.
  void CharaSelectOn(const Requests& requests, float seconds, int messageId = 0);
  void CharaSelectOff();
  void SelectChar(int chara);  // -1: nobody after all
  void SelectItem(const Item& item);
  // For a game that plays by itself; it isn't held back by the time.
  void AutoItemSelect(int no);
  void UseItemAction(Reaction reaction, bool skillUp);
  void Stop();  // nobody's time runs out any more

  const platform::Ref<Common::MGCharaIconManager>& IconManager() const { return mMGCharIconManager; }
  float RestTime() const;  // of the turn that is on
  bool IsStart = false;    // an idol can be chosen
  int mSelectChar = -1;
  bool ItemShow = false;

  void update() override;

 private:
  // How long a turn still lasts, and the second that is shown.
  struct Turn {
    bool runs = false;
    float left = 0, whole = 0;
    int shown = 0;
  };
  void choose(const Item& item);
  void showCount(int number);

  std::vector<Turn> turns_ = std::vector<Turn>(ACTION_CNT);
  std::size_t mCharaSelectCnt = 0, actionCnt = 0;  // turns that were opened, and those whose time is up
  Judge mItemSelectAction;
  platform::Callback<int> mTimeUpAction;
  Item mSelectItem;
  platform::Ref<platform::Animator> mCharaBase;
  platform::Ref<MG00CharaSelectWnd> mMG00CharaSelectWnd, mMG00ItemSelectWnd;
  platform::Ref<ItemSelectManager> mItemSelectManager;
  platform::Ref<Common::MGCharaIconManager> mMGCharIconManager;
  platform::Ref<MG00CharaManager> mCharamanager;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
