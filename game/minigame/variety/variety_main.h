#pragma once

#include "game/minigame/common/game_main.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/variety/chara_manager.h"

namespace Vexa::Scenes::MiniGame::MG02 {

namespace Opening {
class MG02OpeningScene;
}
namespace Corner {
class MG02CornerScene;
}
namespace AppealChance {
class MG02AppealChanceScene;
}
namespace Result {
class MG02ResultScene;
}

namespace UI {

enum class eModeType : std::int32_t { Init, Opening, Corner, AppealChance, Ending, Result };

// A variety show from its opening to its last picture. Each mode has a part of its own, which leads on to the
// next by OnChangeMode; what all of them share is here.
class MG02SceneManager final : public Common::MGGameMain {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS_AFTER(Common::MGGameMain, charaIconManager, currentSceneText, curtainFilter, curtainText, readyText)

  static constexpr const char* GroupName = "MG02";
  static constexpr const char* CornerControllerPath = "Data/Controllers/Variety/CornerSceneController";
  static constexpr const char* AppealControllerPath = "Data/Controllers/Variety/AppealChanceController";

  void OnInitialize();
  void DownLoadEnd();
  void DataLoad();
  void Init();
  void OnChangeMode(eModeType target, eModeType current);
  void OnModeSwitching(eModeType mode, bool on);
  void MGMainDispose();

  const platform::Ref<MG02CharaManager>& GetCharaManager() const { return charaManager; }
  const platform::Ref<Common::MGCharaIconManager>& GetCharaIconManager() const { return charaIconManager; }

  // The curtain falls when its object is shown and rises when it is hidden. Its text belongs to it; readyText
  // stands over everything.
  platform::Ref<platform::Image> curtainFilter;
  platform::Ref<platform::Text> curtainText, readyText;
  // The curtain's text alone, before the stage, so far above the middle.
  void ShowTextAlone(float y);
  // The programme's scenery, 2000 x 900 units around the middle of the screen.
  std::string SetPath() const;

  platform::Ref<Opening::MG02OpeningScene> openingScene;
  platform::Ref<Corner::MG02CornerScene> cornerScene;
  platform::Ref<AppealChance::MG02AppealChanceScene> appealChanceScene;
  platform::Ref<Result::MG02ResultScene> resultScene;
  platform::Ref<MG02CharaManager> charaManager;
  std::vector<SDCharacterModelData> charaModelDataList;
  eModeType currentMode = eModeType::Init;

  void start() override;
  void update() override;

 private:
  platform::Ref<Common::MGCharaIconManager> charaIconManager;
  platform::Ref<platform::Text> currentSceneText;
};

}  // namespace UI
}  // namespace Vexa::Scenes::MiniGame::MG02
