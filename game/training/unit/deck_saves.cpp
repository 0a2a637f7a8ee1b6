/*
 * Holds the dialogs for leaving a deck page and the sending of its changed decks. DeckSaves sends
 * one request per deck and counts the open ones; the page polls isDone, then isRefused, to learn
 * whether it may leave.
 */
#include "game/training/unit/deck_saves.h"

#include "framework/http/define.h"
#include "game/api/player/card.h"
#include "game/data/connection.h"
#include "game/ui/window/dialog_scene.h"

namespace Vexa::Scenes::Training::MemberProduce {

using platform::Callback;

void Tell(const std::string& text, Callback<> read) {
  Dialog::UI::View::Create({.title = "確認",
                            .msg = text,
                            .size = Dialog::Size::S,
                            .buttons = Dialog::Button::OK(),
                            .layer = QRVFW::uGUI::Layer::System},
                           {}, Callback<int>::always([read](int) { read(); }));
}

void AskToLeave(const UnitEdit& unit, Callback<Leaving> decided) {
  // Without changes the answer comes at once, inside this call and with no dialog.
  if (!unit.isChanged()) return decided(Leaving::Unchanged);
  auto buttons = Dialog::Button::DeckEditCancel();
  for (auto& button : buttons) button.isClose = true;
  Dialog::UI::View::Create({.title = "確認",
                            .msg = "編集内容を保存しますか？",
                            .size = Dialog::Size::S,
                            .buttons = buttons,
                            .layer = QRVFW::uGUI::Layer::System},
                           Callback<int>::always([decided](int button) {
                             // Any other button, such as 1, calls nobody, which is how the player
                             // stays on the page.
                             constexpr int kSave = 0, kDiscard = 2;
                             if (button == kSave) decided(Leaving::Save);
                             if (button == kDiscard) decided(Leaving::Discard);
                           }));
}

void TellRefused(const std::string& what, const std::string& message) {
  Tell(message.empty() ? what : what + "\n" + message);
}

bool IsItemMissing(int code) { return code == QRVFW::Server::ResCode::ERR_LESS_ITEM_COUNT; }

void DeckSaves::send(const platform::Tracked* owner, UnitEdit& unit) {
  requestNum = 0;
  isRefused_ = false;
  for (auto& [charaId, deck] : unit.changes()) {
    // Counted before the request goes out and taken back with its answer, good or bad, so isDone
    // holds only when each deck has been answered.
    ++requestNum;
    auto request = ::HttpRequest::Deck::DeckCardChangeRequest::Create(
        charaId, deck->index, deck->card_id_list, deck->name, int{deck->is_main});
    // sent is a copy of the deck as it was requested, so keep records what the server took even if
    // the deck is edited in the meantime.
    auto answered = [this, &unit, id = charaId, sent = *deck](auto& reply, int, const std::string& message) {
      --requestNum;
      if (reply) return unit.keep(id, sent);
      // Only the first refusal opens a message: three refused decks give one dialog, not three.
      if (!std::exchange(isRefused_, true)) TellRefused("デッキを保存できませんでした。", message);
    };
    Connection::Http::Request(request, {owner, answered});
  }
}

}  // namespace Vexa::Scenes::Training::MemberProduce
