/*
 * Hosts the live show as a page: it creates MG00Main, hands itself over, and waits for GameEnd to
 * be called back. GameEnd moves the state to End, where End_Proc leaves the game, and
 * OnDestroyScene clears up what remains.
 */
#include "game/minigame/live/live_scene.h"

#include "framework/scene/manager.h"
#include "framework/sound/bgm_player.h"
#include "framework/ui/manager.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/way_out.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::Scene)

namespace Vexa::Scenes::MiniGame::MG00 {

using Scenes = QRVFW::Scene::Manager;
using Music = QRVFW::CRI::Sound::BGM::Player;

void Scene::OnStartScene() {
  // A repeated start doesn't load a second game.
  onStartSceneOnce.exec([this] { mode_.set(State::Load); });
}

void Scene::Load_Init() {
  mMG00Main = QRVFW::uGUI::Manager::Create<MG00Main>("Prefabs/Scenes/MiniGame/MG00/UI/GameMain",
                                                     {.group = "GameMain"});
  if (mMG00Main) mMG00Main->SetScene(this);
}

void Scene::GameEnd() {
  // Undoes what the show changed: the song may have sped up the clock, and DownLoadEnd switched
  // the clear camera off.
  platform::Clock::setScale(1);
  Music::Stop();
  Music::Pause(false);
  mode_.set(State::End);
  Util::Cam::Manager::EnableClearCamera(true);
}

void Scene::End_Proc() {
  mode_.set(State::EndWait);
  Common::LeaveGame(!isRefused);
}

void Scene::MG00SceneEnd() { Scenes::ChangeSceneNoReturn("Home"); }

void Scene::Dispose() {
  if (!mMG00Main) return;
  MG00Main::MGMainDispose();
  mMG00Main = nullptr;
}

void Scene::OnDestroyScene() {
  // Goes before the idols are disposed of, because MGMainDispose still has to detach them from the
  // world it removes.
  Dispose();
  MGContext::data().SDCharaData().Dispose();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  MiniGameDataManager::RemoveCueSheet();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::MiniGame::MG00
