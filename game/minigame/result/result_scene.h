#pragma once

// Nothing in the game leads here so far.

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/common/result_screen.h"

namespace Vexa::Scenes::MiniGame::MGResult {

// The result as a screen of its own, for the play that the session remembers. The games show it over their
// stage instead.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)
  static constexpr const char* GroupName = "MGResult";

  // To where the play came from, or straight home.
  void SceneEnd();
  void SceneEndToHome();

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Load_Init();
  void Load_Proc() { mode_.set(State::DataInit); }
  void DataInit_Init();

 private:
  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<Common::ResultScreen> mResult;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
