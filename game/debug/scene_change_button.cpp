#include "game/debug/scene_change_button.h"

#include "framework/scene/manager.h"
#include "platform/ui/controls/button.h"

KNOWN(DebugSceneChangeBtn)

void DebugSceneChangeBtn::start() {
  if (!sceneName.empty())
    component<platform::Button>()->onClick().add(
        {this, [this] { QRVFW::Scene::Manager::ChangeSceneNoReturn(sceneName); }});
}
