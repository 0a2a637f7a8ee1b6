/*
 * Switches the strip's help button on or off together with its disabled mark, and keeps one
 * listener of its own behind it.
 */
#include "game/story/windows/day_panel.h"

#include "game/ui/screen/head_title.h"

KNOWN(Vexa::Scenes::Drama::UI::DayPanel::View)

namespace Vexa::Scenes::Drama::UI::DayPanel {

void View::btnInteractable(bool interactable) {
  helpBtn->setInteractable(interactable);
  helpDisable->setActive(!interactable);
  if (interactable) about->play("stays");
}

void View::SetHelpAction(platform::Callback<> help, int helpId) {
  if (!help) help = Common::UI::HeadTitle::Manager::GetHelpAction(helpId);
  btnInteractable(static_cast<bool>(help));
  // The former listener goes even without new help, so repeated calls don't pile up.
  helpBtn->onClick().remove(help_);
  if (help) help_ = helpBtn->onClick().add(std::move(help));
}

}  // namespace Vexa::Scenes::Drama::UI::DayPanel
