/*
 * Terminates each manager before initializing it, because Manager::Initialize returns early while
 * still set up.
 */
#include "framework/ui/initializer.h"

#include "framework/ui/manager.h"

KNOWN(QRVFW::uGUI::Initializer)

namespace QRVFW::uGUI {

void Initializer::awake() {
  Manager::Terminate();
  Manager::Initialize(&node(), cam);
  TextManager::Terminate();
  TextManager::Initialize(iconArray, colorArray);
  remove();
}

}  // namespace QRVFW::uGUI
