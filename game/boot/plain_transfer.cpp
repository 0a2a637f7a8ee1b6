/*
 * Runs two pages, one that takes an account over and one that registers the password for doing so.
 * In both, the view only passes presses on to callbacks, which its scene sets after creating it;
 * the scene makes the request. The first page writes the outcome on the screen, the second into
 * the log. Both cancel through goBack and clear their own group when they are destroyed.
 */
#include "game/boot/plain_transfer.h"

#include "framework/account/login_manager.h"
#include "framework/core/settings.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/boot/transfer_window.h"
#include "game/common/loader.h"

KNOWN(Vexa::Scenes::AccountTransfer::View)
KNOWN(Vexa::Scenes::AccountTransfer::Scene)
KNOWN(Vexa::Scenes::RegistAccountTransfer::View)
KNOWN(Vexa::Scenes::RegistAccountTransfer::Scene)

namespace Vexa::Scenes {

using Loader = Util::Loader::Manager;
using Login = QRVFW::Login::Manager;
using platform::Log;
using UI = QRVFW::uGUI::Manager;

static void goBack() { QRVFW::Scene::Manager::BackSceneResultNothing(); }

namespace AccountTransfer {

// The handlers look up the callbacks at the moment of the press and don't copy them here, so the
// scene can still set them after the view has been created.
void View::awake() {
  btnAccountTransfer->onClick().add({this, [this] { onClickAccountTransfer(); }});
  btnCancel->onClick().add({this, [this] { onClickCancel(); }});
}

void Scene::OnStartScene() {
  // A repeated start keeps the present view and with it what the player has typed.
  if (_view) return;
  _view = UI::Create<View>("Prefabs/Scenes/Title/UI/AccountTransfer", {.group = GroupName});
  _view->onClickCancel = {this, goBack};
  _view->onClickAccountTransfer = {
      this, [this] {
        // The fields are read at the press. If one is empty, no request is sent, and -1 takes the
        // same path as a failure from the server.
        std::string id = _view->GetTransferId(), password = _view->GetPassword();
        if (id.empty() || password.empty())
          return OnFinishedAccountTransfer(-1, "引き継ぎIDとパスワードを入力してください");
        Title::TransferWindow::RequestTransfer(id, password, {this, [this](int code, auto& message) {
                                                                OnFinishedAccountTransfer(code, message);
                                                              }});
      }};
}

void Scene::OnFinishedAccountTransfer(int code, const std::string& message) {
  // Just 0 means success. For another code the message goes on the second line, so two empty
  // fields show the failure followed by the request to fill them in.
  _view->SetMainText(code == 0 ? "引継ぎ完了\n戻るボタンを押してタイトル画面へ" : "引継ぎ失敗\n" + message);
}

void Scene::OnDestroyScene() {
  // The views go first, so that what they used can count as unused in the next step.
  UI::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

}  // namespace AccountTransfer

namespace RegistAccountTransfer {

void View::awake() {
  // The password is handed over as it stands in the field at the press; the view keeps no copy.
  btnRegistTransfer->onClick().add({this, [this] { OnClickRegistAccountTransfer(inputPassword->text()); }});
  btnBackScene->onClick().add({this, [this] { onClickBackScene(); }});
}

// The account and its uuid are as good as a password, so they aren't shown.
void View::start() { text_->setText("Transfer ID : " + Login::TransferId()); }

// Runs when the mode has been set to Regist, which the start of the scene does.
void Scene::Regist_Init() {
  view_ = UI::Create<View>("Prefabs/Scenes/AccountTransfer/UI/RegistAccountTransfer", {.group = GroupName});
  view_->OnClickRegistAccountTransfer = {this,
                                         [this](auto& password) { RegistAccountTransferPassword(password); }};
  view_->onClickBackScene = {this, goBack};
}

void Scene::RegistAccountTransferPassword(const std::string& password) {
  using Credential = QRVFW::Login::AccountTransferRegistPassword;
  // Without an id the request would wait for one for ever.
  if (password.empty() || Login::TransferId().empty()) return Log::warning("引継ぎパスワード登録失敗");
  // The outcome goes into the log alone, and the page stays as it is for another try.
  Login::Instance()->RegistAccountTransferAsync({this,
                                                 [](auto&, int code, auto& message) {
                                                   if (code == 0)
                                                     Log::info("引継ぎパスワード登録完了");
                                                   else
                                                     Log::warning("引継ぎパスワード登録失敗\n" + message);
                                                 }},
                                                std::make_shared<Credential>(Login::TransferId(), password),
                                                QRVFW::Common::Settings::get("digest_salt"));
}

void Scene::OnDestroyScene() {
  UI::ClearGroup(GroupName);
  Loader::UnLoadGroupAll();
  Loader::UnloadUnusedAsset(1);
}

}  // namespace RegistAccountTransfer

}  // namespace Vexa::Scenes
