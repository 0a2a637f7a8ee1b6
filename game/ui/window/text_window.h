#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI {

namespace TextWindow {

// A title, a text and one to three buttons. The buttons only note which was pressed; the caller adds what
// they do, and whether that closes the window.
class View : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, message_text_hy, message_text)
  using BUTTON_TYPE = BaseWindow::View::BUTTON_TYPE;
  // `closed` gets the index of the last button, once the window has gone.
  static platform::Ref<View> Create(const std::optional<std::string>& title, const std::string& text,
                                    platform::Callback<int> closed = {},
                                    BUTTON_TYPE type = BUTTON_TYPE::Type1, bool breaksLines = true);
  virtual void Close(int index) { buttonClickedIndex = index; }

 private:
  static platform::Ref<View> make(const char* path, const std::optional<std::string>& title,
                                  const std::string& text, platform::Callback<int> closed, BUTTON_TYPE type,
                                  bool breaksLines);
  friend class SummaryView;
  platform::Ref<QRVFW::uGUI::TextHyphenation> message_text_hy;
  platform::Ref<platform::Text> message_text;
  int buttonClickedIndex = -1;
};

// The same for the summary of a chapter.
class SummaryView {
 public:
  using BUTTON_TYPE = View::BUTTON_TYPE;
  static platform::Ref<View> Create(const std::optional<std::string>& title, const std::string& text,
                                    platform::Callback<int> closed = {},
                                    BUTTON_TYPE type = BUTTON_TYPE::Type1, bool breaksLines = true);
};

}  // namespace TextWindow

namespace MenuWindow {

// A column of buttons, and one that closes the window.
class View : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, menu_btn_base)
  using BUTTON_TYPE = BaseWindow::View::BUTTON_TYPE;
  struct BtnSetting {
    std::string name, icon_name;  // the icon may be missing
    platform::Callback<> act;
    bool close_window = false;
  };
  static platform::Ref<View> Create(const std::optional<std::string>& title,
                                    platform::Callback<int> closed = {},
                                    BUTTON_TYPE type = BUTTON_TYPE::Type1);
  void SetMenuButton(const BtnSetting& setting);
  void SetMenuButton(const std::vector<BtnSetting>& settings) {
    for (auto& setting : settings) SetMenuButton(setting);
  }
  virtual void Close(int index) { buttonClickedIndex = index; }

 private:
  platform::Ref<platform::Node> menu_btn_base;
  int buttonClickedIndex = -1;
};

}  // namespace MenuWindow

}  // namespace Vexa::Common::UI
