#pragma once

#include "game/styling/equip/equip_view.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::MemberProduce::AvatarChange {

// The styling screen's page with one idol, to look at her styles and to try outfits on without leaving the
// day.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, equip)
  static platform::Ref<View> Create(platform::Callback<> closed);

 private:
  platform::Ref<Styling::Equip::EquipView> equip;
};

}  // namespace Vexa::Scenes::Training::MemberProduce::AvatarChange
