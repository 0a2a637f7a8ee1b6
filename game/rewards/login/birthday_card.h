/*
 * Adds a place for the prize, backgrounds by unit and the idol's name to the picture card. Setup
 * overrides the base's step that fills the card, so the picture and the stamp still come from the
 * base.
 */
#pragma once

#include <vector>

#include "game/rewards/login/login_card.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::LoginBonus::Birth {

// An idol's birthday: she waves, and there is a present beside her cake.
class View final : public PictureCard {
 public:
  FIELDS_AFTER(PictureCard, get_item_base, unit_bg_list, idol_name)
  static constexpr const char *GroupName = "LoginBonusBirth",
                              *kTemplate = "Prefabs/Scenes/Home/UI/ui_login_bonus_birthday";

  static platform::Ref<View> Create(const Card& card, const std::string& loadGroup, Closed closed);
  // Works on the group, so the caller needs no reference to the view.
  static void Dispose() { QRVFW::uGUI::Manager::ClearGroup(GroupName); }

 private:
  void Setup(const ::HttpRequest::Home::SvAddLoginBonus& card) override;

  platform::Ref<Node> get_item_base;
  std::vector<platform::Ref<Node>> unit_bg_list;
  platform::Ref<platform::Text> idol_name;
};

}  // namespace Vexa::Common::UI::LoginBonus::Birth
