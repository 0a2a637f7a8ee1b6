/*
 * Shows a window for a transfer code, sends what was typed to the server and reports the outcome.
 * OnStartScene builds the window and gives it both button actions. The transfer action reads the
 * two fields at the moment of the press and passes them to RequestTransfer, whose answer comes
 * back later in OnFinishedAccountTransfer. A code of 0 leads to a reboot of the game, while any
 * other code leaves the window open for another try.
 */
#include "game/boot/transfer_window.h"

#include "framework/account/login_manager.h"
#include "framework/scene/manager.h"
#include "game/boot/init_scene.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Scenes::Title::TransferWindow::UI::View)
KNOWN(Vexa::Scenes::Title::TransferWindow::Scene)

namespace Vexa::Scenes::Title::TransferWindow {

using Notice = Common::UI::TextWindow::View;
using Sound = Util::Sound::Player;

platform::Ref<UI::View> UI::View::Create(platform::Callback<> transfer, platform::Callback<> cancel) {
  auto window = CreateBase<View>("引き継ぎ", "Prefabs/Scenes/Title/UI/ui_transfer_window",
                                 {.layer = QRVFW::uGUI::Layer::UI});
  View* self = window.get();
  // Runs when the player finishes editing a field, so the state of button 1 follows finished edits
  // and not single keystrokes.
  for (auto& input : {self->input_transfer_id, self->input_transfer_pass})
    input->onEndEdit().add({self, [self] { self->CheckInputField(); }});
  self->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type2);
  self->SetButton(0, "キャンセル", BUTTON_COLOR::Red, std::move(cancel), false);
  self->SetButton(1, "引き継ぐ", BUTTON_COLOR::Blue, std::move(transfer), false);
  // No edit has happened yet, so the first state of button 1 has to be set by hand, after the
  // buttons are configured.
  self->CheckInputField();
  self->OpenWindow();
  return window;
}

void UI::View::CheckInputField() {
  BaseWindowView()->GetButton(1)->setInteractable(!transfer_id().empty() && !transfer_pass().empty());
}

void Scene::OnStartScene() {
  // A second start keeps the window that is already there, along with what was typed into it.
  if (_view) return;
  _view = UI::View::Create(
      {this,
       [this] {
         Sound::PlayOk();
         RequestTransfer(
             _view->transfer_id(), _view->transfer_pass(),
             {this, [this](int code, auto& message) { OnFinishedAccountTransfer(code, message); }});
       }},
      {this, [this] {
         Sound::PlayCancel();
         // Set before CloseWindow, so that the way back is already in place when closing begins.
         _view->SetCloseWindowDelegate({this, [] { QRVFW::Scene::Manager::BackSceneResultNothing(); }});
         _view->CloseWindow();
       }});
}

void Scene::OnDestroyScene() {
  if (_view) _view->CloseWindow();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

void RequestTransfer(const std::string& id, const std::string& password,
                     platform::Callback<int, const std::string&> finished) {
  using Credential = QRVFW::Login::AccountTransferExecPassword;
  // The response object is dropped and just the code and message go on. The lambda holds its own
  // copy of the callback, because the answer arrives after this function has returned.
  QRVFW::Login::Manager::Instance()->RequestAccountTransferAsync(
      Connection::Http::Send,
      platform::Callback<const std::shared_ptr<QRVFW::Http::Response>&, int, const std::string&>::always(
          [finished](auto&, int code, auto& message) { finished(code, message); }),
      std::make_shared<Credential>(id, password), {});
}

void Scene::OnFinishedAccountTransfer(int code, const std::string& message) {
  bool done = code == 0;
  auto notice = Notice::Create(
      {}, done ? "引き継ぎ完了\n\nタイトル画面へ戻ります"
               : "引き継ぎ失敗\n\n" + message + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>");
  notice->SetButtonDelegate(0,
                            {this,
                             [done] {
                               Sound::PlayOk();
                               // After a failure the button does no more than play its sound, and
                               // the scene stays.
                               if (done) Init::Scene::ReBoot();
                             }},
                            true);
}

}  // namespace Vexa::Scenes::Title::TransferWindow
