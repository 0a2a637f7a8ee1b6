#pragma once

#include "framework/scene/page.h"
#include "game/menu/menu_view.h"

namespace Vexa::Scenes::MainMenu {

// The last tab of the footer: a grid of buttons that the server lists.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SubState, None, Initialize, Wait, Main)
  static constexpr const char* GroupName = "MainMenu";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void Main_Init();

 private:
  void requestMenu();

  QRVFW::Scene::PageMode<SubState> mode_{*this};
  platform::Ref<UI::View> ui_view_;
  bool isStarted = false;
};

}  // namespace Vexa::Scenes::MainMenu
