#pragma once

// Nothing in the game leads here so far.

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "platform/ui/controls/button.h"

// A choice of dramas between the choice of games and the deck. The general choice of programs does the same.
namespace Vexa::Scenes::MiniGame::MG01::MGRepertoireSelect {

class View final : public platform::Component {
 public:
  enum class eBtnType : std::int32_t { Back, Start, Num };
  struct ButtonAction {
    FIELDS(btn)
    platform::Ref<platform::Button> btn;
    platform::Callback<> act;
  };
  FIELDS(btnActionArray)

  void SetButtonAction(eBtnType type, platform::Callback<> act);
  void awake() override;

 private:
  std::vector<ButtonAction> btnActionArray;  // by eBtnType
};

class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)
  static constexpr const char* GroupName = "MGRepertoireSelect";

  void OnStartScene() override {
    onStartSceneOnce.exec([this] { mode.set(State::Load); });
  }
  void OnDestroyScene() override;

  void Load_Init();
  void Load_Proc() { mode.set(State::DataInit); }

 private:
  QRVFW::Scene::PageMode<State> mode{*this};
  platform::Ref<View> view;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGRepertoireSelect
