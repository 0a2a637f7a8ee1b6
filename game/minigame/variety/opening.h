/*
 * Gives the opening part its shape: the manager hands itself in through SetSceneManager,
 * OnInitialize runs when the part is switched on, and every update goes straight to ChangeScene.
 */
#pragma once

#include "game/minigame/variety/variety_main.h"

namespace Vexa::Scenes::MiniGame::MG02::Opening {

// The show's title. A tap begins it.
class MG02OpeningScene final : public platform::Component {
 public:
  FIELDS(title, story, kind)
  void SetSceneManager(const platform::Ref<UI::MG02SceneManager>& manager) { sceneManager = manager; }
  void OnInitialize();
  void ChangeScene();

  void update() override { ChangeScene(); }

 private:
  platform::Ref<UI::MG02SceneManager> sceneManager;
  platform::Ref<platform::Text> title, story, kind;
  bool isExplaining = false;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Opening
