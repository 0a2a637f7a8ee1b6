/*
 * Opens the window that thanks for a purchase of diamonds, with one total for both the icon and
 * the text, and leaves what follows to the caller's callback.
 */
#pragma once

#include "game/shop/parts/buy_cell.h"
#include "game/ui/items/check_window.h"

namespace Vexa::Common::UI::Shop {

// Tells how many diamonds the player has bought.
struct ItemTextView {
  static platform::Ref<Item::View> CreateDiaItemTextWindow(int count, platform::Callback<> closed) {
    auto icon = BuyCell::createIcon(BuyCell::DIA_PICTURE, count);
    return Item::View::CreateItemText("ダイヤ購入", {&icon->node()},
                                      "ダイヤ[" + std::to_string(count) + "個] 購入しました。",
                                      std::move(closed));
  }
};

}  // namespace Vexa::Common::UI::Shop
