/*
 * Checks whether the diamonds suffice, sends the use to the server, and shows either what was
 * recovered or why it was refused. The balance and the gauge come from resShop, so the shop must
 * have been loaded before, as GetShopHttp does. Each way out runs `end` or hands it to the next
 * window, which keeps the chain from ending twice.
 */
#include "framework/http/define.h"
#include "game/api/player/user.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/item_data.h"
#include "game/shop/dialogs/manager.h"
#include "game/ui/items/check_window.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/text_window.h"
#include "platform/values/format.h"

// From the player's choice in the recovery window to the fuller gauge.

namespace Vexa::Common::UI::Shop {

using platform::Callback;
using Sound = Util::Sound::Player;
using Window = TextWindow::View;

void Manager::use(const RecoveryView::Choice& choice, Stamina mode, const std::string& text, const End& end) {
  if (!choice.option) return end();
  auto& balance = *resShop->head->user->cp;
  // A count of 0 is one use. At 30 diamonds each and a balance of 10, 30 are needed and 20 are
  // missing; an item needs no diamonds, so it never falls short here.
  int needed = isForDiamonds(*choice.option) ? choice.option->use_cp * std::max(choice.count, 1) : 0;
  int missing = needed - balance.buy - balance.free;
  // After buying diamonds the chain is over: the recovery isn't resumed, and the player has to
  // choose again.
  missing <= 0 ? UseItemExecHttp(choice, mode, text, end) : AskForDia(missing, end);
}

// A repeated request is the same one to the server, so that nothing is used twice.
void Manager::UseItemExecHttp(const RecoveryView::Choice& choice, Stamina mode, const std::string& text,
                              const End& end) {
  using Request = ::HttpRequest::User::UserTimeRecoveryRequest;
  auto& option = *choice.option;
  Connection::Http::Request(
      Request::Create(static_cast<int>(mode), option.use_uniq_id, option.use_cp, choice.count),
      Connection::FinishedWith<Request::ReplyRecord>::always([=](auto& reply, int code, auto& message) {
        if (!reply) return UserTimeRecoveryResCheck(code, message, mode, text, end);
        if (reply->item) ItemData::update(reply->item);
        Header::Manager::SetHeadStatus(reply->head);
        UseItemDialogEnd(choice.option, choice.count, mode, end);
      }),
      false);
}

void Manager::UserTimeRecoveryResCheck(int code, const std::string& message, Stamina mode,
                                       const std::string& text, const End& end) {
  using Code = QRVFW::Server::ResCode;
  bool isShort = code == QRVFW::Common::Server::ResCode::CP_LESS || code == Code::ERR_LESS_ITEM_COUNT;
  if (!isShort && code != Code::ERR_HOME_RECOVER_OVER) return end();  // the player knows already
  // What the player has differs from what the window showed: another look.
  auto closed = [=](int) { isShort ? GetShopHttp(mode, text, end) : end(); };
  auto window = Window::Create("確認", message, Callback<int>::always(closed));
  window->SetButton(0, "OK", Window::BUTTON_COLOR::Blue, {window.get(), [] { Sound::PlayOk(); }}, true);
}

void Manager::UseItemDialogEnd(const Option& option, int count, Stamina mode, End end) {
  // The price is multiplied by the uses: two at 30 diamonds read as 60, two drinks as 2. Two
  // drinks of 5 SP give "SPを10", while AP is named without an amount.
  int uses = std::max(count, 1), unit = isForDiamonds(*option) ? option->use_cp : 1;
  std::string gain = "APを";
  if (mode == Stamina::SP)
    gain = platform::format("SPを{0}",
                            uses * recoveredPoints(*option, RecoveryView::gaugeOf(*resShop->head, mode)));
  std::string text =
      platform::format("{0}を {1}個使用して、\n {2}回復しました。", wordFor(*option), unit * uses, gain);
  auto icon = RecoveryView::SetItemIcon(option, {}, uses);
  Item::View::CreateItemText("使用確認", {&icon->node()}, text, std::move(end));
}

}  // namespace Vexa::Common::UI::Shop
