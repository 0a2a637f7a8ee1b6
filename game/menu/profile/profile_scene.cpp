/*
 * Runs the profile page. It asks for the profile and then for the transfer state, and Wait_Proc
 * holds the screen back until both requests are over and the scene has started. Prof_Init then
 * builds the view, fills it from resUserProfile and ties its callbacks to the methods here and to
 * those for the photos. An edited field is sent by itself, and the reply refreshes the page, the
 * shared user data and the header.
 */
#include "game/menu/profile/profile_scene.h"

#include "framework/account/login_manager.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/home/hooks.h"
#include "game/menu/profile/transfer_window.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/services/device.h"

KNOWN(Vexa::Scenes::UserProf::Scene)

namespace Vexa::Scenes::UserProf {

using namespace ::HttpRequest::User;
using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;
using QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;
using Title = Common::UI::HeadTitle::Manager;
using Transfer = RegistTransferWindow::Scene;

// Runs while the program loads and gives the home screen a way to open this scene on the
// favourites, so neither has to call the other directly.
[[maybe_unused]] static const bool kJoined = [] {
  Home::hooks().favouritePhotos = [] { return std::make_shared<Argument>(View::kFavourites); };
  return true;
}();

// ---------------------------------------------------------------- entering

void Scene::ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& argument) {
  argument_ = argument;
}

void Scene::OnInitScene() {
  // The way back to this scene brings the argument again.
  if (!argument_) attr->arg = argument_ = std::make_shared<Argument>(View::kUserInfo);
  requestProfile();
  mode_.set(State::Wait);
}

void Scene::requestProfile() {
  Connection::Http::Request(UserProfileRequest::Create(), {this, [this](auto& reply, int, auto&) {
                                                             // Kept only when it holds the player's data. The
                                                             // rest of the scene counts on this and reads my_data
                                                             // without a check.
                                                             if (reply && reply->my_data)
                                                               resUserProfile = reply;
                                                             // Asked for even when the profile has failed, since
                                                             // only the second reply ends the waiting.
                                                             requestTransferInfo();
                                                           }});
}

void Scene::requestTransferInfo() {
  Connection::Http::Request(AccountTransferInfoRequest::Create(), {this, [this](auto& reply, int, auto&) {
                                                                     Transfer::resTransfer = reply;
                                                                     // Set on a failure too, or Wait_Proc would wait for
                                                                     // good.
                                                                     isFinishedRequest = true;
                                                                   }});
}

void Scene::OnStartScene() {
  // The background is made once, but the status below is refreshed at every start.
  if (!std::exchange(isStarted, true)) Common::UI::SystemBG::View::Create(GroupName);
  showTransferStatus();  // it may have changed in a window over this scene
}

void Scene::showTransferStatus() {
  // There is no view before Prof_Init, and the first start usually comes earlier.
  if (view_) view_->SetTransferStatus(Transfer::HasPassword(), Transfer::HasTwitter());
}

void Scene::Wait_Proc() {
  // The start and the replies can come in either order, so both are asked for.
  if (!isStarted || !isFinishedRequest) return;
  mode_.set(resUserProfile ? State::Prof : State::None);
  if (!resUserProfile) leaveWithoutProfile();
}

void Scene::leaveWithoutProfile() {
  // Goes back if there is a scene to go back to, and to Home otherwise. It hangs on the closing of
  // the dialog, so the player isn't left on an empty page.
  auto leave = platform::Callback<int>::always([](int) {
    Manager::IsBackScene() ? Manager::BackSceneResultNothing() : Manager::ChangeSceneNoReturn("Home");
  });
  Dialog::Open({.msg = "プロフィールを取得できませんでした。",
                .size = Dialog::Size::S,
                .closed = leave,
                .buttons = Dialog::Button::Close()});
}

// ---------------------------------------------------------------- the screen

void Scene::Prof_Init() {
  // The open tab belongs to the View class, not to one view, so it can be set before the view
  // exists. showTitle reads it further down.
  View::SetFastTab(argument_->openTab);
  view_ =
      QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/UserProf/UI/ui_user_profile", {.group = GroupName});
  // Whatever the server sends, each of the places has a record.
  auto& photos = resUserProfile->select_card;
  // A longer list is cut to the five places and a shorter one filled with null, which the loop
  // then replaces by blank records. The photo methods use all five places without a check.
  photos.resize(View::kPhotos);
  for (auto& photo : photos)
    if (!photo) photo = std::make_shared<SvSelectCard>();

  view_->SetUserinfoUserProf(photos[0]);
  view_->SetUserInfoUserName(*resUserProfile->my_data);
  bindFields();
  view_->SetTransferUserProf(QRVFW::Login::Manager::Account(), *resUserProfile->my_data);
  showTransferStatus();
  bindButtons();
  bindPhotos();
  view_->SetSelectCardUserProf(photos, resUserProfile->select_card_title);

  Footer::Create(Footer::NowTab::Menu);
  Footer::Start();
  Header::Create(Common::UI::Header::TYPE::SIMPLE);
  Header::Start();
  // False makes a new title bar; a change of tab later only gives the same bar new words.
  showTitle(false);
  view_->onClickTab = {this, [this](int) { showTitle(true); }};
  startGuide();
  Sound::PlayHomeBGM();
}

// For the open page.
void Scene::showTitle(bool changes) {
  // The tab is the index, so the order has to follow the tabs.
  static constexpr const char* kInfo[] = {"項目を選択して編集", "プロデューサー情報を確認",
                                          "推しフォトを設定"};
  constexpr int kHelp = 31;
  Common::UI::HeadTitle::Content content{.title = "プロフィール",
                                         .info = kInfo[View::GetFastTab()],
                                         .back = {this,
                                                  [this] {
                                                    Sound::PlayCancel();
                                                    Manager::BackSceneResultNothing();
                                                  }},
                                         .help_id = kHelp};
  // The bar stands already, so only its content is exchanged.
  if (changes) return Title::Reset(std::move(content), true);
  Title::Create(std::move(content));
  Title::Start();
}

void Scene::startGuide() {
  using Guide = Tutorial::GuideSystem::Manager;
  constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_WINDOW_PROFILE;
  // Shown only while its flag is still 0, and only if the guide could be made.
  if (Tutorial::Manager::CheckTutorialStatus(kGuide) != 0 || !Guide::Create(kGuide)) return;
  // The flag is cleared with the server at the end of the guide, so one that was broken off comes
  // again.
  Guide::SetEndFunc(
      platform::Callback<>::always([] { Tutorial::Manager::RequestTutorialClear(kGuide, {}); }));
  Guide::Start();
}

void Scene::bindButtons() {
  // Wraps an action so that the sound comes before it. `run` is copied into the callback, which
  // lives on after this method; `button` is a reference, but is used only here.
  auto leads = [this](platform::Callback<>& button, auto run) {
    button = {this, [run] {
                Sound::PlayOk();
                run();
              }};
  };
  leads(view_->onClickRegistTransfer, [] { Manager::AddScene("UserProf.RegistTransferWindow"); });
  leads(view_->onClickRegistTwitter, [] { Manager::AddScene("UserProf.RegistTwitterWindow"); });
  leads(view_->onClickAwardsReceived, [] { Manager::AddScene("AwardsReceived"); });
  leads(view_->onClickAchievement, [] { Manager::ChangeScene("Achievement"); });
  leads(view_->onClickIdCopy, [this] { copyUserId(); });
  leads(view_->onClickSetBirthday, [this] { openBirthday(); });
  leads(view_->onClickFullScreen, [this] { setFullScreen(true); });
  // Not through `leads`, because the way back has the cancel sound.
  view_->onClickFullScreenTap = {this, [this] {
                                   Sound::PlayCancel();
                                   setFullScreen(false);
                                 }};
}

void Scene::copyUserId() {
  // The same account ID that the page shows.
  platform::DeviceService::get().setClipboard(QRVFW::Login::Manager::Account());
  Dialog::UI::View::Create({.title = "コピー",
                            .msg = "ユーザーIDをコピーしました。\nメモ帳等に貼りつけて保存、利用してください",
                            .size = Dialog::Size::S,
                            .buttons = Dialog::Button::Close(),
                            .layer = QRVFW::uGUI::Layer::System},
                           {});
}

void Scene::setFullScreen(bool on) {
  // The bars are only ended, not taken down, so the way back can start them again without creating
  // them.
  view_->SetFullScreen(on);
  if (on)
    Header::End(), Footer::End(), Title::End();
  else
    Header::Start(), Footer::Start(), Title::Start();
}

// ---------------------------------------------------------------- leaving

void Scene::OnEndScene() {
  // Without a profile there was no view, and the argument keeps the tab it came with.
  if (view_) argument_->openTab = View::GetFastTab();  // where the way back leads
}

void Scene::OnDestroyScene() {
  // These windows are held apart from the view and may still be open, so they are disposed of one
  // by one.
  if (view_card_list_) view_card_list_->Dispose();
  if (view_card_detail_) view_card_detail_->Dispose();
  if (view_birth_) view_birth_->Dispose();
  Common::UI::Bars::End(GroupName);
}

// ---------------------------------------------------------------- names and comment

void Scene::bindFields() {
  // Ties one edit callback to two members of the same meaning: the field of the profile to compare
  // with and the field of the request to fill. With them a single `edit` serves the four names and
  // the comment.
  auto saves = [this](platform::Callback<const std::string&>& edited, std::string Profile::* field,
                      std::string Request::* sent) {
    edited = {this, [this, field, sent](const std::string& text) { edit(field, sent, text); }};
  };
  saves(view_->onEditFirstName, &Profile::first_name, &Request::first_name);
  saves(view_->onEditLastName, &Profile::last_name, &Request::last_name);
  saves(view_->onEditNickName, &Profile::nick_name, &Request::nick_name);
  saves(view_->onEditUserName, &Profile::user_name, &Request::user_name);
  saves(view_->onEditComment, &Profile::profile, &Request::profile);
}

void Scene::edit(std::string Profile::* field, std::string Request::* sent, const std::string& text) {
  // Leaving a field without a change sends nothing.
  if (text == (*resUserProfile->my_data).*field) return;
  // Only the edited field is filled in, so the request carries one change at a time.
  auto request = UserProfileRequest::Create();
  (*request).*sent = text;
  Connection::Http::Request(request, {this, [this](auto& reply, int, auto&) { takeProfile(reply); }}, false);
}

// Serves success and failure alike. On failure my_data is still the old one, and the last line
// writes it over what the player typed.
void Scene::takeProfile(const platform::Shared<UserProfileResponse>& reply) {
  if (reply && reply->my_data) {
    // The photos on the screen are those of this visit.
    resUserProfile->my_data = reply->my_data;
    // Other scenes read the names from here, so it has to follow the profile. The record is made
    // if there is none yet.
    auto& known = Context::data().userdata().userData;
    if (!known) known = std::make_shared<SvUser>();
    known->user_name = reply->my_data->user_name;
    known->nick_name = reply->my_data->nick_name;
    known->first_name = reply->my_data->first_name;
    known->last_name = reply->my_data->last_name;
    Header::SetHeadStatusUserName(known->user_name);
  }
  view_->SetUserInfoUserName(*resUserProfile->my_data);  // what the server has refused goes back
}

// ---------------------------------------------------------------- the birthday

void Scene::openBirthday() {
  view_birth_ = Tutorial::NameEntry::UI::View::CreateBirthProf({});
  view_birth_->birth_month(0);
  view_birth_->birth_day(0);
  // With both fields empty this switches the second button off, until month and day are there.
  view_birth_->CheckInputField();
  view_birth_->SetButton(0, "キャンセル",
                         {this,
                          [this] {
                            Sound::PlayCancel();
                            view_birth_->CloseWindow();
                          }},
                         false);
  view_birth_->SetButton(1, "決定",
                         {this,
                          [this] {
                            // True while a request runs and, after a success, for good, so a tap
                            // then does nothing.
                            if (is_sending_birth) return;
                            Sound::PlayOk();
                            view_birth_->ConfirmBirthday({this, [this] { RequestEntryBirth(); }});
                          }},
                         false);
}

void Scene::RequestEntryBirth() {
  using namespace ::HttpRequest::Tutorial;
  // Asked again, because the confirmation lies between the tap and this call and could be answered
  // twice.
  if (std::exchange(is_sending_birth, true)) return;
  // Read now and carried along in the callback, so the profile gets exactly the date that was
  // sent, whatever the fields hold later.
  int month = view_birth_->birth_month(), day = view_birth_->birth_day();
  // A date goes out whole or not at all: 5 without a day is sent as 0 and 0.
  if (month == 0 || day == 0) month = day = 0;
  Connection::Http::Request(RegistUserBirthdayRequest::Create(month, day),
                            {this, [this, month, day](auto& reply, int, auto&) {
                               // A failure sets it back to false and leaves the window open, so
                               // the player can try again.
                               is_sending_birth = reply != nullptr;  // a birthday is registered once
                               if (!reply) return;
                               auto& profile = *resUserProfile->my_data;
                               profile.birth_month = month;
                               profile.birth_date = day;
                               // Draws the page from the record just changed, so the new date
                               // shows without another request for the profile.
                               view_->SetTransferUserProf(QRVFW::Login::Manager::Account(), profile);
                               // The member is emptied before the window closes, so OnDestroyScene
                               // won't dispose of it again.
                               if (view_birth_) std::exchange(view_birth_, nullptr)->CloseWindow();
                             }});
}

}  // namespace Vexa::Scenes::UserProf
