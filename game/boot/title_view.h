#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Title {

// The picture, which is touched to begin.
class View final : public platform::Component {
 public:
  FIELDS(btnTapScreen, btnBackKey)
  platform::Callback<> onClickTapScreen, onClickBackKey;
  void SetInteractable(bool interactable);
  void awake() override;

 private:
  platform::Ref<platform::Button> btnTapScreen, btnBackKey;
};

namespace UI {

// The buttons over it, the player's id and the version.
class View final : public platform::Component {
 public:
  FIELDS(btnTransferMenu, btnTitleMenu, canvasGroup, userID, appVer, buildRev)
  platform::Callback<> onClickTransferMenu, onClickTitleMenu;
  void SetInteractable(bool interactable) { canvasGroup->setInteractable(interactable); }
  void awake() override;

 private:
  platform::Ref<platform::Button> btnTransferMenu, btnTitleMenu;
  platform::Ref<platform::CanvasGroup> canvasGroup;
  platform::Ref<platform::Text> userID, appVer, buildRev;
};

}  // namespace UI

namespace TermsWindow {

// Asks the player to agree to a text that they can read first.
class View : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, message_text, term_button_base)
  static platform::Ref<View> Create(const std::string& title, const std::string& message,
                                    platform::Callback<> read, platform::Callback<int> closed = {});
  virtual void Close(int index) { buttonClickedIndex = index; }

 private:
  platform::Ref<platform::Text> message_text;
  platform::Ref<platform::Node> term_button_base;
  int buttonClickedIndex = -1;
};

}  // namespace TermsWindow

}  // namespace Vexa::Scenes::Title
