#pragma once

#include "game/ui/parts/page_scroll.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::Shop {

// A window with a wheel of numbers, the highest at the bottom. A tap on a number turns the wheel to it.
class DrumView final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, SetDramContents, descriptionText)
  struct Numbers {
    int min = 0, max = 0, selected = 0;
    const char* suffix = "";
  };
  // `chosen` gets the number once the window has closed with "OK".
  static platform::Ref<DrumView> Create(const std::string& title, const std::string& description,
                                        Numbers numbers, platform::Callback<int> chosen);

 private:
  void MakeContent(const Numbers& numbers);

  platform::Ref<SimplePageScroll> SetDramContents;
  platform::Ref<platform::Text> descriptionText;
};

}  // namespace Vexa::Common::UI::Shop
