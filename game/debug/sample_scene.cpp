/*
 * Walks through three pages, Start, Main and Result, under one shared pair of buttons. Start gives
 * way to Main when its timer runs out; from there the buttons lead on to Result or out to Home.
 * The buttons are created on entering Start and only given new texts and actions afterwards, so
 * Start has to come before the other two.
 */
#include "game/debug/sample_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::Sample::Scene)
KNOWN(Vexa::Scenes::Sample::View)
KNOWN(Vexa::Scenes::Sample::UI::NextPrev::View)

namespace Vexa::Scenes::Sample {

using platform::Callback;
using platform::Node;
using platform::Ref;
using QRVFW::Scene::Manager;

namespace UI::NextPrev {

void View::awake() {
  // The handler looks up the stored action at the time of the click, so a page can swap actions
  // without registering again.
  btnNextScene->onClick().add({this, [this] { onClickNextScene(); }});
  btnPrevScene->onClick().add({this, [this] { onClickPrevScene(); }});
}

void View::SetNextButton(Callback<> action, const std::string& label) {
  // The action has to be tested here, before it is moved from below.
  btnNextScene->node().setActive(static_cast<bool>(action));
  onClickNextScene = std::move(action);
  txtNextScene->setText(label);
}

void View::SetPrevButton(Callback<> action, const std::string& label) {
  btnPrevScene->node().setActive(static_cast<bool>(action));
  onClickPrevScene = std::move(action);
  txtPrevScene->setText(label);
}

}  // namespace UI::NextPrev

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(State::Start); });
}

void Scene::OnDestroyScene() {
  // A page that was never reached is still null here.
  for (auto& page : {goStartScene, goMainScene, goResultScene})
    if (page) page->remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

// A page lies behind everything that the UI manager makes.
Ref<Node> Scene::makePage(const std::string& title) {
  constexpr int kBehind = -1000;
  Ref<Node> page = platform::Templates::create("Prefabs/Scenes/Sample/SampleScene");
  Util::Cam::Manager::AttachCanvasCamera(page, "UICamera", kBehind);
  page->component<View>()->SetTitleName(title);
  return page;
}

void Scene::Start_Init() {
  goStartScene = makePage("サンプル:Start");
  view_ = QRVFW::uGUI::Manager::Create<UI::NextPrev::View>("Prefabs/Scenes/Sample/UI/next_prev",
                                                           {.group = GroupName});
  view_->SetNextButton({}, "進む");
  view_->SetPrevButton({}, "戻る");
  timer = 5;
  Util::Sound::Player::PlayHomeBGM();
}

void Scene::Start_Proc() {
  // With a timer of 5, steps of 0.5 reach 0 on the tenth call, and zero itself already counts as
  // over.
  timer -= platform::Clock::delta();
  if (timer <= 0) mode_.set(State::Main);
}

void Scene::Start_Term() { goStartScene->remove(); }

void Scene::Main_Init() {
  goMainScene = makePage("サンプル:Main");
  view_->SetNextButton({this, [this] { mode_.set(State::Result); }}, "結果画面へ");
  view_->SetPrevButton({this, [] { Manager::ChangeSceneNoReturn("Home"); }}, "ホームへ");
}

void Scene::Main_Term() { goMainScene->remove(); }

void Scene::Result_Init() {
  goResultScene = makePage("サンプル:Result");
  // Home is the only way on from here; the empty action hides the other button.
  view_->SetNextButton({this, [] { Manager::ChangeSceneNoReturn("Home"); }}, "ホームへ");
  view_->SetPrevButton({}, "戻る");
}

void Scene::Result_Term() { goResultScene->remove(); }

}  // namespace Vexa::Scenes::Sample
