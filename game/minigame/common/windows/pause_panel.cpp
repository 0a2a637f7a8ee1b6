/*
 * Runs a pause panel built into a game's own template, switching its parts on and off and passing
 * each step on to the game. Pause and OnButtonClose both call the game's Pause(), which switches
 * it either way.
 */
#include "game/minigame/common/windows/pause_panel.h"

#include "game/minigame/common/game_main.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGPauseSubMenu)
KNOWN(Vexa::Scenes::MiniGame::Common::MGPauseMenu)

namespace Vexa::Scenes::MiniGame::Common {

void MGPauseSubMenu::set(Mode mode, bool shown) {
  mMode = mode;
  (HideObj ? HideObj : platform::Ref<platform::Node>(&node()))->setActive(shown);
}

void MGPauseMenu::Pause() {
  // A second call would set the game going again behind the open panel.
  if (IsPause) return;
  IsPause = true;
  node().setActive(true);
  mSubMenu->Open();
  mMGGameMain->Pause();
}

void MGPauseMenu::Hide() {
  IsHide = true;
  mBackPanel->setActive(false);
  mSubMenu->Hide();
  mMGGameMain->MenuHide();
  mTapScreen->setActive(true);
}

void MGPauseMenu::Show() {
  IsHide = false;
  mBackPanel->setActive(true);
  mMGGameMain->MenuShow();
  mSubMenu->Open();
  mTapScreen->setActive(false);
}

void MGPauseMenu::ConfirmationOpen() {
  mSubMenu->Hide();
  // The question takes the place of the buttons, and ConfirmationClose swaps them back.
  mConfirmationObj->setActive(true);
}
void MGPauseMenu::ConfirmationClose() {
  mSubMenu->Open();
  mConfirmationObj->setActive(false);
}

void MGPauseMenu::OnButtonClose() {
  IsPause = false;
  mSubMenu->Hide();
  node().setActive(false);
  mMGGameMain->Pause();
}

void MGPauseMenu::OnButtonEnd() {
  IsPause = false;
  mSubMenu->Hide();
  node().setActive(false);
  // True marks the end as giving up.
  mMGGameMain->ModeChangeEnd(true);
}

}  // namespace Vexa::Scenes::MiniGame::Common
