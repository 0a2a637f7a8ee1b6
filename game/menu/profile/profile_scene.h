#pragma once

#include "framework/scene/page.h"
#include "game/menu/profile/name_window.h"
#include "game/menu/profile/profile_view.h"
#include "game/ui/cards/card_window.h"

namespace Vexa::Scenes::UserProf {

// Which page opens first, one of View::Tab.
struct Argument {
  explicit Argument(int tab) : openTab(tab) {}
  int openTab;
};

// The producer's profile: names and comment, the ways to another device, and the favourite photos, of which
// the first one greets on the home screen.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Wait, Prof)
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* GroupName = "UserProf";

  void OnInitScene() override;
  void OnStartScene() override;
  void OnEndScene() override;
  void OnDestroyScene() override;

  void Wait_Proc();
  void Prof_Init();

 private:
  using Profile = ::HttpRequest::User::SvUserProfile;
  using Request = ::HttpRequest::User::UserProfileRequest;
  using Photos = View::Photos;

  void ReceiveArgument(const std::string& prevSceneId, const std::shared_ptr<Argument>& argument);
  void requestProfile();
  void requestTransferInfo();
  void leaveWithoutProfile();
  void showTransferStatus();
  void showTitle(bool changes);
  static void startGuide();
  void bindButtons();
  void copyUserId();
  void setFullScreen(bool on);

  // ---- names and comment

  void bindFields();
  // Sends one field when it has changed.
  void edit(std::string Profile::* field, std::string Request::* sent, const std::string& text);
  void takeProfile(const platform::Shared<::HttpRequest::User::UserProfileResponse>& reply);

  // ---- the birthday

  void openBirthday();
  void RequestEntryBirth();

  // ---- favourite photos, favourite_photos.cpp

  void bindPhotos();
  void openPhotoList(int place);
  void choosePhoto(const CardData::Ref& card);
  void openPhotoDetail(int place);
  void editPhotoTitle(const std::string& title);
  void redraw(int place);
  // `finished` hears whether the server has agreed.
  void sendPhotos(const std::string& title, bool retry, platform::Callback<bool> finished);

  QRVFW::Scene::PageMode<State> mode_{*this};
  std::shared_ptr<Argument> argument_;
  platform::Ref<View> view_;
  platform::Ref<Tutorial::NameEntry::UI::View> view_birth_;
  platform::Ref<Common::UI::CardWindow::View> view_card_list_;
  platform::Ref<Common::UI::BaseWindow::ContentViewBase> view_card_detail_;
  bool isStarted = false, isFinishedRequest = false;
  platform::Shared<::HttpRequest::User::UserProfileResponse> resUserProfile;
  int _select_card_base = -1;     // the favourite that is being chosen
  bool is_sending_birth = false;  // or it has been registered in this visit
};

}  // namespace Vexa::Scenes::UserProf
