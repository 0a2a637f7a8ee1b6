/*
 * Runs the appeal chance as a chain of states, from the introduction through countdowns and game
 * to the farewell. An owner hands in the scene manager and calls OnInitialize; from then on update
 * drives the steps in the order of State. Game gives others a read-only view of the catching.
 */
#pragma once

#include "game/minigame/variety/appeal/catching.h"
#include "game/minigame/variety/variety_main.h"

namespace Vexa::Scenes::MiniGame::MG02::AppealChance {

// The appeal chance from its curtain to the last bow.
class MG02AppealChanceScene final : public platform::Component {
 public:
  FIELDS(mockObject, Base, appealChanceManager, charaFrameList, devSlider)
  enum class State : std::int32_t {
    Introduction,
    VoltageCharge,
    AppearanceSDChar,
    Countdown,
    Go,
    GamePlaying,
    Finish,
    EndAction,
    End
  };
  static constexpr float CHANGE_TIME = 2;  // seconds of each countdown

  // Has to come before OnInitialize, which uses the manager at once.
  void SetSceneManager(const platform::Ref<UI::MG02SceneManager>& manager) { sceneManager = manager; }
  void OnInitialize();
  void OnReady();
  void OnStartGame();
  void OnFinish();
  // 0 and 1: special appeals, 2: the usual one, 3: it has failed.
  void SetEndAction(int kind);
  void ChangeScene();
  void SetSDCharacter();
  void SetPosSSP();
  void SetPosSP();
  void SetPosFailed();

  const AppealChanceManager& Game() const { return *appealChanceManager; }
  State state = State::Introduction;

  void update() override;

 private:
  void place(int slot, float x);
  bool hasPassed();
  platform::Ref<platform::Node> mockObject, Base;
  platform::Ref<AppealChanceManager> appealChanceManager;
  platform::Ref<CharaList::MG02CharaFrameList> charaFrameList;
  platform::Ref<platform::Slider> devSlider;
  platform::Ref<UI::MG02SceneManager> sceneManager;
  // Shared by the countdowns and the rest after the finish; zeroed between them.
  float time = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
