/*
 * Builds and clears away the screen of a show. OnStartScene enters Load once; Load_Init creates
 * the manager first, then its parts, each in a UI group of its own, and only then lets the manager
 * initialize. OnDestroyScene takes down the same groups, so a part added in one place needs its
 * group in the other.
 */
#include "game/minigame/variety/variety_scene.h"

#include "framework/ui/manager.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/variety/appeal/appeal_scene.h"
#include "game/minigame/variety/corner/corner_scene.h"
#include "game/minigame/variety/opening.h"
#include "game/minigame/variety/result.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Scene)

namespace Vexa::Scenes::MiniGame::MG02 {

using QRVFW::uGUI::Layer;
using QRVFW::uGUI::Manager;

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode.set(State::Load); });
}

void Scene::Load_Init() {
  Util::Cam::Manager::EnableClearCamera(false);
  // The part's type comes from the Ref that is to hold it, so a call names just path and group.
  auto make = [](auto& part, const std::string& path, const char* group) {
    using Part = std::remove_reference_t<decltype(*part)>;
    part = Manager::Create<Part>("Prefabs/Scenes/MiniGame/MG02/" + path, {.group = group});
  };
  sceneManager = Manager::Create<UI::MG02SceneManager>("Prefabs/Scenes/MiniGame/MG02/MG02SceneManager",
                                                       {.group = GroupName, .layer = Layer::None});
  make(sceneManager->charaManager, "MG02CharacterManager", "MG02CharacterManager");
  make(sceneManager->openingScene, "Opening/MG02OpeningScene", "MG02Opening");
  make(sceneManager->cornerScene, "Corner/MG02CornerScene", "MG02Corner");
  make(sceneManager->appealChanceScene, "AppealChance/MG02AppealChanceScene", "MG02AppealChanceScene");
  make(sceneManager->resultScene, "Result/MG02ResultScene", "MG02ResultScene");
  // Needs charaManager in place: without it no scenery is made and no idol is added.
  sceneManager->OnInitialize();
  if (!sceneManager->mBaseData) return;
  std::string music = sceneManager->mBaseData->bgm;
  // The name is copied into the callback, which may run after this method has returned.
  Util::Loader::Manager::DownloadSound(music, {this, [music] { Util::Sound::Player::PlayBGM(music); }});
}

void Scene::OnDestroyScene() {
  auto& idols = MGContext::data().SDCharaData();
  idols.ResetPearent();  // they stand on the stage, which goes now
  Manager::ClearGroup(GroupName);
  for (const char* part :
       {"MG02CharacterManager", "MG02Opening", "MG02Corner", "MG02AppealChanceScene", "MG02ResultScene"})
    Manager::ClearGroup(part);
  if (sceneManager) sceneManager->MGMainDispose();
  idols.Dispose();
  Util::Cam::Manager::EnableClearCamera(true);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::MiniGame::MG02
