#pragma once

#include "framework/scene/page.h"
#include "game/photo/menu/menu_view.h"

namespace Vexa::Scenes::CardMenu {

// The photo tab of the footer. From here photos are arranged, grown and looked at.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Initialize, CardMenu)
  static constexpr const char* GroupName = "CardMenu";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void CardMenu_Init() { view_->SetViewInit(); }

 private:
  void RequestCardMenu();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> view_;
  bool isStarted_ = false;
};

}  // namespace Vexa::Scenes::CardMenu
