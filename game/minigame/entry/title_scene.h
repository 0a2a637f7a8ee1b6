#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/entry/title_view.h"

namespace Vexa::Scenes::MiniGame::MGAdvToMg {

// Between a story and its mini-game: what is to be played, and by whom. From here the deck follows.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)
  static constexpr const char* GroupName = "MGAdvToMg";

  void OnStartScene() override;
  void OnDestroyScene() override;
  void Load_Init();

 private:
  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<View> view_;
  platform::Ref<MinigameUseData> panel_;
  platform::Shared<Reply> resData;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::MiniGame::MGAdvToMg
