#pragma once

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "game/api/player/user.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Closed {

// What the server has to say at the end, and the player's transfer id.
class View final : public platform::Component {
 public:
  static constexpr const char* GroupName = "Closed";
  FIELDS(titleText, detailText, idText, btnCopy, btn1Root, btn2Root)
  static platform::Ref<View> Create();
  void SetView(const ::HttpRequest::User::AccountProfileResponse& profile);

 private:
  void copyId(const std::string& id);
  platform::Ref<platform::Text> titleText, detailText, idText;
  platform::Ref<platform::Node> btnCopy, btn1Root, btn2Root;
  int c = 0;  // copies
  static constexpr const char* s = "\n\n\nThank you for playing :)";
};

// The game's service has ended. There is no way on from here.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Initialize, Main)
  static constexpr const char* GroupName = View::GroupName;
  void OnInitScene() override;
  void OnStartScene() override;
  void Update() override { mode_.proc(); }
  void OnDestroyScene() override;
  void Initialize_Init();

 private:
  QRVFW::Common::Mode<State> mode_{*this};
};

}  // namespace Vexa::Scenes::Closed
