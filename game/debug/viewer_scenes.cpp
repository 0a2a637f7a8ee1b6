/*
 * Opens the two character viewers from their templates. The base's show does the shared work and
 * keeps the viewer component, for which the page waits before it leaves its Load state.
 */
#include "game/debug/viewer_scenes.h"

#include "framework/assets/manager.h"
#include "framework/scene/manager.h"
#include "game/common/camera_registry.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MGCharaViewer::Scene)
KNOWN(Vexa::Scenes::MiniGame::MGCharaViewer2D::Scene)

namespace Vexa::Scenes::MiniGame {

template <class Viewer>
void ViewerScene<Viewer>::show(const char* path) {
  constexpr int kBehind = -1000;
  // Nobody has logged in: there is nothing to show yet.
  if (!QRVFW::Ab::Manager::Initialized()) return QRVFW::Scene::Manager::ChangeSceneNoReturn("Init");
  auto page = platform::Templates::create(path);
  if (!page) return;
  Util::Cam::Manager::AttachCanvasCamera(page, "UICamera", kBehind);
  mModelEditorMain = page->template component<Viewer>();
}

void MGCharaViewer::Scene::open() {
  show("Prefabs/Scenes/MiniGame/MGCharaViewer/MGCharaViewer");
  if (!mModelEditorMain) return;
  mModelEditorMain->ExitAction(
      platform::Callback<>::always([] { QRVFW::Scene::Manager::ChangeSceneNoReturn("Home"); }));
  // Only this viewer needs an exit and a list of models from outside.
  mModelEditorMain->SetModelID(ModelViewer::ModelEditorMain::AllModels());
}

void MGCharaViewer2D::Scene::open() { show("Prefabs/Scenes/MiniGame/MGCharaViewer2D/VexaLive2DViewer"); }

}  // namespace Vexa::Scenes::MiniGame
