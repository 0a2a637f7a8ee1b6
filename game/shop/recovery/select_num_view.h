#pragma once

#include "game/shop/parts/drum_view.h"

namespace Vexa::Common::UI::Shop {

// Asks how often something shall be used.
struct SelectNumView {
  static platform::Ref<DrumView> CreateSelectNumWindow(int min, int max, int selected,
                                                       platform::Callback<int> closed) {
    return DrumView::Create("回数選択", "使用する回数を入力してください。", {min, max, selected},
                            std::move(closed));
  }
};

}  // namespace Vexa::Common::UI::Shop
