/*
 * Runs the click listeners while the button is active and interactable.
 */
#include "platform/ui/controls/button.h"

KNOWN(platform::Button)

namespace platform {

void Button::click() {
  if (isActive() && isInteractable()) onClick_();
}

}  // namespace platform
