#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/drama/acting_manager.h"

namespace Vexa::Scenes::MiniGame::MG01 {

// The screen of a drama. MGContext::data() tells which one, and who plays in it; MGActionManager leads
// through it.
//   drama_scene.*, acting_manager.*, drama_loading.cpp   from loading to the way out
//   room/     the waiting room: the idols, the cards, who is helped
//   filming/  the five cuts, the climax, the special appeal
//   cuts/     how a film becomes pictures
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)

  void OnStartScene() override;
  void OnStartSceneWait() override;
  void OnDestroyScene() override;

  void Load_Proc() { mode.set(State::DataInit); }

 private:
  void begin();
  void leave(bool wasPlayed);  // false: the server didn't let it begin

  QRVFW::Scene::PageMode<State> mode{*this};
  platform::Ref<MGActionManager> actionManager;
  Once onStartSceneOnce, onStartSceneWait;
};

}  // namespace Vexa::Scenes::MiniGame::MG01
