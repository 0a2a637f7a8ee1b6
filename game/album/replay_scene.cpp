/*
 * Plays one story handed over as a script and returns to the caller's screen. A hook set during
 * static initialisation wraps the script in Args and changes the scene; Drama_Init then builds the
 * script controller from them, and its end callback leads to DramaSceneEnd, which leaves the
 * scene.
 */
#include "game/album/replay_scene.h"

#include "framework/account/master_records.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/home/hooks.h"
#include "game/story/player/script_controller.h"

KNOWN(Vexa::Scenes::EpisodeChapterEvent::Scene)

namespace Vexa::Scenes::EpisodeChapterEvent {

using QRVFW::Scene::Manager;

[[maybe_unused]] static const bool kJoined = [] {
  Home::hooks().playStory = [](auto& script) {
    auto story = std::make_shared<Args>();
    story->sres = script;
    Manager::ChangeScene("DramaLoading", story);
  };
  return true;
}();

void Scene::Drama_Init() {
  std::string script = args ? args->script() : "";
  // Leaves before anything is created, so goDramaScene stays null; OnDestroyScene checks for that.
  if (script.empty()) return Manager::BackSceneResultNothing();
  dramaScriptController =
      QRVFW::uGUI::Manager::Create<Drama::ScriptController>("Prefabs/Scenes/Drama/DramaScene");
  goDramaScene = &dramaScriptController->node();
  goDramaScene->setActive(false);
  dramaScriptController->SetSceneEndCallback({this, [this] { DramaSceneEnd(); }});
  dramaScriptController->SetEventData(std::make_shared<QRVFW::HttpRequest::Vexa::CalendarEvent>());
  dramaScriptController->isStoryMode = true;
  dramaScriptController->storyBlockSelect = args->bselect;
  dramaScriptController->AwakeStoryScene();
  dramaScriptController->SetLoadAsset(script);
}

void Scene::DramaSceneEnd() {
  dramaScriptController->SetEnd();
  // args can't be null here: without them the script is empty, and Drama_Init returns before it
  // sets the callback that leads here.
  args->cb();
  args->retArg.empty() ? Manager::BackSceneResultNothing() : Manager::BackScene(args->retArg);
}

void Scene::OnDestroyScene() {
  if (goDramaScene) goDramaScene->remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::EpisodeChapterEvent
