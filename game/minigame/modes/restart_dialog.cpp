/*
 * Asks the player whether an interrupted game goes on or is given up, and tells the server the
 * answer. The home screen reaches it through a hook that is set while statics are initialised. A
 * yes sends the request with 1, fills the shared mini-game context and runs `resume`. A no opens a
 * second window, and a yes there sends the request with 0. Both paths share isAsking_, so a second
 * request can't start while one is waiting for its answer.
 */
#include "game/minigame/modes/restart_dialog.h"

#include "game/api/play/minigame_select.h"
#include "game/data/connection.h"
#include "game/home/hooks.h"
#include "game/minigame/common/mg_context.h"

KNOWN(Vexa::Scenes::MiniGame::Restart::Confirmation::View)
KNOWN(Vexa::Scenes::MiniGame::Restart::View)

namespace Vexa::Scenes::MiniGame::Restart {

using ::HttpRequest::Minigame::MinigameRestartRequest;
using ::HttpRequest::Minigame::MinigameRestartResponse;
using platform::Callback;
using platform::Ref;
using Reply = std::shared_ptr<MinigameRestartResponse>;

static constexpr const char* kTitle = "アイドル活動再開";

// The home screen offers it.
static const bool kOffered = (
    Home::hooks().openMiniGameRestart =
        [](auto resume, auto closed) {
          // Without a window nothing would call `closed` later, so it is called at once.
          if (!View::Create(resume, closed)) closed();
        },
    true);

Ref<Confirmation::View> Confirmation::View::Create(Callback<> yes, Callback<> no) {
  auto window = CreateBase<View>(kTitle, "Prefabs/Scenes/MiniGame/Common/ui_mg_restart_confirmation", {});
  if (!window) return {};
  window->SetButton(0, "いいえ", BUTTON_COLOR::Red, std::move(no), true);
  // The yes leaves the window open because giveUp closes it after the server's reply; if none
  // comes, the player can press again.
  window->SetButton(1, "はい", BUTTON_COLOR::Blue, std::move(yes), false);
  window->OpenWindow();
  return window;
}

Ref<View> View::Create(Callback<> resume, Callback<> closed) {
  auto window = CreateBase<View>(kTitle, "Prefabs/Scenes/MiniGame/Common/ui_mg_restart", {});
  if (!window) return {};
  window->resume_ = std::move(resume);
  window->closed_ = std::move(closed);
  window->SetButton(0, "いいえ", BUTTON_COLOR::Red, {window.get(), [window] { window->confirm(); }}, false);
  window->SetButton(1, "はい", BUTTON_COLOR::Blue, {window.get(), [window] { window->goOn(); }}, false);
  window->OpenWindow();
  return window;
}

// Without a reply the windows stay, and the player can choose again.
void View::goOn() {
  // The exchange sets the flag and returns its old value, so a second press while waiting ends
  // here.
  if (std::exchange(isAsking_, true)) return;
  auto answered = [this](const Reply& reply, int, auto&) {
    isAsking_ = false;
    if (!reply) return;
    // The context is filled before resume_ runs, so whatever that opens finds the game's id and
    // the restart data in place.
    auto& play = MGContext::data();
    play.SetAdvFlg(false, {}, false);
    play.SetGameId(reply->minigame_id);
    play.IsRestart = true;
    play.ResRestartData = reply;
    resume_();
    CloseWindow();
  };
  Connection::Http::Request(MinigameRestartRequest::Create(1), {this, answered}, false);
}

void View::confirm() {
  if (!isAsking_ && !confirmation_)
    confirmation_ = Confirmation::View::Create({this, [this] { giveUp(); }}, {});
}

void View::giveUp() {
  if (std::exchange(isAsking_, true)) return;
  auto answered = [this](const Reply& reply, int, auto&) {
    isAsking_ = false;
    if (!reply) return;
    MGContext::data().IsRestart = false;
    // closed_ becomes the close delegate only here, so the CloseWindow in goOn doesn't report the
    // game as given up.
    SetCloseWindowDelegate(closed_);
    if (confirmation_) confirmation_->CloseWindow();
    CloseWindow();
  };
  Connection::Http::Request(MinigameRestartRequest::Create(0), {this, answered}, false);
}

}  // namespace Vexa::Scenes::MiniGame::Restart
