/*
 * Makes one button for each configured server and hands presses on to the callbacks that the owner
 * sets.
 */
#include "game/boot/server_select.h"

#include "platform/ui/text.h"

KNOWN(Vexa::DebugMenu::DebugServerSelect)

namespace Vexa::DebugMenu {

void DebugServerSelect::start() {
  for (auto& server : _serverData) {
    auto made = platform::Node::copy(_btnCommonPrb, _gridTrans);
    made->setActive(true);
    made->componentBelow<platform::Text>(true)->setText(server.name);
    // The lambda holds its own copy of the address, so a later press doesn't depend on the loop's
    // variable.
    made->componentBelow<platform::Button>(true)->onClick().add(
        {this, [this, url = server.url] { onClickSelectServer(url); }});
  }
  _btnFree->onClick().add({this, [this] { onClickFree(); }});
}

}  // namespace Vexa::DebugMenu
