#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/debug/drawn_viewer.h"
#include "game/debug/model_editor.h"

// The screens on which developers look at the idols: the small ones, and the drawn ones.

namespace Vexa::Scenes::MiniGame {

// Shows one template, whose component does the rest.
template <class Viewer>
class ViewerScene : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)

  void OnStartScene() override {
    onStartSceneOnce.exec([this] { mode.set(State::Load); });
  }
  void OnDestroyScene() override {
    if (mModelEditorMain) mModelEditorMain->node().remove();
  }

  void Load_Init() { open(); }
  void Load_Proc() {
    if (mModelEditorMain) mode.set(State::DataInit);
  }

 protected:
  virtual void open() = 0;
  void show(const char* path);

  platform::Ref<Viewer> mModelEditorMain;

 private:
  QRVFW::Scene::PageMode<State> mode{*this};
  Once onStartSceneOnce;
};

namespace MGCharaViewer {
class Scene final : public ViewerScene<ModelViewer::ModelEditorMain> {
  void open() override;
};
}  // namespace MGCharaViewer

namespace MGCharaViewer2D {
class Scene final : public ViewerScene<Live2DViewer::VexaLive2DViewer> {
  void open() override;
};
}  // namespace MGCharaViewer2D

}  // namespace Vexa::Scenes::MiniGame
