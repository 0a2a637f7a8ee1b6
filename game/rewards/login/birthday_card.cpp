/*
 * Fills the birthday card with its picture, the idol's name and today's prize. The prize waits
 * under a stamp, and the reward window opens when the stamp's animation ends.
 */
#include "game/rewards/login/birthday_card.h"

#include "game/data/chara_data.h"

KNOWN(Vexa::Common::UI::LoginBonus::Birth::View)

namespace Vexa::Common::UI::LoginBonus::Birth {

using platform::Ref;

Ref<View> View::Create(const Card& card, const std::string& loadGroup, Closed closed) {
  return open<View>(card, loadGroup, std::move(closed));
}

void View::Setup(const ::HttpRequest::Home::SvAddLoginBonus& card) {
  loadTopImage(card.file);
  auto idol = CharaData::getByCharaId(card.chara_id);
  // The backgrounds count from unit 1, so unit_id 2 shows entry 1; an unknown idol shows none.
  for (int i = 0; i < static_cast<int>(unit_bg_list.size()); ++i)
    unit_bg_list[i]->setActive(idol && idol->base_data->unit_id == i + 1);
  idol_name->setText(idol ? "今日は" + idol->base_data->last_name + idol->base_data->first_name + "の日！"
                          : "");
  // No stamp is placed then, so entered goes straight to showTodaysReward.
  if (card.detail_list.empty() || !card.detail_list[0]) return;
  today_prize = prizeOf(card.detail_list[0]->prize);
  addIcon(get_item_base->find("icon"), today_prize);
  placeTodaysStamp(get_item_base->find("mark"), {this, [this] { showTodaysReward(); }});
}

}  // namespace Vexa::Common::UI::LoginBonus::Birth
