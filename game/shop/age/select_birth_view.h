/*
 * Opens the wheel windows for the year and month of birth with their ranges and passes the
 * caller's callback on to them.
 */
#pragma once

#include "game/shop/parts/drum_view.h"

namespace Vexa::Common::UI::Shop {

// The wheels for the year and the month of birth.
struct SelectBirthView {
  static platform::Ref<DrumView> CreateSetYearWindow(int thisYear, platform::Callback<int> closed) {
    // With thisYear 2024 the wheel runs from 1924 to 2024 and starts at 1999.
    constexpr int kOldest = 100, kUsual = 25;
    return DrumView::Create("誕生年入力", "お客様の誕生年を入力してください。",
                            {thisYear - kOldest, thisYear, thisYear - kUsual, "年"}, std::move(closed));
  }
  static platform::Ref<DrumView> CreateSetMonthWindow(platform::Callback<int> closed) {
    return DrumView::Create("誕生月入力", "お客様の誕生月を入力してください。", {1, 12, 1, "月"},
                            std::move(closed));
  }
};

}  // namespace Vexa::Common::UI::Shop
