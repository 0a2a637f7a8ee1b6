/*
 * Runs the styling scene: it builds the layout and the bars, asks the server for the badges, and
 * opens the first page once the request has been answered. Later changes go through
 * ChangeSceneLocal, which notes the target in nextState and starts a routine that swaps the pages
 * behind a fade. mode_ holds the page that stands, and the back key chooses its target by it;
 * isChanging_ turns away further requests while a change runs.
 */
#include "game/styling/styling_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/common/transition.h"
#include "game/data/connection.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"
#include "platform/core/log.h"

KNOWN(Vexa::Scenes::Styling::Scene)

namespace Vexa::Scenes::Styling {

using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;

void Scene::OnStartScene() {
  onStart_.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    mode_.set(SceneState::Initialize);
  });
}

void Scene::Initialize_Init() {
  view_ =
      QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Styling/UI/styling_ui", {.group = GroupName});
  Footer::Create(Footer::NowTab::Style);
  Footer::Start();
  Header::Create(Common::UI::Header::TYPE::SIMPLE);
  Header::Start();
  Util::Sound::Player::PlayHomeBGM();
  view_->Init({this, [this] { OnBackSceneCallback(); }},
              {this, [this](SceneState target) { ChangeSceneLocal(target); }});
  Connection::Http::Request(::HttpRequest::Chara::StyleEquipInfoRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Without the marks the pages lead on all the same.
                               if (reply)
                                 view_->data->badgeList = reply->badge_list;
                               else
                                 platform::Log::error("Response null!!");
                               // The badges are stored before this, so the first page is already
                               // set up with them. Without an argument the scene opens on the
                               // menu.
                               nextState = sceneArg ? sceneArg->openState : SceneState::Menu;
                               SetupScene();
                             }});
}

void Scene::OnDestroyScene() {
  if (view_) view_->Cleanup();
  Common::UI::Bars::End(GroupName);
}

// ---------------------------------------------------------------- the pages

void Scene::SetupScene() {
  view_->Setup(nextState);
  mode_.set(nextState);
}

void Scene::ChangeSceneLocal(SceneState target) {
  // A second request during a change is dropped, not queued, so nextState can't be overwritten by
  // it before the routine reads it.
  if (std::exchange(isChanging_, true)) return;
  nextState = target;
  view_->startRoutine(change());
}

platform::Routine Scene::change() {
  auto fade = Transition::Manager::Get(Transition::TYPE::FADE);
  fade->Play(true);
  while (!fade->IsDone()) co_yield platform::Wait{};
  co_yield platform::Wait{};
  // Clear goes over all pages, so it has to come before SetupScene; the other way round it would
  // clear the new page too.
  view_->Clear();
  SetupScene();
  fade->Play(false);
  while (!fade->IsDone()) co_yield platform::Wait{};
  // Released only when the fade has gone, not as soon as the new page is set up.
  isChanging_ = false;
}

void Scene::OnBackSceneCallback() {
  if (isChanging_) return;
  if (mode_.isState(SceneState::Menu)) return QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
  // Material goes back one step to Enhance; from Result, Equip or List the way leads to the menu.
  ChangeSceneLocal(mode_.isState(SceneState::Material) ? SceneState::Enhance : SceneState::Menu);
}

}  // namespace Vexa::Scenes::Styling
