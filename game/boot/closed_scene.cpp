/*
 * Asks the server for the account's profile and shows it as a page with a transfer id to copy and
 * up to two links. Starting the scene puts up the background and sets the mode to Initialize,
 * whose request builds the view when the reply is there. Background and view are made under the
 * same group name, and clearing that group ends the page.
 */
#include "game/boot/closed_scene.h"

#include "framework/account/login_manager.h"
#include "framework/ui/manager.h"
#include "game/common/settings.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/services/device.h"

KNOWN(Vexa::Scenes::Closed::View)
KNOWN(Vexa::Scenes::Closed::Scene)

namespace Vexa::Scenes::Closed {

using Common::UI::CommonButton::ButtonManager;
using Sound = Util::Sound::Player;
using namespace ::HttpRequest::User;

platform::Ref<View> View::Create() {
  return QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Closed/CloseView", {.group = GroupName});
}

void View::SetView(const AccountProfileResponse& profile) {
  titleText->setText(profile.title);
  detailText->setText(profile.text);
  idText->setText("引き継ぎID:" + profile.tid);
  // The handlers here and below take copies of the id and the addresses, since the profile is only
  // borrowed for this call and a press comes later.
  ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "IDコピー", btnCopy,
                              {this, [this, id = profile.tid] { copyId(id); }});
  for (auto& [button, root] : {std::pair(profile.btn1, btn1Root), std::pair(profile.btn2, btn2Root)}) {
    root->setActive(button != nullptr);  // a single one stands in the middle
    if (button)
      ButtonManager::CreateButton(ButtonManager::Type::BlueL, button->text, root,
                                  {this, [address = button->url] {
                                     Sound::PlayOk();
                                     platform::DeviceService::get().openAddress(address);
                                   }});
  }
}

void View::copyId(const std::string& id) {
  constexpr int kFaithful = 18;  // as many as there are idols
  Sound::PlayOk();
  platform::DeviceService::get().setClipboard(id);
  Sound::PlayOk();
  // The counter belongs to the view and goes up with each copy. Copies 1 to 17 get the plain
  // message, the 18th gets the extra line, and from the 19th on it is plain again.
  Dialog::UI::View::Create({.title = "コピー",
                            .msg = std::string("引き継ぎIDをコピーしました。") + (++c == kFaithful ? s : ""),
                            .size = Dialog::Size::S,
                            .buttons = Dialog::Button::Close(),
                            .layer = QRVFW::uGUI::Layer::System},
                           {});
}

void Scene::OnInitScene() { Util::UserSetting::hooks().clearNotices(); }

void Scene::OnStartScene() {
  // A repeated start finds another state than None and leaves, so there is no second background
  // and no second request.
  if (mode_.get() != State::None) return;
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(State::Initialize);
}

void Scene::Initialize_Init() {
  Connection::Http::Request(AccountProfileRequest::Create(QRVFW::Login::Manager::Account()),
                            {this, [this](auto& profile, int, auto&) {
                               // Without a profile the mode stays at Initialize and no view is
                               // made.
                               if (!profile) return;
                               mode_.set(State::Main);
                               View::Create()->SetView(*profile);
                             }});
}

void Scene::OnDestroyScene() { QRVFW::uGUI::Manager::ClearGroup(GroupName); }

}  // namespace Vexa::Scenes::Closed
