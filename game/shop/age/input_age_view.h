#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::Shop {

// Asks for the year and month of birth, which decide what may be spent in a month. Its first page says why,
// its last one that all is done.
class InputAgeView final : public BaseWindow::ContentViewBase {
 public:
  enum class Type : std::int32_t { FIRST, INPUT, COMPLETE };
  FIELDS_AFTER(ContentViewBase, notes, birthday, complete, YearObject, MonthObject)

  // `pressed` runs after the window has closed with "OK".
  static platform::Ref<InputAgeView> CreateAgeInputWindow(Type type,
                                                          platform::Callback<InputAgeView&> pressed);

  // 0 until they have been told.
  int GetBirthYear() const { return year_; }
  int GetBirthMonth() const { return month_; }
  // As the device keeps it.
  int GetBirth() const { return year_ * 100 + month_ + 190001; }

 private:
  void SetBirthdayItem();

  platform::Ref<platform::Node> notes, birthday, complete;
  platform::Ref<platform::Button> YearObject, MonthObject;
  int year_ = 0, month_ = 0;
};

}  // namespace Vexa::Common::UI::Shop
