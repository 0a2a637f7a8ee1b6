#pragma once

#include "framework/scene/manager.h"
#include "framework/scene/page.h"
#include "framework/ui/text_hyphenation.h"
#include "game/ui/window/base_window.h"
#include "game/ui/window/dialog_button.h"

namespace Vexa::Scenes::Dialog {

using Common::UI::Dialog::Button;
using Common::UI::Dialog::Size;

// What the dialog shows. Without buttons it has one, OK.
struct Argument {
  std::optional<std::string> title;  // none: a frame without a title
  std::string msg;
  Size size = Size::M;
  platform::Callback<int> closed{};  // gets the index of the button, at the press
  Button::List buttons{};
  QRVFW::uGUI::Layer layer = QRVFW::uGUI::Layer::SystemDialog;
};

namespace UI {

// The dialog as a window of its own.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, message_text, root_rect)
  // `pressed` hears of every press, `closed` once the dialog has gone.
  static platform::Ref<View> Create(const Argument& shown, platform::Callback<int> pressed,
                                    platform::Callback<int> closed = {});

 private:
  void press(int index, const Button& button, const platform::Callback<int>& pressed);

  platform::Ref<QRVFW::uGUI::TextHyphenation> message_text;
  platform::Ref<platform::Rect> root_rect;
  int buttonClickedIndex = -1;
};

}  // namespace UI

// Shows it above all scenes, once the screen is free for it:
//
//   Dialog::Open({.msg = "通信に失敗しました。", .closed = ..., .buttons = Dialog::Button::Retry()});
void Open(Argument shown);

// The overlay scene "Dialog". The scene below rests until a closing button is pressed.
class Scene final : public QRVFW::Scene::Page {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)
  void OnDestroyScene() override;

 private:
  void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
  void OnClickBtn(int index);

  std::shared_ptr<Argument> model_;
  platform::Ref<UI::View> view_;
};

}  // namespace Vexa::Scenes::Dialog
