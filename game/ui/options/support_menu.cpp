/*
 * Builds the support menu and the inquiry window that one of its entries opens. Each menu entry
 * plays the confirm sound and then runs its own action, which opens either the inquiry window or a
 * web view with a page. The inquiry window itself merely shows the id and forwards its two buttons
 * to public callbacks, which the code that opens it fills in after creation.
 */
#include "game/ui/options/support_menu.h"

#include "framework/account/login_manager.h"
#include "framework/core/settings.h"
#include "game/common/sound.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/text_window.h"
#include "game/ui/window/web_view.h"
#include "platform/services/device.h"

KNOWN(Vexa::Scenes::MainMenu::InquiryWindow::UI::View)

namespace Vexa::Scenes::MainMenu {

using Common::UI::CommonButton::ButtonManager;
using Inquiry = InquiryWindow::UI::View;
using Menu = Common::UI::MenuWindow::View;
using QRVFW::Common::Settings;
using Sound = Util::Sound::Player;

// Sets up the content before the window opens. The caller gets the window back and can still
// assign the two click callbacks, since they aren't looked up before a click.
platform::Ref<Inquiry> Inquiry::Create(const std::string& id, platform::Callback<> closed) {
  auto window = CreateBase<View>("お問い合わせ", "Prefabs/UI/Common/ui_inquiry_window", {});
  window->Setup(id);
  window->SetCloseWindowDelegate(std::move(closed));
  window->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type1);
  window->SetButton(0, "OK", BUTTON_COLOR::Blue, {window.get(), [] { Sound::PlayOk(); }}, true);
  window->OpenWindow();
  return window;
}

void Inquiry::Setup(const std::string& id) {
  // The lambda goes through the member at the time of the click, so a callback assigned after
  // Create is the one that runs. Passing the member's value here would hand over one that is still
  // empty.
  auto copy = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "IDコピー", null_copy_btn,
                                          {this, [this] { onClickIdCopy(); }});
  // Without an id there is nothing to copy: the button is disabled and the text below says that
  // the id appears once the game has been started.
  copy->button()->setInteractable(!id.empty());
  ButtonManager::CreateButton(ButtonManager::Type::BlueL, "お問い合わせ窓口", null_web_btn,
                              {this, [this] { onClickInquiry(); }});
  txt_id->setText(id.empty() ? "ゲームを始めると表示されます" : id);
}

namespace {

void openInquiry() {
  std::string id = QRVFW::Login::Manager::Account();
  auto window = Inquiry::Create(id);
  // The id is captured by value because the local string is gone by the time of a click.
  window->onClickIdCopy = {
      window.get(), [id] {
        Sound::PlayOk();
        platform::DeviceService::get().setClipboard(id);
        Dialog::UI::View::Create(
            {.title = "コピー",
             .msg = "ユーザーIDをコピーしました。\nメモ帳等に貼りつけて保存、利用してください",
             .size = Dialog::Size::S,
             .buttons = Dialog::Button::Close(),
             .layer = QRVFW::uGUI::Layer::System},
            {});
      }};
  window->onClickInquiry = {window.get(), [] {
                              Sound::PlayOk();
                              platform::DeviceService::get().openAddress(Settings::get("contact_page"));
                            }};
}

}  // namespace

void OpenSupportMenu() {
  auto menu = Menu::Create("サポート");
  // Capturing the menu by reference is fine here, as this helper isn't used after the function
  // returns. The inner lambda stays with the button, so it holds its own copy of the action.
  auto add = [&menu](const char* label, std::function<void()> open) {
    menu->SetMenuButton({label, "", {menu.get(), [open] {
                                       Sound::PlayOk();
                                       open();
                                     }}});
  };
  auto addPage = [&add](const char* title, const std::string& address) {
    // Copies the address, as the string passed in may be a temporary. The title is copied as a
    // pointer, which holds because the titles are literals.
    add(title, [=] { Common::UI::WebView::View::Create(title, address); });
  };
  add("お問い合わせ", openInquiry);
  // Page addresses are read from the settings while the menu is built; the contact page is looked
  // up when its button is clicked.
  addPage("利用規約", Settings::get("terms_page"));
  addPage("プライバシーポリシー", Settings::get("privacy_page"));
  addPage("権利表記", "/html/oss.txt");
  addPage("クレジット", Settings::get("credits_page"));
}

}  // namespace Vexa::Scenes::MainMenu
