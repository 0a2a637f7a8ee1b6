#pragma once

#include "game/ui/buttons/button_view.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::BaseWindow {

// The frame of the rankings. Its buttons are common ones, made anew whenever their number or colour changes;
// the last one closes the window.
class IdolRankingView final : public Frame {
 public:
  FIELDS_AFTER(Frame, button_base_list_1, button_base_list_2, button_base_list_3)

  IdolRankingView() : Frame("idole_ranking_window_entry", "idole_ranking_window_out") {}
  static platform::Ref<IdolRankingView> Create(const std::string& title, QRVFW::uGUI::Layer layer, bool blur);

  void SetButtonType(BUTTON_TYPE type) override;
  int GetButtonNum() const override { return static_cast<int>(btnList.size()); }
  void SetButtonText(int index, const std::string& label) override;
  // A new button: labels and listeners come after the colour.
  void SetButtonImage(int index, BUTTON_COLOR color) override;
  void ClearBtn();

 private:
  using Places = std::vector<platform::Ref<platform::Node>>;
  platform::Ref<platform::Button> buttonAt(int index) const override { return btnList[index]->button(); }
  platform::Ref<CommonButton::ButtonView> makeButton(int index, BUTTON_COLOR color,
                                                     const std::string& label) const;

  Places button_base_list_1, button_base_list_2, button_base_list_3;  // where the buttons of each row stand
  BUTTON_TYPE btnType = BUTTON_TYPE::Type1;
  std::vector<platform::Ref<CommonButton::ButtonView>> btnList;
};

// The base of the contents that stand in it.
class IdolRankingContentViewBase : public ContentViewBase {
 public:
  // The window in its frame, not open yet. None when the template is missing or isn't a T.
  template <class T>
  static platform::Ref<T> CreateBase(const std::string& title, std::string_view path,
                                     QRVFW::uGUI::Layer layer = QRVFW::uGUI::Layer::System,
                                     bool blur = true) {
    return fill<T>(IdolRankingView::Create(title, layer, blur), path, layer);
  }
};

}  // namespace Vexa::Common::UI::BaseWindow
