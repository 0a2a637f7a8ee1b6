/*
 * Holds the gallery's page: Initialize loads the list and List shows it, while mode_ leads from
 * one to the other and view_ is shared by both.
 */
#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/menu/gallery/gallery_view.h"

namespace Vexa::Scenes::Gallery {

// The movies that can be watched again.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SubState, None, Initialize, List)
  static constexpr const char* GroupName = "Gallery";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void List_Init();

 private:
  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<SubState> mode_{*this};
  platform::Ref<UI::View> view_;
};

}  // namespace Vexa::Scenes::Gallery
