#include "game/rewards/parts/collecting.h"

#include "framework/http/define.h"
#include "game/data/connection.h"
#include "game/ui/screen/footer.h"
#include "game/ui/window/dialog_scene.h"

namespace Vexa::Scenes::Rewards {

void TellRefusal(int code, const std::string& message, platform::Callback<> reload) {
  using Game = QRVFW::Server::ResCode;
  if (code != Game::ERR_MISSION_OUT_TERM && code != Game::ERR_MISSION_DONT_CLEARED) return;
  Dialog::Open({.msg = message + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([reload = std::move(reload)](int) { reload(); })});
}

void UpdateFooter() {
  using Request = ::HttpRequest::Home::GetHomeInfoRequest;
  Connection::Http::SendUnseen(Request::Create(), Connection::Finished::always([](auto& reply, int, auto&) {
                                 if (auto info = std::static_pointer_cast<Request::ReplyRecord>(reply))
                                   Common::UI::Footer::Manager::SetFootStatus(info->foot);
                               }));
}

}  // namespace Vexa::Scenes::Rewards
