#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/styling/styling_view.h"

namespace Vexa::Scenes::Styling {

// On which page the scene opens.
struct Argument {
  explicit Argument(SceneState openState) : openState(openState) {}
  SceneState openState;
};

// The idols' styles: what each of them has, and how it grows. The pages lie in one layout and take turns
// behind a fade.
class Scene final : public QRVFW::Scene::Page, public Steps {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* GroupName = "Styling";

  void ReceiveArgumentNothing(const std::string&) override { sceneArg.reset(); }
  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();

 private:
  void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    sceneArg = std::move(argument);
  }
  void SetupScene();
  // To another page. Until that one stands nothing answers, neither a tap nor the back key.
  void ChangeSceneLocal(SceneState target);
  platform::Routine change();
  void OnBackSceneCallback();

  Once onStart_;
  QRVFW::Scene::PageMode<SceneState> mode_{*this};
  SceneState nextState = SceneState::None;
  std::shared_ptr<Argument> sceneArg;
  platform::Ref<UI::View> view_;
  bool isChanging_ = false;
};

}  // namespace Vexa::Scenes::Styling
