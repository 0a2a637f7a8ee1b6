#pragma once

#include "game/shop/parts/item_buy_set_content.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::Shop {

// The player's drinks, and diamonds, to recover stamina with. One is chosen here and used by the manager.
class RecoveryView final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, SetCellItemBoard, cell, txt_desc, noListText, shelf)
  using Head = ::HttpRequest::Home::SvHomeHeader;
  using Option = std::shared_ptr<::HttpRequest::Recovery::SvShopRecoveryList>;
  using Options = ::HttpRequest::Records<::HttpRequest::Recovery::SvShopRecoveryList>;
  // What the player wants to use, and how often; no option when the window was only closed.
  struct Choice {
    Option option;
    int count = 0;  // 0 for AP: once
  };

  // An empty text leaves the description out.
  static platform::Ref<RecoveryView> CreateRecoveryItemListWindow(const Options& options, const Head& head,
                                                                  Stamina mode, const std::string& text,
                                                                  platform::Callback<Choice> closed);
  static const ::HttpRequest::User::SvUserAp& gaugeOf(const Head& head, Stamina mode) {
    return mode == Stamina::SP ? *head.mgm_stm : *head.adv_stm;
  }
  // The option's icon, with how many the uses take.
  static BuyCell::Icon SetItemIcon(const Option& option, const platform::Ref<platform::Node>& parent,
                                   int count);

 private:
  void SetItemRecoveryList(const Options& options, const Head& head, Stamina mode);
  void confirm(const Option& option, int count, int points);
  void fitWidth(int cells);

  platform::Ref<platform::Node> SetCellItemBoard, cell;
  platform::Ref<platform::Text> txt_desc, noListText;
  platform::Ref<platform::Image> shelf;
  Choice choice_;
};

}  // namespace Vexa::Common::UI::Shop
