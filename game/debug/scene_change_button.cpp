#include "game/debug/scene_change_button.h"

#include "framework/account/login_manager.h"
#include "framework/scene/manager.h"
#include "game/debug/tools.h"
#include "platform/ui/controls/button.h"

KNOWN(DebugSceneChangeBtn)

void DebugSceneChangeBtn::start() {
  if (!sceneName.empty()) component<platform::Button>()->onClick().add({this, [this] { Go(sceneName); }});
}

void DebugSceneChangeBtn::Go(const std::string& scene) {
  bool begins = !QRVFW::Login::Manager::UserID() && !Vexa::DebugTools::startsAlone(scene);
  QRVFW::Scene::Manager::ChangeSceneNoReturn(begins ? "Init" : scene);
}
