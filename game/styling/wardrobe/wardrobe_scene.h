#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/styling/wardrobe/avatar_view.h"

namespace Vexa::Scenes::StylingAvatar {

// What the scene may be given. The page opens with the idol from last time all the same.
struct Argument {
  explicit Argument(int state) : openState(state) {}
  int openState;
};

// The idols are dressed here. The footer leads to it, and so does a day on which the player puts a unit
// together.
class Scene final : public QRVFW::Scene::Page {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)
  STATES(SubState, None, Initialize, Main)
  static constexpr const char* GroupName = "StylingAvatar";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();

 private:
  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& given) { sceneArg = given; }
  static void leave();
  void RequestCostumes();

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<SubState> mode_{*this};
  platform::Ref<UI::AvatarView> view_;
  std::shared_ptr<Argument> sceneArg;
  platform::Ref<platform::Node> webcam;  // what the device's camera sees, below the page
};

}  // namespace Vexa::Scenes::StylingAvatar
