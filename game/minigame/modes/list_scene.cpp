/*
 * Shows a view whose three buttons each lead to another scene. Load_Init creates the view and
 * hands it the actions; View keeps them by button type, and press() looks them up at the tap. The
 * view belongs to a group that is cleared when the scene is destroyed.
 */
#include "game/minigame/modes/list_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::View)
KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::Scene)

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

using Scenes = QRVFW::Scene::Manager;

void View::awake() {
  for (int type = 0; auto& button : buttons) {
    // type is captured by value, as the counter moves on after each button.
    button->onClick().add({this, [this, type] { press(type); }});
    ++type;
  }
}

void View::press(int type) {
  // A fourth button has type 3, which is not below 3, so its tap is dropped.
  if (type < static_cast<int>(actions_.size())) actions_[type]();
}

void Scene::OnStartScene() {
  once.exec([this] { mode_.set(State::Load); });
}

void Scene::Load_Init() {
  view_ = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/MiniGame/MGMusicSelect/UI/MGMusicSelect",
                                             {.group = GroupName});
  if (!view_) return;
  view_->SetAction(View::Back, {this, [] {
                                  Util::Sound::Player::PlayOk();
                                  Scenes::ChangeSceneNoReturn("Home");
                                }});
  view_->SetAction(View::Go, {this, [] { Scenes::ChangeSceneNoReturn("MiniGame.MGDeck"); }});
  view_->SetAction(View::Back_2, {this, [] { Scenes::ChangeSceneNoReturn("MiniGame.MGModeSelect"); }});
}

void Scene::Update() {
  if (state != Base::State::Destroy) mode_.proc();
}

void Scene::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
