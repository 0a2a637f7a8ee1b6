#pragma once

#include "framework/scene/page.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/input_field.h"

namespace Vexa::Scenes::Title::TransferWindow {

namespace UI {

// Asks for the two halves of a transfer code.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, input_transfer_id, input_transfer_pass)
  static platform::Ref<View> Create(platform::Callback<> transfer, platform::Callback<> cancel);
  std::string transfer_id() const { return input_transfer_id->text(); }
  std::string transfer_pass() const { return input_transfer_pass->text(); }

 private:
  void CheckInputField();
  platform::Ref<platform::InputField> input_transfer_id, input_transfer_pass;
};

}  // namespace UI

// Asks the server for the account that these open; it becomes this device's when the code is 0.
void RequestTransfer(const std::string& id, const std::string& password,
                     platform::Callback<int, const std::string&> finished);

// Brings an account from another device to this one, over the title.
class Scene final : public QRVFW::Scene::Page {
 public:
  static constexpr const char* GroupName = "TransferWindow";
  void OnStartScene() override;
  void OnDestroyScene() override;

 private:
  void OnFinishedAccountTransfer(int code, const std::string& message);
  platform::Ref<UI::View> _view;
};

}  // namespace Vexa::Scenes::Title::TransferWindow
