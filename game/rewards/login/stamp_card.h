/*
 * Declares the stamp card for a list of days; Create builds it from the server's record, starts it
 * and hands it back.
 */
#pragma once

#include <vector>

#include "game/rewards/login/login_card.h"

namespace Vexa::Common::UI::LoginBonus::Universal {

// A card of up to 28 days in rows of stamps, below a picture.
class View final : public PictureCard {
 public:
  FIELDS_AFTER(PictureCard, root_daily_item_list, null_daily_item_list0, null_daily_item_list1,
               null_daily_item_list2, null_daily_item_list3, foot)
  static constexpr const char *GroupName = "LoginBonusUniversal",
                              *kTemplate = "Prefabs/Scenes/Home/UI/ui_login_bonus_universal";

  static platform::Ref<View> Create(const Card& card, const std::string& loadGroup, Closed closed);
  static void Dispose() { QRVFW::uGUI::Manager::ClearGroup(GroupName); }

 private:
  using Nodes = std::vector<platform::Ref<Node>>;
  void Setup(const ::HttpRequest::Home::SvAddLoginBonus& card) override;
  // `day` counts from 1; its distance from `today` chooses between an old stamp, the new one and
  // the mark of the next day.
  void fillCell(const platform::Ref<Node>& cell, int day, int today, const Prize& prize);
  void stamped();

  platform::Ref<Node> foot;
  // One list of cells for each row. Setup indexes seven in each of them, even for a short card, so
  // the template must have them all.
  Nodes root_daily_item_list, null_daily_item_list0, null_daily_item_list1, null_daily_item_list2,
      null_daily_item_list3;
  std::vector<platform::Ref<platform::Animator>> stay_anim;  // stamps of the days before
  platform::Ref<platform::Animator> next_anim;
};

}  // namespace Vexa::Common::UI::LoginBonus::Universal
