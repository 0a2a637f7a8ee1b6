/*
 * Declares the page that asks the server what can be played and shows the doors. Two of its hooks
 * have a partner that waits for what they began: first the reply, then the pictures. mode_ moves
 * from Load to DataInit, which starts the music.
 */
#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/modes/mode_select.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::MiniGame::MGModeSelect {

// Where free play begins, and where it comes back to. The argument is the game to come back to.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)
  ARGUMENTS(int)
  RESULTS(int)
  static constexpr const char* GroupName = MGModeSelect::GroupName;

  void ReceiveArgumentNothing(const std::string& prevSceneId) override;
  void OnInitScene() override;
  void OnInitSceneWait() override;
  void OnStartScene() override;
  void OnStartSceneWait() override;
  void OnDestroyScene() override;

  // Nothing to do: Load is entered as the reply arrives, and begin() builds the view.
  void Load_Init() {}
  void Load_Proc() { mode_.set(State::DataInit); }
  void DataInit_Init();

 private:
  static constexpr std::uint32_t kProgress = 101;

  void ReceiveArgument(const std::string& prevSceneId, int gameId);
  void ReceiveResult(const std::string& prevSceneId, const std::string& resultSceneId, int gameId);
  void begin();
  void createStrips();
  void leave();
  static void ViewIngameNavi(int id);
  void leaveWithoutReply();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<View> view_;
  platform::Ref<MGModeSelect> mMGModeSelect;
  platform::Ref<Vexa::Common::UI::SystemBG::View> bg;
  // Null until the reply is there, and still null after a refusal; begin() chooses its way by it.
  std::shared_ptr<MinigameSelectResponse> resData;
  bool isRefused_ = false, isLeaving_ = false;
  std::string refusal_;
  Once once;
};

}  // namespace Vexa::Scenes::MiniGame::MGModeSelect
