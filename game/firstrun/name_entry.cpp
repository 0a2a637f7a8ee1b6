/*
 * Takes the player through two windows, first the names and then the birthday, and ends the step
 * once the server has accepted both. Each window's button leads to a request of its own; a failed
 * reply leaves the window open for another try, a good one leads on. The two flags block a second
 * request while one is under way.
 */
#include "game/firstrun/name_entry.h"

#include "framework/scene/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/firstrun/next_step.h"

KNOWN(Vexa::Scenes::Tutorial::NameEntry::View)
KNOWN(Vexa::Scenes::Tutorial::NameEntry::Scene)

namespace Vexa::Scenes::Tutorial::NameEntry {

using namespace ::HttpRequest::Tutorial;
using Sound = Util::Sound::Player;

void Scene::OnInitScene() { mode_.set(State::Main); }

void Scene::Main_Init() {
  base_view_ = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Tutorial/NameEntry/NameEntryScene",
                                                  {.group = GroupName});
  ui_view_name_ = UI::View::CreateName({});
  ui_view_name_->SetBackKey(UI::View::kWaits);
  ui_view_name_->SetButton(0, "決定", {this, [this] { RequestEntryName(); }}, false);
  // Names already known are filled in, so the player need only correct them; without a user record
  // the fields stay as they were created.
  if (auto& user = Context::data().userdata().userData) {
    ui_view_name_->first_name(user->first_name);
    ui_view_name_->last_name(user->last_name);
    ui_view_name_->user_name(user->user_name);
    ui_view_name_->nick_name(user->nick_name);
  }
  ui_view_name_->CheckInputField();
  Sound::PlayHomeBGM();
}

void Scene::RequestEntryName() {
  if (std::exchange(is_sending_name, true)) return;
  Sound::PlayOk();
  // Kept for the reply, so the names stored are those that were sent, even if the fields have
  // changed meanwhile.
  auto names = RegistUserInfoRequest::Create(ui_view_name_->first_name(), ui_view_name_->last_name(),
                                             ui_view_name_->nick_name(), ui_view_name_->user_name());
  Connection::Http::Request(names,
                            {this,
                             [this, names](auto& reply, int code, auto&) {
                               if (!reply) {
                                 is_sending_name = false;
                                 if (ui_view_name_) ui_view_name_->markRefused(code);
                                 return;
                               }
                               auto& user = Context::data().userdata().userData;
                               // The reference leads into the context, so a record made here is
                               // stored there as well.
                               if (!user) user = std::make_shared<::HttpRequest::User::SvUser>();
                               user->first_name = names->first_name;
                               user->last_name = names->last_name;
                               user->nick_name = names->nick_name;
                               user->user_name = names->user_name;
                               openBirthday();
                             }},
                            false);
}

void Scene::openBirthday() {
  ui_view_name_->CloseWindow();
  ui_view_name_ = {};
  ui_view_birth_ = UI::View::CreateBirth({});
  ui_view_birth_->SetBackKey(UI::View::kWaits);
  ui_view_birth_->SetButton(0, "決定", {this, [this] { confirmBirthday(); }}, false);
  // Zero is what an empty field gives: no month and no day chosen yet.
  ui_view_birth_->birth_month(0);
  ui_view_birth_->birth_day(0);
  ui_view_birth_->CheckInputField();
}

void Scene::confirmBirthday() {
  // Only read here, and set when the request goes out. If it were set before the question, a
  // player who didn't confirm could not press again.
  if (is_sending_birth) return;
  Sound::PlayOk();
  ui_view_birth_->ConfirmBirthday({this, [this] { RequestEntryBirth(); }});
}

void Scene::RequestEntryBirth() {
  is_sending_birth = true;
  Connection::Http::Request(
      RegistUserBirthdayRequest::Create(ui_view_birth_->birth_month(), ui_view_birth_->birth_day()),
      {this, [this](auto& reply, int, auto&) {
         if (!reply) return void(is_sending_birth = false);
         closeWindows();
         finishStep(QRVFW::Server::TutorialFlagDef::STEP_NAMEENTRY);
         Manager::UpdateFromServer(reply->tuto_up);
       }});
}

void Scene::closeWindows() {
  // Each reference is emptied before its window closes, so a second call, as from OnDestroyScene
  // after a finished step, finds nothing left to close.
  for (auto* window : {&ui_view_name_, &ui_view_birth_})
    if (auto open = std::exchange(*window, {})) open->CloseWindow();
}

void Scene::OnDestroyScene() {
  closeWindows();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Tutorial::NameEntry
