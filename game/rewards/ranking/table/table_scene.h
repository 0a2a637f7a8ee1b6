#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/data/ends_with_start.h"
#include "game/rewards/ranking/table/table_view.h"

namespace Vexa::Scenes::Ranking::Table {

// The table of the town's units, as one of the player's units sees it. Whoever leads here may say what for:
// a stage with its program, or a mini-game, which the screen before gets back.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SceneState, None, Initialize, List, ChangeStage)
  ARGUMENTS(int)
  static constexpr const char* GroupName = "Ranking.Table";

  // Only the first call counts until the table has been left.
  static void SetStageTypeSilver(int minigameId);
  static void SetStageTypeGold(int minigameId);

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void List_Init() { ui_view->SetupList(); }
  void ChangeStage_Init() { RequestSilver(); }

 private:
  using View = UI::View;
  static inline View::StageType startStageType = View::StageType::None;
  static inline View::MinigameType startMinigameType = View::MinigameType::None;
  static inline int startMinigameId = 0;
  static inline bool isSetStart = false;
  static inline const EndsWithStart kEnds{startStageType, startMinigameType, startMinigameId, isSetStart};

  void ReceiveArgument(const std::string& prevSceneId, int gameId);
  bool IsPrevMGSelect() const { return rcvPrevSceneId == "MiniGame.MGModeSelect"; }
  void createView();
  void RequestSilver();

  QRVFW::Scene::PageMode<SceneState> mode_{*this};
  platform::Ref<View> ui_view;
  std::string rcvPrevSceneId;
  int rcvPrevMgId = 0;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::Ranking::Table
