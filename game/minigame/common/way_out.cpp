/*
 * Chooses the scene that follows a game by the chapter flag in MGContext and by whether the game
 * was played.
 */
#include "game/minigame/common/way_out.h"

#include "framework/scene/manager.h"
#include "game/data/auto_play.h"
#include "game/minigame/common/mg_context.h"

namespace Vexa::Scenes::MiniGame::Common {

void LeaveGame(bool wasPlayed) {
  using Scenes = QRVFW::Scene::Manager;
  auto& play = MGContext::data();
  if (!play.GetAdvFlg()) return Scenes::ChangeSceneNoReturn("MiniGame.MGModeSelect", play.GetGameId());
  if (wasPlayed) {
    play.OnEndResultAct();
    // The flag is read a second time because OnEndResultAct() can clear it.
    if (!play.GetAdvFlg()) return;  // the story goes on
  } else {
    play.SetAdvFlg(false, {}, false);
    Training::ADVAutoPlayManager::Instance().isAutoPlay = false;
  }
  Scenes::ChangeSceneNoReturn("Training.Calendar");
}

}  // namespace Vexa::Scenes::MiniGame::Common
