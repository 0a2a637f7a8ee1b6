/*
 * Builds windows with a text and windows with a column of menu buttons, both from a template in
 * the common frame. Each is filled and given its delegate and its buttons before it is opened.
 * noteButtons links the buttons to Close, which stores an index, and the closing delegate hands
 * the stored index to the caller, or -1 when none was noted.
 */
#include "game/ui/window/text_window.h"

#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Common::UI::TextWindow::View)
KNOWN(Vexa::Common::UI::MenuWindow::View)

namespace Vexa::Common::UI {

using platform::Callback;
using platform::Ref;

namespace {

// The window grows with its text, as far as the screen has room; what is longer can be scrolled.
void fitHeight(platform::Node& window, const platform::Text& text) {
  // The height of the template is the least. With 200 there, a text of 250 gives 270 and one of
  // 600 gives 480. A template already higher than 480 keeps its height: std::max keeps the upper
  // bound from falling below the lower one, which std::clamp doesn't allow.
  constexpr float kMargins = 20, kMost = 480;
  platform::rebuildLayout(window);  // gives the text its width
  float height = window.rect()->height();
  window.rect()->setHeight(std::clamp(text.preferredHeight() + kMargins, height, std::max(height, kMost)));
}

// The buttons of the frame tell the window which of them was pressed.
template <class Window>
void noteButtons(const Ref<Window>& window, BaseWindow::View::BUTTON_TYPE type) {
  // Has to come before the loop, because the type decides how many buttons GetButtonNum counts.
  window->BaseWindowView()->SetButtonType(type);
  for (int i = 0; i < window->BaseWindowView()->GetButtonNum(); ++i)
    window->SetButtonDelegate(i, {window.get(), [self = window.get(), i] { self->Close(i); }}, false);
}

}  // namespace

namespace TextWindow {

Ref<View> View::make(const char* path, const std::optional<std::string>& title, const std::string& text,
                     Callback<int> closed, BUTTON_TYPE type, bool breaksLines) {
  auto window = CreateBase<View>(title, path, {});
  std::string shown = AdvTextUtil::ReplaceLineBreak(text);
  if (breaksLines) {
    window->message_text_hy->SetText(shown);
  } else {
    if (window->message_text_hy) window->message_text_hy->remove();
    window->message_text->setText(shown);
  }
  // Measures the text, so it has to follow the branches that set it.
  fitHeight(window->node(), *window->message_text);
  View* self = window.get();
  // The index is read when the window closes, not here, so the caller gets the one stored last.
  if (closed) window->SetCloseWindowDelegate({self, [self, closed] { closed(self->buttonClickedIndex); }});
  noteButtons(window, type);
  window->OpenWindow();
  return window;
}

Ref<View> View::Create(const std::optional<std::string>& title, const std::string& text, Callback<int> closed,
                       BUTTON_TYPE type, bool breaksLines) {
  return make("Prefabs/UI/Common/ui_txt_only_window", title, text, std::move(closed), type, breaksLines);
}

// Differs from the plain text window only in its template. It goes through the private View::make,
// which is why View names this class a friend.
Ref<View> SummaryView::Create(const std::optional<std::string>& title, const std::string& text,
                              Callback<int> closed, BUTTON_TYPE type, bool breaksLines) {
  return View::make("Prefabs/UI/Calendar/ui_chapter_summary_window", title, text, std::move(closed), type,
                    breaksLines);
}

}  // namespace TextWindow

namespace MenuWindow {

Ref<View> View::Create(const std::optional<std::string>& title, Callback<int> closed, BUTTON_TYPE type) {
  auto window = CreateBase<View>(title, "Prefabs/UI/Common/ui_common_menu_window", {});
  View* self = window.get();
  if (closed) window->SetCloseWindowDelegate({self, [self, closed] { closed(self->buttonClickedIndex); }});
  noteButtons(window, type);
  // Follows noteButtons, which sets the type and so the row that index 0 refers to.
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {self, [] { Util::Sound::Player::PlayCancel(); }},
                    true);
  window->OpenWindow();
  return window;
}

// Adds one button below menu_btn_base with each call, so a list of settings appears in its own
// order. When the template can't be created, nothing is added.
void View::SetMenuButton(const BtnSetting& setting) {
  auto button = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_btn_menu_green", {.root = menu_btn_base});
  if (!button) return;
  // The callback and the flag are copied, because the setting is only a reference and may be gone
  // when the button is pressed. Closing begins before act runs, so anything act opens comes after
  // it.
  button->componentBelow<platform::Button>()->onClick().add(
      {this, [this, act = setting.act, closes = setting.close_window] {
         if (closes) CloseWindow();
         act();
       }});
  auto texts = button->find("btn_anim_root/root_txt");
  auto plain = texts->find("txt_01"), withIcon = texts->find("root_icon_txt");
  // The template carries both layouts and exactly one is active. With the icon name "gift" the
  // text goes below root_icon_txt and the sprite is "menu_icon/gift"; with an empty name txt_01
  // takes the text.
  bool hasIcon = !setting.icon_name.empty();
  plain->setActive(!hasIcon);
  withIcon->setActive(hasIcon);
  (hasIcon ? withIcon->find("txt") : plain)->component<platform::Text>()->setText(setting.name);
  if (hasIcon)
    withIcon->find("icon")->component<platform::Image>()->setSprite("menu_icon/" + setting.icon_name);
}

}  // namespace MenuWindow

}  // namespace Vexa::Common::UI
