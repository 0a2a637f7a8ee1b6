/*
 * Builds a window with a scrolling wheel of numbers and reports the one it stands on when OK is
 * pressed. Create makes the window, has MakeContent fill the wheel, and opens it last. Both turn
 * numbers into pages by the same rule, counted down from the maximum, so a change to one has to be
 * made to the other.
 */
#include "game/shop/parts/drum_view.h"

#include "game/common/sound.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Common::UI::Shop::DrumView)

namespace Vexa::Common::UI::Shop {

using platform::Ref;

Ref<DrumView> DrumView::Create(const std::string& title, const std::string& description, Numbers numbers,
                               platform::Callback<int> chosen) {
  auto window = CreateBase<DrumView>(title, "Prefabs/UI/Common/ui_dram_scroll_window",
                                     {.layer = QRVFW::uGUI::Layer::UI});
  DrumView* self = window.get();
  self->descriptionText->setText(description);
  self->MakeContent(numbers);
  self->SetBackKey(kJustCloses);
  self->SetButton(
      0, "OK", BUTTON_COLOR::Blue,
      {self,
       [self, max = numbers.max, chosen] {
         Util::Sound::Player::PlayOk();
         // Page 0 is the maximum: with a maximum of 10, page 3 means 7.
         int number = max - self->SetDramContents->PageNum();
         // The number is fixed before closing starts, and only OK sets this delegate, so leaving
         // by the back key reports nothing.
         self->SetCloseWindowDelegate(platform::Callback<>::always([chosen, number] { chosen(number); }));
         self->CloseWindow();
       }},
      false);
  self->OpenWindow();
  return window;
}

void DrumView::MakeContent(const Numbers& numbers) {
  auto wheel = SetDramContents->component<platform::ScrollView>()->content();
  // Both ends are included; a minimum above the maximum makes no items.
  for (int number = numbers.min; number <= numbers.max; ++number) {
    auto item = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_dram_number_item",
                                             {.root = wheel, .group = "Shop"});
    item->find("txt_number")->component<platform::Text>()->setText(std::to_string(number) + numbers.suffix);
    item->component<platform::Button>()->onClick().add(
        {this, [this, page = numbers.max - number] { SetDramContents->SetPage(page); }});
  }
  platform::rebuildLayout(*wheel);
  SetDramContents->Reset();
  // For a range of 1 to 10 with 7 selected this is page 3, the page that a tap on 7 asks for.
  SetDramContents->SetPage(numbers.max - numbers.selected);
  SetDramContents->Jump();
}

}  // namespace Vexa::Common::UI::Shop
