/*
 * Shows the player's transfer id, copies it to the clipboard and registers a password for it.
 * Regist_Init opens the id window and hooks its two callbacks to the Scene. A new password travels
 * from the second window through sendPassword, which may ask first, and
 * RegistAccountTransferPassword to the login manager. The answer arrives in
 * OnFinishedRegistAccountTransfer, which on success notes it in the static resTransfer, so that
 * HasPassword turns true for the next attempt and for a window opened later.
 */
#include "game/menu/profile/transfer_window.h"

#include "framework/account/login_manager.h"
#include "framework/core/settings.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/text_window.h"
#include "platform/services/device.h"
#include "platform/text/utf16.h"

KNOWN(Vexa::Scenes::UserProf::RegistTransferWindow::UI::View)
KNOWN(Vexa::Scenes::UserProf::RegistTransferWindow::Scene)
KNOWN(Vexa::Scenes::UserProf::RegistPasswordWindow::UI::View)

namespace Vexa::Scenes::UserProf {

using Login = QRVFW::Login::Manager;
using Notice = Common::UI::TextWindow::View;
using Sound = Util::Sound::Player;
using Color = Common::UI::BaseWindow::ContentViewBase::BUTTON_COLOR;

// ---------------------------------------------------------------- the window with the id

namespace RegistTransferWindow {

platform::Ref<UI::View> UI::View::Create(const std::string& transferId, bool hasPassword,
                                         platform::Callback<> closed) {
  using namespace Common::UI::CommonButton;
  auto made = CreateBase<View>("引き継ぎ設定", "Prefabs/Scenes/UserProf/UI/ui_regist_transfer_window", {});
  View* window = made.get();
  window->txt_transfer_id->setText(transferId);
  // The lambda reads onClickIdCopy at the click, not now, so the Scene can assign it after Create
  // has returned. The settings button below works the same way.
  ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "IDコピー", window->null_copy_btn,
                              {window, [window] { window->onClickIdCopy(); }});
  // Has to be made before SetRegistStatus, which relabels it.
  window->_v_btn = ButtonManager::CreateButton(ButtonManager::Type::BlueM, "設定", window->null_set_btn,
                                               {window, [window] { window->onClickRegistPassword(); }});
  window->SetRegistStatus(hasPassword);
  window->SetCloseWindowDelegate(std::move(closed));
  window->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type1);
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window, [] { Sound::PlayCancel(); }}, true);
  window->OpenWindow();
  return made;
}

// Shows either the password text or the unset mark, never both. Create calls it for the first
// state, and a successful registration calls it again.
void UI::View::SetRegistStatus(bool hasPassword) {
  txt_transfer_pass->node().setActive(hasPassword);
  if (hasPassword) txt_transfer_pass->setText("設定済み");
  unset_transfer_pass->setActive(!hasPassword);
  _v_btn->SetOneLineLabel(hasPassword ? "再設定" : "設定");
}

void Scene::Regist_Init() {
  // Entering the state again keeps the window that is there.
  if (_view) return;
  // Closing the window goes back a scene, so the Scene ends with it.
  _view = UI::View::Create(Login::TransferId(), HasPassword(),
                           {this, [] { QRVFW::Scene::Manager::BackSceneResultNothing(); }});
  _view->onClickIdCopy = {this, [this] { copyId(); }};
  _view->onClickRegistPassword = {this, [this] { openPasswordWindow(); }};
}

void Scene::copyId() {
  Sound::PlayOk();
  platform::DeviceService::get().setClipboard(Login::TransferId());
  Dialog::UI::View::Create({.title = "コピー",
                            .msg = "引き継ぎIDをコピーしました。\nメモ帳等に貼りつけて保存、利用してください",
                            .size = Dialog::Size::S,
                            .buttons = Dialog::Button::Close(),
                            .layer = QRVFW::uGUI::Layer::System},
                           {});
}

void Scene::OnDestroyScene() {
  // The member is emptied before the window closes, so whatever the closing calls back finds no
  // _view.
  if (_view) std::exchange(_view, nullptr)->CloseWindow();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- a new password

void Scene::openPasswordWindow() {
  Sound::PlayOk();
  auto made = RegistPasswordWindow::UI::View::Create({});
  auto* window = made.get();
  // The password is read at the click. Closing the window is handed on as `sent`, so it stays open
  // with its text if the player declines the confirmation.
  window->onClickSendPassword = {
      this,
      [this, window] { sendPassword(window->regist_pass(), {window, [window] { window->CloseWindow(); }}); }};
}

void Scene::sendPassword(const std::string& password, platform::Callback<> sent) {
  Sound::PlayOk();
  // Holds copies of its arguments, because the confirmation's button may run it long after
  // sendPassword has returned. `sent` runs as soon as the request is started and does not wait for
  // the answer.
  auto send = [this, password, sent] {
    RegistAccountTransferPassword(password);
    sent();
  };
  // A first password replaces nothing, so it goes out without the question.
  if (!HasPassword()) return send();
  auto window = Notice::Create("再設定確認",
                               "再設定を行うと、現在のパスワードは無効となります。\n"
                               "再設定してもよろしければ「設定」を行ってください。\n\n\n"
                               "※コードの発行は1日1回までとなります。",
                               {}, Notice::BUTTON_TYPE::Type2, false);
  window->SetButton(0, "閉じる", Color::White, {window.get(), [] { Sound::PlayCancel(); }}, true);
  window->SetButton(1, "設定", Color::Blue,
                    {this,
                     [send] {
                       Sound::PlayOk();
                       send();
                     }},
                    true);
}

void Scene::RegistAccountTransferPassword(const std::string& password) {
  using Credential = QRVFW::Login::AccountTransferRegistPassword;
  using Finished = QRVFW::Login::Manager::TransferFinished;
  // Not 0, so the common handler takes it as a failure and prints [code:-1].
  constexpr int kNoId = -1;
  // Without an id the request would wait for one for ever.
  if (Login::TransferId().empty())
    return OnFinishedRegistAccountTransfer(_view, kNoId, "引き継ぎIDがありません。");
  // The password is set even if the window has been closed meanwhile.
  Login::Instance()->RegistAccountTransferAsync(
      Finished::always([window = _view](auto&, int code, auto& message) {
        // The handler is static and gets its own reference to the window, so the answer can be
        // dealt with without the Scene.
        OnFinishedRegistAccountTransfer(window, code, message);
      }),
      std::make_shared<Credential>(Login::TransferId(), password),
      QRVFW::Common::Settings::get("digest_salt"));
}

void Scene::OnFinishedRegistAccountTransfer(const platform::Ref<UI::View>& window, int code,
                                            const std::string& message) {
  // Code 0 is success; any other code leaves the noted state and the window as they were.
  bool done = code == 0;
  // Noted before the window is looked at, so a password registered after the window closed still
  // counts.
  if (done) Prepared().set_pw = true;
  if (done && window) window->SetRegistStatus(true);
  auto notice = Notice::Create({},
                               done ? "引き継ぎパスワード登録完了"
                                    : "引き継ぎパスワード登録失敗\n\n" + message +
                                          "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                               {}, Notice::BUTTON_TYPE::Type1, false);
  notice->SetButtonDelegate(0, {notice.get(), [] { Sound::PlayCancel(); }}, true);
}

}  // namespace RegistTransferWindow

namespace RegistPasswordWindow {

platform::Ref<UI::View> UI::View::Create(platform::Callback<> closed) {
  auto made = CreateBase<View>("パスワード設定", "Prefabs/Scenes/UserProf/UI/ui_regist_password_window", {});
  View* window = made.get();
  // The length is checked when editing ends, not at each key.
  window->input_regist_pass->onEndEdit().add({window, [window] { window->checkPassword(); }});
  window->SetCloseWindowDelegate(std::move(closed));
  window->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type2);
  window->SetButton(0, "キャンセル", BUTTON_COLOR::Red, {window, [] { Sound::PlayCancel(); }}, true);
  window->SetButton(1, "設定", BUTTON_COLOR::Blue, {window, [window] { window->onClickSendPassword(); }},
                    false);
  // Needs button 1 from above. A field without text counts 0, so the button starts disabled.
  window->checkPassword();
  window->OpenWindow();
  return made;
}

void UI::View::checkPassword() {
  constexpr std::size_t kShortest = 6, kLongest = 12;
  // Counts UTF-16 units, not visible characters: three emoji of two units each make 6 and pass,
  // seven make 14 and do not.
  std::size_t length = platform::utf16Length(regist_pass());
  BaseWindowView()->GetButton(1)->setInteractable(length >= kShortest && length <= kLongest);
}

}  // namespace RegistPasswordWindow

}  // namespace Vexa::Scenes::UserProf
