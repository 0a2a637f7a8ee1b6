/*
 * Builds the age check window with one of its three pages showing and wires its buttons. The input
 * page opens a wheel for the year or the month, and what is chosen there lands in year_ or month_
 * and on the button's label. OK closes the window, and the caller's callback then gets the window
 * to read the values from.
 */
#include "game/shop/age/input_age_view.h"

#include <chrono>

#include "game/common/sound.h"
#include "game/shop/age/select_birth_view.h"
#include "platform/values/date.h"

KNOWN(Vexa::Common::UI::Shop::InputAgeView)

namespace Vexa::Common::UI::Shop {

using Sound = Util::Sound::Player;

platform::Ref<InputAgeView> InputAgeView::CreateAgeInputWindow(Type type,
                                                               platform::Callback<InputAgeView&> pressed) {
  auto window = CreateBase<InputAgeView>("年齢認証", "Prefabs/UI/Shop/ui_authentication_window",
                                         {.layer = QRVFW::uGUI::Layer::UI});
  InputAgeView* self = window.get();
  self->notes->setActive(type == Type::FIRST);
  self->birthday->setActive(type == Type::INPUT);
  self->complete->setActive(type == Type::COMPLETE);
  if (type == Type::INPUT) self->SetBirthdayItem();
  self->SetBackKey(kJustCloses);  // nothing is bought then
  self->SetButton(0, "OK", BUTTON_COLOR::Blue,
                  {self,
                   [self, pressed] {
                     Sound::PlayOk();
                     // The delegate is set only on OK, so closing with the back key does not run
                     // `pressed`. It has to be in place before CloseWindow.
                     self->SetCloseWindowDelegate({self, [self, pressed] { pressed(*self); }});
                     self->CloseWindow();
                   }},
                  false);
  self->OpenWindow();
  return window;
}

void InputAgeView::SetBirthdayItem() {
  using std::chrono::system_clock;
  auto now =
      std::chrono::duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
  // The year is taken in the device's time zone, so around New Year it matches the player's
  // calendar.
  int thisYear = platform::dateTime(now, platform::TimeZone::Device).year;
  // One maker for both wheels: `part` says which member to write. Choosing 1999 sets year_ to 1999
  // and the label to "1999年". The captures are copies because the callback outlives this method.
  auto keep = [this](int InputAgeView::* part, const platform::Ref<platform::Button>& button,
                     const char* unit) {
    return platform::Callback<int>(this, [this, part, button, unit](int chosen) {
      this->*part = chosen;
      button->componentBelow<platform::Text>()->setText(std::to_string(chosen) + unit);
    });
  };
  YearObject->onClick().add({this, [thisYear, chosen = keep(&InputAgeView::year_, YearObject, "年")] {
                               Sound::PlayOk();
                               SelectBirthView::CreateSetYearWindow(thisYear, chosen);
                             }});
  MonthObject->onClick().add({this, [chosen = keep(&InputAgeView::month_, MonthObject, "月")] {
                                Sound::PlayOk();
                                SelectBirthView::CreateSetMonthWindow(chosen);
                              }});
}

}  // namespace Vexa::Common::UI::Shop
