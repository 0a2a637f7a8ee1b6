/*
 * Builds a message dialog from a template of its own, without the common window frame, and the
 * buttons that go into it. Setup writes the texts, puts a button at each place of the chosen row
 * and starts the entry animation. A press runs that button's callback at once; a closing one then
 * goes through Close, which reports the index after the exit animation and removes the dialog.
 */
#include "game/ui/window/dialog_view.h"

#include "framework/ui/manager.h"
#include "game/common/event_receiver.h"

KNOWN(Vexa::Common::UI::ButtonCommon)
KNOWN(Vexa::Common::UI::Dialog::View)

namespace Vexa::Common::UI {

using platform::Callback;
using platform::Node;
using platform::Ref;
using Maker = QRVFW::uGUI::Manager;

Ref<ButtonCommon> ButtonCommon::Create(Size, Color, const std::string& label, Callback<> pressed,
                                       const Ref<Node>& parent, const std::string& group) {
  auto made = Maker::Create<ButtonCommon>("Prefabs/Common/UI/btn_m_yellow", {.root = parent, .group = group});
  if (made) made->Setup(label, std::move(pressed));
  return made;
}

// Adds to the listeners already there, so a second call would leave both callbacks on the button.
void ButtonCommon::Setup(const std::string& label, Callback<> pressed) {
  txt->setText(label);
  btn->onClick().add(std::move(pressed));
}

namespace Dialog {

Ref<View> View::Create(const std::string& title, const std::string& message, Callback<int> closed, Size size,
                       const Button::List& buttons) {
  auto dialog = Maker::Create<View>("Prefabs/Scenes/Dialog/Dialog", {.layer = QRVFW::uGUI::Layer::System});
  if (dialog) dialog->Setup(title, message, std::move(closed), size, buttons);
  return dialog;
}

void View::Setup(const std::string& title, const std::string& message, Callback<int> closed, Size size,
                 const Button::List& buttons) {
  txtTitle->setText(title);
  txtMsg->setText(message);
  closed_ = std::move(closed);
  const Places none, *rows[] = {&none, &trsButton1RootArray, &trsButton2RootArray, &trsButton3RootArray};
  // The count picks the row: two buttons take rows[2], while none or more than three get the empty
  // row and no button is made. The loop below runs over the places, so a row must not hold more of
  // them than its count.
  const Places& places = *rows[buttons.size() < std::size(rows) ? buttons.size() : 0];
  for (int i = 0; i < static_cast<int>(places.size()); ++i)
    ButtonCommon::Create(ButtonCommon::Size::Medium, buttons[i].color, buttons[i].text,
                         {this,
                          [this, i, button = buttons[i]] {
                            button.onClick();
                            if (button.isClose) Close(i);
                          }},
                         places[i]);
  // Size::None keeps the template's height.
  if (size != Size::None)
    imgBase->node().rect()->setHeight(size == Size::S ? sizeS : size == Size::M ? sizeM : sizeL);
  anim->setTrigger("entry");
}

void View::Close(int index) {
  buttonClickedIndex = index;
  // Set before the trigger, so that it is in place when the exit animation ends. The callback runs
  // while the dialog's node still exists.
  Animation::EventReceiver::Of(anim)->onEnd = {this, [this](int) {
                                                 closed_(buttonClickedIndex);
                                                 node().remove();
                                               }};
  anim->setTrigger("out");
}

}  // namespace Dialog

}  // namespace Vexa::Common::UI
