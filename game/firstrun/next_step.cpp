/*
 * Moves the first run along: finishStep reports a step, then goToNextStep picks the scene.
 */
#include "game/firstrun/next_step.h"

#include "framework/scene/manager.h"
#include "game/data/tutorial.h"

namespace Vexa::Scenes::Tutorial {

void goToNextStep() {
  if (!Manager::ChangeNextTutorialScene(true)) QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
}

void finishStep(int flag) {
  auto goOn = platform::Callback<>::always(goToNextStep);
  // goOn goes in twice, so either outcome moves the player on.
  Manager::RequestTutorialClear(flag, goOn, 1, goOn);
}

}  // namespace Vexa::Scenes::Tutorial
