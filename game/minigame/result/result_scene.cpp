/*
 * Runs the result as a scene of its own. The load step creates the screen, the data step starts it
 * and hands it SceneEnd() as its exit, and SceneEnd() chooses where to go from the play's chapter
 * flag. OnDestroyScene() then clears away the screen, title and UI group.
 */
#include "game/minigame/result/result_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/screen/head_title.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::Scene)

namespace Vexa::Scenes::MiniGame::MGResult {

using Scenes = QRVFW::Scene::Manager;
using Sounds = Util::Sound::Player;

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(State::Load); });
}

void Scene::Load_Init() {
  mResult = QRVFW::uGUI::Manager::Create<Common::ResultScreen>("Prefabs/Scenes/MiniGame/MGResult/UI/MGResult",
                                                               {.group = GroupName});
}

void Scene::DataInit_Init() {
  Sounds::PlayBGM(Util::Sound::BGM_ID::bgm_03_0002);
  // Without a screen nobody would ever call the exit action, so the scene ends at once.
  if (!mResult) return SceneEnd();
  mResult->OnInitialize({});
  mResult->SetExitAction({this, [this] { SceneEnd(); }});
}

void Scene::SceneEnd() {
  auto& play = MGContext::data();
  // A chapter supplies its own way on; otherwise the mode selection opens for the same game.
  if (play.GetAdvFlg())
    play.OnEndResultAct();
  else
    Scenes::ChangeSceneNoReturn("MiniGame.MGModeSelect", play.GetGameId());
}

void Scene::SceneEndToHome() { Scenes::ChangeSceneNoReturn("Home"); }

void Scene::OnDestroyScene() {
  if (mResult) mResult->node().remove();
  Vexa::Common::UI::HeadTitle::Manager::Dispose();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
