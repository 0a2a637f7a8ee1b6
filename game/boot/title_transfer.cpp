/*
 * Offers three entries: a transfer over Twitter, a code typed into a scene of its own, and the
 * contact page. The Twitter way waits in a coroutine for the credential, sends it with the
 * transfer request and ends in OnFinishedAccountTransferTwitter. Success leads to a reboot, so the
 * title starts afresh with the account that came over.
 */
#include "framework/core/settings.h"
#include "framework/scene/manager.h"
#include "game/boot/init_scene.h"
#include "game/boot/title_scene.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "platform/services/device.h"

// How an account comes here from another device: the menu, and the way over a social account.

namespace Vexa::Scenes::Title {

using QRVFW::Common::Settings;
using Credential = QRVFW::Twitter::AccountTransferExecTwitter;
using Sound = Util::Sound::Player;
using Text = Common::UI::TextWindow::View;

void Scene::OpenTransferMenu() {
  tr_menu_view_ = Common::UI::MenuWindow::View::Create("引き継ぎメニュー");
  tr_menu_view_->SetMenuButton({
      {"Twitter引き継ぎ",
       "",
       {this,
        [this] {
          Sound::PlayOk();
          startCoroutine("TransferAccountTwitter", TransferAccountTwitter());
        }},
       true},
      {"引き継ぎコード入力",
       "",
       {this,
        [] {
          Sound::PlayOk();
          QRVFW::Scene::Manager::AddScene("Title.TransferWindow");
        }},
       true},
      {"お問い合わせ",
       "",
       {this,
        [] {
          Sound::PlayOk();
          platform::DeviceService::get().openAddress(Settings::get("contact_page"));
        }}},
  });
}

platform::Routine Scene::TransferAccountTwitter() {
  // Shared, so the request can hold on to the credential after this coroutine has ended.
  auto credential = std::make_shared<Credential>();
  while (!credential->IsRequestReady() && !credential->IsRequestError()) co_yield platform::Wait{0.1f};
  if (credential->IsRequestReady()) {
    QRVFW::Login::Manager::Instance()->RequestAccountTransferAsync(
        Connection::Http::Send,
        {this, [this](auto&, int code, auto& message) { OnFinishedAccountTransferTwitter(code, message); }},
        credential, {});
    // Leaves here because the answer comes through the callback; going on would open the error
    // window below for a request that is under way.
    co_return;
  }
  auto window = Text::Create({}, "Twitter連携できませんでした。\n\n<size=22>[code:" +
                                     std::to_string(credential->GetErrorLog()) + "]</size>");
  window->SetButtonDelegate(0, {this, [] { Sound::PlayOk(); }}, true);
}

void Scene::OnFinishedAccountTransferTwitter(int code, const std::string& message) {
  if (code == 0) {
    auto window = Text::Create("引き継ぎ完了", "Twitter引き継ぎが完了しました。\nタイトル画面へ戻ります");
    return window->SetButtonDelegate(0,
                                     {this,
                                      [] {
                                        Sound::PlayOk();
                                        Init::Scene::ReBoot();
                                      }},
                                     true);
  }
  // Handed to the failure window as its closing callback, so the sign-out waits until the player
  // has seen the message. A successful transfer returns above and doesn't sign out.
  auto signOut = platform::Callback<int>::always([](int) { QRVFW::Twitter::SignOut(); });
  auto window = Text::Create(
      "引き継ぎ失敗", message + "\n<size=20>[code:" + std::to_string(code) + "]</size>", std::move(signOut));
  window->SetButtonDelegate(0, {this, [] { Sound::PlayOk(); }}, true);
}

}  // namespace Vexa::Scenes::Title
