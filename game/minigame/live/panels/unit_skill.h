#pragma once

// Nothing in the game leads here so far.

#include "game/minigame/common/chara_param.h"
#include "platform/core/callback.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG00 {

struct UnitSkillData {
  int _ID = 0, mNameId = 0, mDescriptionID = 0;
  std::string mIconName;
  std::vector<int> mAveragParam;
};

// A cursor swings from side to side, and a tap stops it, best in the middle.
class UnitSkill final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  enum class _Mode : std::int32_t { Non, Appeale, Move, Entry, Staging, End };
  FIELDS(AppealeTime, BaseTime, EntryTime, StagingTime, Speed, Power, mCursor, mBarSize, mBarR, mBarL,
         mCountNum, mApealeObj, mApealeEndObj, mSelectObj, mSelectWaku, dbgTestObj)

  // `power`: how wide the good zone is to each side, of 1.
  void AppealeStart(float power);
  void SetAction(platform::Callback<float> stopped) { StopAction = std::move(stopped); }
  void StagingStart() { enter(_Mode::Staging, StagingTime); }
  bool IsEnd() const { return mMode == _Mode::End; }

  _Mode mMode = _Mode::Non;
  float mPotin = 0;  // where the cursor is, from -1 to 1
  bool IsEntry = false;
  UnitSkillData mData;

  void awake() override;
  void update() override;

 private:
  void enter(_Mode mode, float seconds) { mMode = mode, mCount = seconds; }
  void swing();

  float AppealeTime = 2, BaseTime = 5, EntryTime = 1, StagingTime = 7;  // seconds
  float Speed = 1, Power = 2;
  Node mCursor, mBarSize;
  platform::Ref<platform::Image> mBarR, mBarL;
  platform::Ref<platform::Text> mCountNum;
  Node mApealeObj, mApealeEndObj, mSelectObj, dbgTestObj;
  std::vector<Node> mSelectWaku;  // inside, right, left
  float mCount = 0, mMoveCount = 0;
  platform::Callback<float> StopAction;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
