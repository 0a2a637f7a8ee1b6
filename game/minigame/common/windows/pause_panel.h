#pragma once

// Nothing in the game leads here so far.

#include "platform/core/component.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGGameMain;

// The buttons of the panel.
class MGPauseSubMenu final : public platform::Component {
 public:
  enum class Mode : std::int32_t { Hide, In, Show, Out };
  FIELDS(HideObj)
  void Open() { set(Mode::In, true); }
  void Hide() { set(Mode::Out, false); }
  Mode mMode = Mode::Hide;

 private:
  void set(Mode mode, bool shown);
  platform::Ref<platform::Node> HideObj;
};

// A pause panel that a game has in its own template, whose buttons call it.
class MGPauseMenu final : public platform::Component {
 public:
  FIELDS(mSubMenu, mMGGameMain, mTapScreen, mBackPanel, mConfirmationObj)
  OPERATIONS(Pause, Hide, Show, ConfirmationOpen, ConfirmationClose, OnButtonClose, OnButtonEnd)
  void Pause();
  // The display goes until the screen is tapped.
  void Hide();
  void Show();
  void ConfirmationOpen();
  void ConfirmationClose();
  void OnButtonClose();  // goes on with the game
  void OnButtonEnd();    // gives it up
  bool IsPause = false, IsHide = false;

 private:
  platform::Ref<MGPauseSubMenu> mSubMenu;
  platform::Ref<MGGameMain> mMGGameMain;
  platform::Ref<platform::Node> mTapScreen, mBackPanel, mConfirmationObj;
};

}  // namespace Vexa::Scenes::MiniGame::Common
