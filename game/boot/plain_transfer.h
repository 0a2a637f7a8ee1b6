#pragma once

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/input_field.h"
#include "platform/ui/text.h"

// Two plain pages for moving an account by its transfer id and a password. No screen leads to them: players
// have the title's transfer window and their profile. They open by `--scene AccountTransfer`.

namespace Vexa::Scenes {

// Brings an account to this device.
namespace AccountTransfer {

class View final : public platform::Component {
 public:
  FIELDS(mainText, inputTransferId, inputPassword, btnAccountTransfer, btnCancel)
  platform::Callback<> onClickAccountTransfer, onClickCancel;
  void SetMainText(const std::string& text) { mainText->setText(text); }
  std::string GetTransferId() const { return inputTransferId->text(); }
  std::string GetPassword() const { return inputPassword->text(); }
  void awake() override;

 private:
  platform::Ref<platform::Text> mainText;
  platform::Ref<platform::InputField> inputTransferId, inputPassword;
  platform::Ref<platform::Button> btnAccountTransfer, btnCancel;
};

class Scene final : public QRVFW::Scene::Base {
 public:
  static constexpr const char* GroupName = "AccountTransfer";
  void OnStartScene() override;
  void OnStartControl() override { enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void OnDestroyScene() override;

 private:
  void OnFinishedAccountTransfer(int code, const std::string& message);
  platform::Ref<View> _view;
};

}  // namespace AccountTransfer

// Shows the transfer id of this device's account, and sets the password that lets it be taken to another
// device.
namespace RegistAccountTransfer {

class View final : public platform::Component {
 public:
  FIELDS(text_, inputPassword, btnRegistTransfer, btnBackScene)
  platform::Callback<const std::string&> OnClickRegistAccountTransfer;  // gets the password
  platform::Callback<> onClickBackScene;
  void awake() override;
  void start() override;

 private:
  platform::Ref<platform::Text> text_;
  platform::Ref<platform::InputField> inputPassword;
  platform::Ref<platform::Button> btnRegistTransfer, btnBackScene;
};

class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Regist)
  static constexpr const char* GroupName = "RegistAccountTransfer";
  void OnInitScene() override { mode_.enabledChangeStateLog = true; }
  void OnStartScene() override { mode_.set(State::Regist); }
  void OnStartControl() override { enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void Update() override { mode_.proc(); }
  void OnDestroyScene() override;
  void Regist_Init();

 private:
  void RegistAccountTransferPassword(const std::string& password);
  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
};

}  // namespace RegistAccountTransfer

}  // namespace Vexa::Scenes
