/*
 * Joins the buttons of the title's prefabs to callbacks that the scene sets, and builds the window
 * for the terms. The two title views only pass presses on. TermsWindow::View::Create fills its
 * window before opening it, and its buttons record their index through Close.
 */
#include "game/boot/title_view.h"

#include "framework/account/login_manager.h"
#include "framework/core/build_info.h"
#include "game/data/adv_text_util.h"

KNOWN(Vexa::Scenes::Title::View)
KNOWN(Vexa::Scenes::Title::UI::View)
KNOWN(Vexa::Scenes::Title::TermsWindow::View)

namespace Vexa::Scenes::Title {

void View::awake() {
  // The lambda looks the callback up at the press, so the scene can set it after awake has run.
  btnTapScreen->onClick().add({this, [this] { onClickTapScreen(); }});
  btnBackKey->onClick().add({this, [this] { onClickBackKey(); }});
}

void View::SetInteractable(bool interactable) {
  btnTapScreen->setInteractable(interactable);
  btnBackKey->setInteractable(interactable);
}

void UI::View::awake() {
  btnTransferMenu->onClick().add({this, [this] { onClickTransferMenu(); }});
  btnTitleMenu->onClick().add({this, [this] { onClickTitleMenu(); }});
  // Read once, so another account shows only when the view is made again.
  userID->setText("ID: " + QRVFW::Login::Manager::Account());
  appVer->setText("Ver: " + BundleVersion::GetBuildVersion());
  buildRev->node().setActive(false);
}

platform::Ref<TermsWindow::View> TermsWindow::View::Create(const std::string& title,
                                                           const std::string& message,
                                                           platform::Callback<> read,
                                                           platform::Callback<int> closed) {
  using Type = Common::UI::BaseWindow::View::BUTTON_TYPE;
  auto window = CreateBase<View>(title, "Prefabs/UI/Title/ui_title_terms_window", {});
  View* self = window.get();
  window->message_text->setText(AdvTextUtil::ReplaceLineBreak(message));
  // The index is read at closing: 0 for refusing, 1 for agreeing, and -1 if neither button called
  // Close.
  if (closed) window->SetCloseWindowDelegate({self, [self, closed] { closed(self->buttonClickedIndex); }});

  window->BaseWindowView()->SetButtonType(Type::Type2);
  window->SetButton(0, "同意しない", BUTTON_COLOR::Red, {self, [self] { self->Close(0); }}, false);
  window->SetButton(1, "同意する", BUTTON_COLOR::Blue, {self, [self] { self->Close(1); }}, false);

  auto reads =
      QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_btn_l_white", {.root = window->term_button_base});
  // The button's prefab is a common one, so its first label is set here and its second hidden.
  reads->find("btn_anim_root/null_txt/txt_01")->component<platform::Text>()->setText("利用規約を読む");
  reads->find("btn_anim_root/null_txt/txt_02")->setActive(false);
  reads->componentBelow<platform::Button>()->onClick().add(std::move(read));
  window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::Title
