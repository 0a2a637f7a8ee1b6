#pragma once

#include "game/minigame/variety/appeal/catching.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG02::Ending {

// The catching game by itself, with idols of its own. It stands in a template of its own, for whoever works
// on the game.
class MG02EndingScene final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(mMGCharaManager, Base, appealChanceManager, charaFrameList, devCharNum, devCharNo, HowToText,
         ReadyText)
  enum class eState : std::int32_t {
    Init,
    DataLoad,
    DataLoadWait,
    Ready,
    GO,
    GameInsert,
    GamePlaying,
    GameFinish,
    MovieStart,
    SceneResult,
    End
  };
  // The built-in one is the show's.
  static constexpr const char* controllerPath = "Variety/AppealChanceController";
  static constexpr float CHANGE_TIME = 2;

  void Init() {}
  void DataLoad();
  bool IsLoading() const { return mMGCharaManager->IsLoadEnd; }
  void LoadEnd();
  eState state = eState::Init;

  void start() override;
  void update() override;

 private:
  bool hasPassed();
  platform::Ref<MG02CharaManager> mMGCharaManager;
  Node Base;
  platform::Ref<AppealChance::AppealChanceManager> appealChanceManager;
  platform::Ref<AppealChance::CharaList::MG02CharaFrameList> charaFrameList;
  int devCharNum = 5;
  std::vector<int> devCharNo{1, 2, 3, 4, 5};
  platform::Ref<platform::Text> HowToText, ReadyText;
  std::vector<SDCharacterModelData> charaModelDataList;
  float time = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Ending
