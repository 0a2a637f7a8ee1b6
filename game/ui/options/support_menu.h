#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::MainMenu {

// The ways to the support and the legal pages. Needs no login.
void OpenSupportMenu();

namespace InquiryWindow::UI {

// Shows the account's id, which the support asks for.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, null_copy_btn, null_web_btn, txt_id)
  static platform::Ref<View> Create(const std::string& id, platform::Callback<> closed = {});
  platform::Callback<> onClickIdCopy, onClickInquiry;

 private:
  void Setup(const std::string& id);
  platform::Ref<platform::Node> null_copy_btn, null_web_btn;
  platform::Ref<platform::Text> txt_id;
};

}  // namespace InquiryWindow::UI

}  // namespace Vexa::Scenes::MainMenu
