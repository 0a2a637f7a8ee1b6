/*
 * Opens a window in which the player registers a Twitter account for the transfer, and carries the
 * registration through. A click leads to a coroutine that waits for the Twitter credential and
 * hands it to the login manager, whose answer ends in a notice. The window's button is disabled
 * from the click until an answer or an error, so one attempt runs at a time. The scene may end
 * before the answer arrives, so the last step works without it.
 */
#include "game/menu/profile/social_window.h"

#include "framework/account/login_manager.h"
#include "framework/core/settings.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/menu/profile/transfer_window.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Scenes::UserProf::RegistTwitterWindow::UI::View)
KNOWN(Vexa::Scenes::UserProf::RegistTwitterWindow::Scene)

namespace Vexa::Scenes::UserProf::RegistTwitterWindow {

using Notice = Common::UI::TextWindow::View;
using Sound = Util::Sound::Player;
using Transfer = RegistTransferWindow::Scene;

// ---------------------------------------------------------------- the window

platform::Ref<UI::View> UI::View::Create(bool isRegistered, platform::Callback<> closed) {
  // The texts and the button are put in place before OpenWindow, so the window appears with its
  // status already set.
  auto window =
      CreateBase<View>("Twitter引き継ぎ", "Prefabs/Scenes/UserProf/UI/ui_regist_twitter_window", {});
  window->SetRegistStatus(isRegistered);
  window->SetCloseWindowDelegate(std::move(closed));
  window->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type1);
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window.get(), [] { Sound::PlayCancel(); }}, true);
  window->OpenWindow();
  return window;
}

void UI::View::SetRegistStatus(bool isRegistered) {
  using Common::UI::CommonButton::ButtonManager;
  // Created on the first call only; later calls change the label and the texts. The click looks up
  // onClickRegistTwitter when it happens, so the callback may be set after Create.
  if (!_v_btn)
    _v_btn = ButtonManager::CreateButton(ButtonManager::Type::BlueM, "登録する", ui_regist_btn_base,
                                         {this, [this] { onClickRegistTwitter(); }});
  ui_regist_txt_base->setActive(isRegistered);
  ui_unregist_txt_base->setActive(!isRegistered);
  ui_regist_info_txt->setText(
      "※Twitter連携を設定すると、機種変更した際にも\nTwitterのバックアップをもとに引き継ぎを行うことが出来ま"
      "す。");
  _v_btn->SetOneLineLabel(isRegistered ? "再登録する" : "登録する");
}

void UI::View::EnableRegistButton(bool enable) {
  if (_v_btn) _v_btn->button()->setInteractable(enable);
}

// ---------------------------------------------------------------- the scene

void Scene::Regist_Init() {
  // An open window is kept, so entering the state again doesn't stack a second one.
  if (_view) return;
  bool wasRegistered = Transfer::HasTwitter();
  // Closing the window is what leaves the scene.
  _view = UI::View::Create(wasRegistered, {this, [] { QRVFW::Scene::Manager::BackSceneResultNothing(); }});
  _view->onClickRegistTwitter = {this, [this, wasRegistered] { regist(wasRegistered); }};
}

void Scene::regist(bool wasRegistered) {
  // Disabled before the coroutine starts, so a second tap can't begin another registration.
  _view->EnableRegistButton(false);
  Sound::PlayOk();
  // Has to precede the coroutine, so that the new credential isn't requested under the earlier
  // sign-in.
  if (wasRegistered) QRVFW::Twitter::SignOut();
  startCoroutine("RegistAccountTwitter", RegistAccountTwitter());
}

// Asks every 0.1 seconds whether the credential is ready or has failed. Only a ready one goes on
// to the login manager; a failure ends here with a notice.
platform::Routine Scene::RegistAccountTwitter() {
  using Finished = QRVFW::Login::Manager::TransferFinished;
  auto credential = std::make_shared<QRVFW::Twitter::AccountTransferRegistTwitter>();
  while (!credential->IsRequestReady() && !credential->IsRequestError()) co_yield platform::Wait{0.1f};
  if (credential->IsRequestReady()) {
    // The account is registered even if the window has been closed meanwhile.
    auto finished = Finished::always([window = _view](auto&, int code, auto& message) {
      OnFinishedRegistAccountTwitter(window, code, message);
    });
    QRVFW::Login::Manager::Instance()->RegistAccountTransferAsync(
        finished, credential, QRVFW::Common::Settings::get("digest_salt"));
    co_return;
  }
  std::string text = "Twitter連携できませんでした。";
  // A code of 0 adds nothing, while 32 adds a smaller line "[code:32]".
  if (int code = credential->GetErrorLog()) text += "\n\n<size=22>[code:" + std::to_string(code) + "]</size>";
  auto notice = Notice::Create({}, text);
  notice->SetButtonDelegate(0, {notice.get(), [] { Sound::PlayOk(); }}, true);
  // The window may have gone during the wait, hence the check. If it is still there, the player
  // can try again.
  if (_view) _view->EnableRegistButton(true);
}

void Scene::OnFinishedRegistAccountTwitter(const platform::Ref<UI::View>& window, int code,
                                           const std::string& message) {
  bool done = code == 0;
  // Noted before the window is looked at, so the registration counts even when the window is gone.
  if (done) Transfer::Prepared().set_tw = true;
  if (window) {
    // A failure leaves the shown status alone, so an earlier registration still reads as
    // registered.
    if (done) window->SetRegistStatus(true);
    window->EnableRegistButton(true);
  }
  // After a failure, closing the notice signs out of Twitter; after a success the sign-in stays.
  auto closed = done ? platform::Callback<int>()
                     : platform::Callback<int>::always([](int) { QRVFW::Twitter::SignOut(); });
  auto notice = Notice::Create(done ? "Twitter登録完了" : "Twitter登録失敗",
                               done ? "Twitter引き継ぎの登録が完了しました。"
                                    : message + "\n<size=20>[code:" + std::to_string(code) + "]</size>",
                               closed, Notice::BUTTON_TYPE::Type1, false);
  notice->SetButtonDelegate(0, {notice.get(), [] { Sound::PlayCancel(); }}, true);
}

void Scene::OnDestroyScene() {
  // _view is emptied before CloseWindow runs, so whatever the closing sets off already finds no
  // window here.
  if (_view) std::exchange(_view, nullptr)->CloseWindow();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  // Comes last, after the window and the group that may still be using the assets.
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::UserProf::RegistTwitterWindow
