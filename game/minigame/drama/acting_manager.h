#pragma once

#include "game/chara/camera/camera_low_resolution.h"
#include "game/minigame/common/effects/special_appeal.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/icons/passion_production.h"
#include "game/minigame/common/result_screen.h"
#include "game/minigame/common/skills/skill_manager.h"
#include "game/minigame/drama/cuts/small_cuts.h"
#include "game/minigame/drama/director.h"
#include "game/minigame/drama/drama_idols.h"
#include "game/minigame/drama/drama_types.h"
#include "game/minigame/drama/screen_fade.h"
#include "game/minigame/live/gauges/score_gauge.h"

namespace Vexa::Scenes::MiniGame::MG01 {

namespace MGWaitingRoom {
class MGWaitingRoom;
}
namespace MGPhotographing {
class MGPhotographing;
}

// A drama from its first download to its result: the idols are looked after in the waiting room, then five
// cuts and the climax are filmed. It holds what both halves share, and leads from one to the other.
//   acting_manager.cpp  the switch between the halves, the result, the way out
//   drama_loading.cpp   what a drama needs before it can begin
class MGActionManager final : public Common::MGGameMain {
 public:
  using Node = platform::Ref<platform::Node>;
  using Animator = platform::Ref<platform::Animator>;
  using Fade = ScreenFade;
  using Cuts = platform::Ref<TimelineManagerActionTiny>;
  using LinkSkill = platform::Shared<const HttpRequest::Chara::SvLinkSkillBase>;
  FIELDS_AFTER(Common::MGGameMain, CharaIconManager, commonUIRoot, mResultPrefab, skillManager,
               passionProduction, rootCharaIconPhoto, imgFill, rootSpAppealWipe, hideUIList, rootScoreGauge)

  // The two halves and the way out of the scene; to be set before SetUp.
  platform::Ref<MGWaitingRoom::MGWaitingRoom> waitingRoom;
  platform::Ref<MGPhotographing::MGPhotographing> photoGraphing;
  platform::Callback<> onSceneChange;

  void SetUp();
  // All that was asked for has come, or can't be had.
  bool IsLoadEnd() const { return LoadingCounter == 0 && !areCutsMissing(); }
  void HideCuts();  // they are filmed

  // ---- from one half to the other

  void OnModeSwitching(eModeType mode, bool on);
  void OnChangeMode(eModeType toMode, eModeType currentMode, bool playFade);
  // Fades; `done` runs while the screen is covered, after the switch.
  void OnChangeMode(eModeType toMode, eModeType currentMode, platform::Callback<> done);
  void OnToResult();

  // ---- what the halves ask for

  void OnHideUI(bool hide);
  // For startRoutine: the picture blurs within a second, then `done`.
  platform::Routine BlurIn(platform::Callback<> done);
  void CharaIconChangeParent();  // the row of idols moves over to the filming
  platform::Ref<MG00::Score> ScoreGauge();
  const platform::Ref<VexaCameraLowResolution>& CameraEffect() const { return cameraEffect; }
  std::vector<Node>& GetIconArrowList() { return iconArrowList; }
  std::vector<Node>& GetIconConditionList() { return iconConditionList; }

  platform::Ref<Common::MGSkillManager> skillManager;
  platform::Ref<Common::MGPassionProduction> passionProduction;
  platform::Ref<MG01::Director> Director;
  Animator SpAppealWipeAnim;  // with a Common::SPWipe::AnimReceiver beside it
  int SceneCount = 0;
  MGDramaDeepResultData DeepResultData;  // supportActList is the waiting room's, the rest the filming's

  // ---- what was loaded; whatever can't be had is none

  Cuts TimeLineData;  // of the five cuts
  std::vector<TimelineManagerActionTiny::Picture> CutSceneFilmAry;
  std::vector<std::string> PhotoCutTextAry;
  std::string climaxTimeline;  // for TimelineManagerActionTiny::Make
  // How the idols answer cheers, by their nature; for SDCharacter::LoadController.
  std::array<std::string, 4> ClimaxAnimatorAry;
  Node roomStage, changeEffect, recoveryEffect, feverEffect;
  LinkSkill spSkillBase;  // of the special appeal; never none
  Node spAppealCutIn;     // of an appeal of two

  void update() override;
  void destroy() override;

 private:
  void placeAutoBanner(bool left);
  void switchHalves(eModeType toMode, eModeType currentMode, platform::Color from);
  bool areCutsMissing() const { return TimeLineData && !TimeLineData->IsRenderEnd(); }
  void loadCuts();
  void loadEffects();
  void DownLoadEnd();
  void takePictures();
  void leaveMenu();

  Node commonUIRoot, rootCharaIconPhoto, rootSpAppealWipe, rootScoreGauge;
  std::string mResultPrefab;  // the path of its template
  platform::Ref<platform::Image> imgFill;
  platform::Ref<VexaCameraLowResolution> cameraEffect;  // films the waiting room
  std::vector<Node> hideUIList;
  std::vector<Node> iconArrowList, iconConditionList;  // on the idols' icons
  Fade fade;
  platform::Ref<MG00::Score> scoreGauge;
  platform::Ref<Common::ResultScreen> result_;
  int LoadingCounter = 0;
  bool isCaptured = false, isDramaEnd = false;
};

}  // namespace Vexa::Scenes::MiniGame::MG01
