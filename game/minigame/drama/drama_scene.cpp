/*
 * Carries the drama from loading to the way out. OnStartScene creates the waiting room, the
 * filming part and the manager, and holds the scene back with a progress entry; OnStartSceneWait
 * lets it go once the manager reports its loading done and connects to the server, whose answer
 * leads to begin or straight to leave. OnDestroyScene gives back what the drama has taken.
 */
#include "game/minigame/drama/drama_scene.h"

#include "framework/sound/bgm_player.h"
#include "framework/sound/se_player.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/way_out.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/drama/filming/photographing.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::Scene)

namespace Vexa::Scenes::MiniGame::MG01 {

using QRVFW::uGUI::Layer;
using QRVFW::uGUI::Manager;

namespace {

constexpr std::uint32_t kLoading = 99;  // the entry that holds the scene back

}  // namespace

// ---------------------------------------------------------------- how it begins

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    mode.set(State::Load);
    addProgress(kLoading);
    Util::Cam::Manager::EnableClearCamera(false);
    const std::string group = MGActionManager::GroupName;
    auto room = Manager::Create<MGWaitingRoom::MGWaitingRoom>(
        "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/MGWaitingRoom", {.group = group, .layer = Layer::None});
    auto filming = Manager::Create<MGPhotographing::MGPhotographing>(
        "Prefabs/Scenes/MiniGame/MG01/MGPhotographing/MGPhotographing",
        {.group = group, .layer = Layer::None});
    actionManager =
        Manager::Create<MGActionManager>("Prefabs/Scenes/MiniGame/MG01/MGActingScene", {.group = group});
    actionManager->onSceneChange = {this, [this] { leave(true); }};
    actionManager->waitingRoom = room;
    actionManager->photoGraphing = filming;
    // SetUp reads the waiting room's camera effect and switches the filming part off, so both have
    // to be assigned before it.
    actionManager->SetUp();
    room->node().setActive(false);
  });
}

void Scene::OnStartSceneWait() {
  if (!actionManager || !actionManager->IsLoadEnd()) return;
  onStartSceneWait.exec([this] {
    // Has to name the entry added in OnStartScene, or the scene would stay held back.
    removeProgress(kLoading);
    actionManager->HideCuts();
    actionManager->waitingRoom->OnSetUp(actionManager);
    MGContext::data().ConnectionServerToGameStart({this, [this] { begin(); }},
                                                  {this, [this] { leave(false); }});
  });
}

void Scene::begin() {
  actionManager->OnChangeMode(eModeType::WaitingRoom, eModeType::First, false);
  actionManager->waitingRoom->StartWaitngRoom();
}

// ---------------------------------------------------------------- how it ends

void Scene::leave(bool wasPlayed) {
  Util::Sound::Player::BgmStop(false);
  QRVFW::CRI::Sound::BGM::Player::Pause(false);
  // The clock's scale isn't bound to this scene; a changed one would carry over to the next.
  platform::Clock::setScale(1);
  Common::LeaveGame(wasPlayed);
}

void Scene::OnDestroyScene() {
  Common::MGMenuButton::Dispose();
  Manager::ClearGroup(MGActionManager::GroupName);
  Manager::ClearGroup(MGWaitingRoom::MGWaitingRoom::GroupName);
  Common::ScoreEffect::Dispose();
  Common::SPAppealCutIn::Dispose();
  MiniGameDataManager::RemoveCueSheet();
  QRVFW::CRI::Sound::SE::Player::RemoveCueSheet("se_drama");
  // Comes after the groups are cleared, so that assets held by nothing else count as unused.
  Util::Loader::Manager::UnloadUnusedAsset(1);
  MGContext::data().SDCharaData().Dispose();
  // Undoes the switch made in OnStartScene.
  Util::Cam::Manager::EnableClearCamera(true);
  Common::MGGameMain::DisposeLoopSe();
}

}  // namespace Vexa::Scenes::MiniGame::MG01
