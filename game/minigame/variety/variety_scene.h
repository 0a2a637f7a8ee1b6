#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/variety/variety_main.h"

namespace Vexa::Scenes::MiniGame::MG02 {

// The screen of a variety show. MGContext::data() tells which one, and who takes part; UI::MG02SceneManager
// leads through it.
//   variety_main.*, opening.*, result.*   the parts of the show, and what they share
//   chara_manager.*                       the idols on the stage
//   corner/                               the corners: what the host asks for, and whom the player sends
//   appeal/                               the catching game
// It tells the server nothing: the stamina comes back when the next screen asks for it.
class Scene final : public QRVFW::Scene::Page {
 public:
  static constexpr const char* GroupName = "MG02";
  STATES(State, None, Load, DataInit, Game, Result)

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Load_Init();
  void Load_Proc() { mode.set(State::DataInit); }

 private:
  QRVFW::Scene::PageMode<State> mode{*this};
  platform::Ref<UI::MG02SceneManager> sceneManager;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::MiniGame::MG02
