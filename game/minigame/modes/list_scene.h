#pragma once

// Nothing in the game leads here so far.

#include <array>

#include "framework/core/mode.h"
#include "framework/core/once.h"
#include "framework/scene/base.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

class View final : public platform::Component {
 public:
  FIELDS(buttons)
  enum eBtnType : std::int32_t { Back, Go, Back_2 };
  void SetAction(eBtnType type, platform::Callback<> action) { actions_.at(type) = std::move(action); }
  void awake() override;

 private:
  void press(int type);
  std::vector<platform::Ref<platform::Button>> buttons;  // by type; further ones do nothing
  std::array<platform::Callback<>, 3> actions_;
};

// A crossing of its own: home, to the deck, or to the choice of a game. The game itself goes straight to
// those.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Load, DataInit, Game)
  static constexpr const char* GroupName = "MGMusicSelect";

  void OnStartScene() override;
  void Update() override;
  void OnDestroyScene() override;

  void Load_Init();
  void Load_Proc() { mode_.set(State::DataInit); }

 private:
  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  Once once;
};

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
