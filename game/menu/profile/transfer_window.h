#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/api/player/user.h"
#include "game/data/ends_with_start.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/input_field.h"

// The transfer code: an id that the device has, and a password that the player sets. Together they bring the
// account to another device.

namespace Vexa::Scenes::UserProf::RegistTransferWindow {

namespace UI {

class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, null_copy_btn, null_set_btn, txt_transfer_id, txt_transfer_pass,
               unset_transfer_pass)
  static platform::Ref<View> Create(const std::string& transferId, bool hasPassword,
                                    platform::Callback<> closed);
  platform::Callback<> onClickIdCopy, onClickRegistPassword;
  void SetRegistStatus(bool hasPassword);

 private:
  platform::Ref<platform::Node> null_copy_btn, null_set_btn, unset_transfer_pass;
  platform::Ref<platform::Text> txt_transfer_id, txt_transfer_pass;
  platform::Ref<Common::UI::CommonButton::ButtonView> _v_btn;  // sets the password
};

}  // namespace UI

// An overlay over the profile, which ends when its window has closed.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Regist)
  static constexpr const char* GroupName = "RegistAccountTransfer";

  // Which ways to another device are prepared, as the server told last. None counts as neither. The profile
  // asks for it, and the windows keep it true.
  static inline platform::Shared<::HttpRequest::User::AccountTransferInfoResponse> resTransfer;
  static inline const EndsWithStart kEnds{resTransfer};
  static bool HasPassword() { return resTransfer && resTransfer->set_pw; }
  static bool HasTwitter() { return resTransfer && resTransfer->set_tw; }
  // To note what has just been prepared, also when the server's answer never came.
  static ::HttpRequest::User::AccountTransferInfoResponse& Prepared() {
    if (!resTransfer) resTransfer = std::make_shared<::HttpRequest::User::AccountTransferInfoResponse>();
    return *resTransfer;
  }

  void OnStartScene() override {
    onStartSceneOnce.exec([this] { mode_.set(State::Regist); });
  }
  void OnDestroyScene() override;

  void Regist_Init();

 private:
  void copyId();
  void openPasswordWindow();
  void sendPassword(const std::string& password, platform::Callback<> sent);
  void RegistAccountTransferPassword(const std::string& password);
  static void OnFinishedRegistAccountTransfer(const platform::Ref<UI::View>& window, int code,
                                              const std::string& message);

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> _view;
};

}  // namespace Vexa::Scenes::UserProf::RegistTransferWindow

namespace Vexa::Scenes::UserProf::RegistPasswordWindow::UI {

// Asks for a new password of 6 to 12 characters.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, input_regist_pass)
  static platform::Ref<View> Create(platform::Callback<> closed);
  platform::Callback<> onClickSendPassword;
  std::string regist_pass() const { return input_regist_pass->text(); }

 private:
  void checkPassword();
  platform::Ref<platform::InputField> input_regist_pass;
};

}  // namespace Vexa::Scenes::UserProf::RegistPasswordWindow::UI
