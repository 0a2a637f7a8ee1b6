#pragma once

// Nothing in the game leads here so far.

#include "game/chara/sd_chara_data.h"
#include "game/minigame/common/chara_data.h"
#include "game/minigame/common/skills/skill_manager.h"
#include "platform/animation/animator.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// Small parts that a template of the live show may carry.
namespace Vexa::Scenes::MiniGame::MG00 {

// Holds a stage that is called by its name, and hands calls on to the StageManager on it.
class Stage final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(dbgBGFileName, mPointList)
  void LoadData(const std::string& stage, const std::string& controller);
  void Fire() { tell("Fire"); }
  void Play() { tell("Play"); }
  void Pause() { tell("Pause"); }
  void Continue() { tell("Continue"); }

  bool IsLoading = false, IsLoad = false;
  Node mStage;

  void update() override;

 private:
  void tell(const char* operation) {
    if (mStage) mStage->call(operation);
  }
  Node prefab_;
  std::string mAnimeController;
  platform::Ref<platform::Text> dbgBGFileName;
  std::vector<Node> mPointList;
};

class StageData final : public platform::Component {};

// Two buttons and two pictures; more than two fingers call the developers' menu.
class View final : public platform::Component {
 public:
  enum class eBtnType : std::int32_t { Back, Pause, Num };
  struct ButtonAction {
    FIELDS(btn)
    platform::Ref<platform::Button> btn;
    platform::Callback<> act;
  };
  FIELDS(btnActionArray, image1, image2, lCanvas)
  void SetButtonAction(int button, platform::Callback<> action);
  void SetImage(std::shared_ptr<platform::Texture> first, std::shared_ptr<platform::Texture> second);
  void awake() override;
  void update() override;

 private:
  std::vector<ButtonAction> btnActionArray;
  platform::Ref<platform::RawImage> image1, image2;
  platform::Ref<platform::Canvas> lCanvas;
  bool on = false;
};

// How many there are of an item.
class MGOverallItem final : public platform::Component {
 public:
  FIELDS(mItemId, mItemNum, mImageNum, mImageNum2, mEnableObj, mDisableObj)
  void DataSet(int id, int number);
  void Open();
  void Close() { show(false); }
  int mItemId = 1, mItemNum = 1;

 private:
  void show(bool open);
  platform::Ref<platform::Text> mImageNum, mImageNum2;
  platform::Ref<platform::Node> mEnableObj, mDisableObj;
};

struct MGSDCharaFilenameData {
  Vexa::Common::SDCharaFilenameData _Base;
  std::string mControllerName;
};

// An effect that goes after a time.
class MG00ItemActionpfb final : public platform::Component {
 public:
  FIELDS(mTime)
  float mTime = 10;
  void update() override;
};

// The mark of a skill that an idol uses.
class MG00SkillObject final : public platform::Component {
 public:
  enum class Mode : std::int32_t { Non, In, Wait, Out, End };
  using Owner = platform::Shared<Common::MGCharcterParam>;
  using Skill = platform::Shared<Common::MGSkillData>;
  void SetSkillData(Owner owner, Skill skill);
  bool SkillCheck() const { return mMode == Mode::Non; }
  void update() override;

  Mode mMode = Mode::Non;
  platform::Callback<> mEndProc;
  Owner mOwnerChar;
  Skill mAverage;
  bool IsEnable = true;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
