#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/live/live_main.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// The screen of a live show. MGContext::data() tells which song, and who sings it; MG00Main plays it.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result, End, EndWait)
  static constexpr const char* GroupName = "MG00";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Load_Init();
  void Load_Proc() { mode_.set(State::DataInit); }
  void DataInit_Init() {}
  void End_Proc();

  // The game is over, or given up.
  void GameEnd();
  bool isRefused = false;  // the server didn't let it begin
  static void MG00SceneEnd();

 private:
  void Dispose();
  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<MG00Main> mMG00Main;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
