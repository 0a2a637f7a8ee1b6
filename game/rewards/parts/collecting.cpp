/*
 * Tells the player of two kinds of refusal in a small dialog, and runs reload once that is closed.
 */
#include "game/rewards/parts/collecting.h"

#include "framework/http/define.h"
#include "game/ui/window/dialog_scene.h"

namespace Vexa::Scenes::Rewards {

void TellRefusal(int code, const std::string& message, platform::Callback<> reload) {
  using Game = QRVFW::Server::ResCode;
  // For other codes reload isn't called either.
  if (code != Game::ERR_MISSION_OUT_TERM && code != Game::ERR_MISSION_DONT_CLEARED) return;
  // The number the dialog closes with makes no difference.
  Dialog::Open({.msg = message + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([reload = std::move(reload)](int) { reload(); })});
}

}  // namespace Vexa::Scenes::Rewards
