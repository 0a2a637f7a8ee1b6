/*
 * Carries a catalogue entry from its limits to the player's possession. timesLeft and limitLine
 * read the same counters, one for the logic and one for the shelf text. A purchase is meant to go
 * through askToBuy, then buy, then tellBought, each passing on by callback. buy brings the
 * player's items and diamonds up to date before it reports success, and hands failures to refused.
 */
#include "game/shop/parts/purchase.h"

#include "framework/core/time.h"
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "game/data/connection.h"
#include "game/ui/cards/duplicate_bonus.h"
#include "game/ui/items/check_window.h"
#include "game/ui/parts/amount.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/ui/text.h"
#include "platform/values/format.h"

namespace Vexa::Common::UI::Shop {

using Catalog = ::HttpRequest::ItemShop::SvCatalogList;
using platform::Callback;

int timesLeft(const Catalog& entry) {
  // -1 stands for "no limit seen yet" and is also the result when neither limit is set, so callers
  // must not treat it as a small number.
  int left = -1;
  auto limit = [&](int most, int used) {
    // A limit of 0 or less is ignored, and use above the limit counts as none left. With 5 a day
    // and 1 used, 4 are left; if the sale's limit is 3 with 2 used, the result drops to 1.
    if (most > 0) left = std::min(left < 0 ? most : left, std::max(most - used, 0));
  };
  limit(entry.limit_num, entry.user_limit_num);
  limit(entry.term_limit_num, entry.user_term_limit_num);
  return left;
}

bool isUsedUp(const Catalog& entry) { return timesLeft(entry) == 0; }

// A limit a day or a month, or for as long as the entry is sold.
std::string limitLine(const Catalog& entry) {
  auto times = [](int limit, int used) { return platform::format("{0}回（{1}/{0}）", limit, used); };
  // With a limit type set, only the repeating limit is written, although timesLeft still takes the
  // sale's own limit into account.
  if (entry.limit_type != 0) {
    if (entry.limit_num < 1) return "購入制限：なし";
    std::string often = times(entry.limit_num, entry.user_limit_num);
    // Types other than 1 and 2 get an empty line, even though their limit still counts.
    return entry.limit_type == 1 ? " 日に" + often : entry.limit_type == 2 ? " 月に" + often : "";
  }
  // Without an end, only a sale that also has no start is called unlimited; one with a start gets
  // an empty line.
  if (entry.term_end <= 0) return entry.term_start == 0 ? "購入制限：なし" : "";
  std::string end =
      "購入期限： " +
      QRVFW::Common::Time::UnixTime::ConvertDateTimeString(entry.term_end, "yyyy/MM/dd  HH:mm") + "まで";
  return entry.term_limit_num < 1 ? end : end + " " + times(entry.term_limit_num, entry.user_term_limit_num);
}

std::string withDiamond(int count) { return "[cus icon=ui_icon_txt_diamond] " + amount(count); }

void offer(platform::Button& button, bool isOffered) {
  platform::Color colour;
  fromText(colour, isOffered ? "white" : "ink");
  button.setInteractable(isOffered);
  for (auto& text : button.node().componentsBelow<platform::Text>(true)) text->setColor(colour);
}

void askToBuy(const Entry& entry, const std::string& question, Callback<> confirmed) {
  // The answer is read when the window reports back; a refusal ends here and `confirmed` is not
  // run.
  auto answered = [confirmed = std::move(confirmed)] {
    if (Item::View::Decide()) confirmed();
  };
  Item::View::CreateConfirm("購入確認", std::make_shared<PrizeData>(entry->get_prize), question,
                            Callback<>::always(answered), false, true);
}

// The player has heard of a sale that is over, not of what is missing.
static void refused(int code, const std::string& message, const Callback<>& changed) {
  using Code = QRVFW::Server::ResCode;
  // These two codes mean that the shelves are outdated, so the caller is told at once, without a
  // dialog.
  if (code == Code::ERR_SHOP_OUT_OF_TERM || code == Code::ERR_SHOP_CNT_OVER) return changed();
  // Only a lack of diamonds or items is explained here. Other codes run neither `bought` nor
  // `changed`.
  if (code != QRVFW::Common::Server::ResCode::CP_LESS && code != Code::ERR_LESS_ITEM_COUNT) return;
  std::string text = message.empty() ? "購入できませんでした。" : message;
  Scenes::Dialog::Open({.msg = text + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                        .size = Dialog::Size::S,
                        .closed = Callback<int>::always([changed](int) { changed(); }),
                        .buttons = Dialog::Button::OK()});
}

void buy(const Entry& entry, Callback<const PrizeData::List&> bought, Callback<> changed) {
  using Request = ::HttpRequest::ItemShop::ItemShopExecRequest;
  // The callbacks are captured by value because the answer comes after buy has returned.
  auto answered = [=](auto& reply, int code, auto& message) {
    if (!reply) return refused(code, message, changed);
    // Items, rewards and the diamond balance are stored first, so `bought` already sees the new
    // state.
    ItemData::update(reply->item);
    auto came = PrizeData::add(reply->reward);
    Header::Manager::SetHeadStatusCP(reply->cp);
    bought(came);
  };
  Connection::Http::Request(Request::Create(entry->catalog_id),
                            Connection::FinishedWith<Request::ReplyRecord>::always(answered), false);
}

void tellBought(const Entry& entry, const PrizeData::List& came, std::string text, Callback<> closed) {
  // Photos and clothes don't go to the item box.
  using Define = QRVFW::Server::GameDef;
  if (entry->get_prize->type == Define::PRIZE_TYPE_COSTUME)
    text += "\n(「着せ替え」で着られます。)";
  else if (entry->get_prize->type != Define::PRIZE_TYPE_CARD)
    text += "\n(アイテムBOXに送られました。)";
  // `closed` is handed on to the second dialog, so it is not run when the first one closes.
  auto told = [=] { Scenes::LimitBreak::UI::View::OpenLimitBreakDialog(came, closed); };
  Item::View::Create("購入確認", std::make_shared<PrizeData>(entry->get_prize), text,
                     Callback<>::always(told), false, true);
}

}  // namespace Vexa::Common::UI::Shop
