#pragma once

#include <array>

#include "game/minigame/common/windows/pause_window.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGGameMain;

// AUTO, pause and speed-up, in the corner of every mini-game:
//
//   MenuButton = MGMenuButton::Create(this);
//   MenuButton->SetRetireAct({this, [this] { leave(); }});
//   ...
//   MGMenuButton::Dispose();
class MGMenuButton final : public platform::Component {
 public:
  FIELDS(btn_null, hideFillBtn)
  static constexpr const char* GroupName = "MiniGameCommonUI";
  // Skip is the place of the speed-up; SpeedUp and SASuccess stay empty.
  enum class eButtonType : std::int32_t { Auto, Pause, Skip, SpeedUp, SASuccess, Num };
  using PauseButton = Pause::ePauseButtonType;

  // The one bar; made when there is none.
  static platform::Ref<MGMenuButton> Create(const platform::Ref<MGGameMain>& gamemain);
  // Back to normal speed. Remembers whether the game was sped up.
  static void Dispose();

  // ---- the buttons

  platform::Ref<platform::Toggle> GetToggle(eButtonType type) const {
    return toggleAry[static_cast<int>(type)];
  }
  bool IsOn(eButtonType type) const;
  void IsOn(eButtonType type, bool flag);  // its listeners are told
  void SetToggleAction(eButtonType type, platform::Callback<bool> act);
  void ClearToggleAction(eButtonType type);
  void SetEnable(eButtonType type, bool shown);
  void SetInteractable(eButtonType type, bool flag);

  // ---- the pause window

  platform::Ref<Pause::View> PauseView() const { return pauseView; }
  // Before what the button does by itself.
  void AddPauseBtnAction(PauseButton type, platform::Callback<> act);
  void SetRetireAct(platform::Callback<> act) { onRetireAct = std::move(act); }
  // When the player brings the display back.
  void SetActReturnByHideUI(platform::Callback<> act) { onHideFillClick = std::move(act); }
  void InitPauseWindow();

  platform::Callback<> onHideFillClick, onPauseInit;

 private:
  static constexpr const char* SpeedKey = "MGSkipFlg";
  void OnInitialize(const platform::Ref<MGGameMain>& gamemain);
  void makeButtons();
  void onSpeedUp(bool on);
  void onAuto(bool on);
  void resume();
  void hideDisplay();
  void showDisplay();
  void askRetire();
  void retire();

  static inline platform::Ref<MGMenuButton> menu;
  std::vector<platform::Ref<platform::Node>> btn_null;
  platform::Ref<platform::Button> hideFillBtn;  // all over the screen while the display is hidden
  std::array<platform::Ref<platform::Toggle>, 5> toggleAry;
  std::array<platform::Event<>, 3> pauseAct;
  platform::Callback<> onRetireAct;
  std::vector<platform::Ref<platform::Node>> hideUiList;
  platform::Ref<Pause::View> pauseView;
  platform::Ref<RetireConfirmation::View> retireView;
};

}  // namespace Vexa::Scenes::MiniGame::Common
