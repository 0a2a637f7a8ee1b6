#include "game/debug/scene_change_button.h"

#include "framework/scene/manager.h"
#include "game/data/chara_data.h"
#include "game/debug/tools.h"
#include "platform/ui/controls/button.h"

KNOWN(DebugSceneChangeBtn)

void DebugSceneChangeBtn::start() {
  if (!sceneName.empty()) component<platform::Button>()->onClick().add({this, [this] { Go(sceneName); }});
}

void DebugSceneChangeBtn::Go(const std::string& scene) {
  // The title fetches the idols; a story that was the first scene has logged in without them.
  bool begins = CharaData::getList().empty() && !Vexa::DebugTools::startsAlone(scene);
  QRVFW::Scene::Manager::ChangeSceneNoReturn(begins ? "Init" : scene);
}
