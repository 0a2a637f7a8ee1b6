/*
 * Shows a page with two buttons that lead back to the mode choice or on to the deck. Load_Init
 * creates the view and hands it the scene changes, and leaving the page clears the group under
 * which the view was created.
 */
#include "game/minigame/drama/repertoire.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGRepertoireSelect::View)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGRepertoireSelect::Scene)

namespace Vexa::Scenes::MiniGame::MG01::MGRepertoireSelect {

void View::SetButtonAction(eBtnType type, platform::Callback<> act) {
  auto index = static_cast<std::size_t>(type);
  // Num and places beyond the array are ignored, but a negative type isn't expected.
  if (type < eBtnType::Num && index < btnActionArray.size()) btnActionArray[index].act = std::move(act);
}

void View::awake() {
  // The action is looked up at the click, so it may be set after awake.
  for (std::size_t i = 0; i < btnActionArray.size(); ++i)
    btnActionArray[i].btn->onClick().add({this, [this, i] { btnActionArray[i].act(); }});
}

void Scene::Load_Init() {
  view = QRVFW::uGUI::Manager::Create<View>(
      "Prefabs/Scenes/MiniGame/MG01/RepertoireSelect/MGRepertoireSelect", {.group = GroupName});
  auto leadTo = [this](const char* scene) {
    return platform::Callback<>(this, [scene] {
      Util::Sound::Player::PlayOk();
      QRVFW::Scene::Manager::ChangeSceneNoReturn(scene);
    });
  };
  view->SetButtonAction(View::eBtnType::Back, leadTo("MiniGame.MGModeSelect"));
  view->SetButtonAction(View::eBtnType::Start, leadTo("MiniGame.MGDeck"));
}

void Scene::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGRepertoireSelect
