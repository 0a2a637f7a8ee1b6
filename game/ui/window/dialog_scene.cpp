/*
 * Shows a message with a row of buttons, as an overlay scene or as a window of its own. Open hands
 * the argument to the scene manager; the scene receives it, builds the view and passes each press
 * on to the caller's callback, going back first if the button closes. The index reported is the
 * button's place in the argument's list, not in the row.
 */
#include "game/ui/window/dialog_scene.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::Dialog::UI::View)
KNOWN(Vexa::Scenes::Dialog::Scene)

namespace Vexa::Scenes::Dialog {

using platform::Callback;
using platform::Ref;

namespace UI {

using Frame = Common::UI::BaseWindow::View;

Ref<UI::View> UI::View::Create(const Argument& shown, Callback<int> pressed, Callback<int> closed) {
  auto view = CreateBase<UI::View>(shown.title, "Prefabs/Scenes/Dialog/UI/ui_dialog", {.layer = shown.layer});
  view->message_text->SetText(shown.msg);
  UI::View* self = view.get();
  // Runs after the exit animation, when press has stored the index. A dialog disposed of without a
  // closing press reports -1.
  if (closed) view->SetCloseWindowDelegate({self, [self, closed] { closed(self->buttonClickedIndex); }});
  bool large = shown.size == Size::L;
  view->root_rect->setWidth(large ? 940 : 700);
  view->root_rect->setHeight(large ? 400 : 300);
  // A text that fits stands in the middle.
  constexpr float kMargin = 20;
  view->message_text->component<platform::LayoutElement>()->setMin({-1, view->root_rect->height() - kMargin});

  Button::List buttons = shown.buttons.empty() ? Button::OK() : shown.buttons;
  int count = static_cast<int>(buttons.size());
  view->BaseWindowView()->SetButtonType(count == 2   ? Frame::BUTTON_TYPE::Type2
                                        : count == 3 ? Frame::BUTTON_TYPE::Type3
                                                     : Frame::BUTTON_TYPE::Type1);
  // Where each button leads somewhere, the back key doesn't choose for the player.
  view->SetBackKey(kWaits);
  // The first button of the list stands last in the row, where the confirming one belongs.
  for (int i = 0; i < count; ++i) {
    if (buttons[i].isBack) view->SetBackKey(count - 1 - i);
    // With three buttons, entries 0, 1 and 2 of the list go to places 2, 1 and 0. The colour cast
    // relies on both enums starting with Blue, Red, White in that order. The last argument is
    // false because press itself decides when to close.
    view->SetButton(count - 1 - i, buttons[i].text, static_cast<Frame::BUTTON_COLOR>(buttons[i].color),
                    {self, [self, i, button = buttons[i], pressed] { self->press(i, button, pressed); }},
                    false);
  }
  view->open_window_se(0);
  view->OpenWindow();
  return view;
}

void UI::View::press(int index, const Button& button, const Callback<int>& pressed) {
  if (buttonClickedIndex != -1) return;  // it is closing already
  if (button.se >= 0) Util::Sound::Player::Play(static_cast<Vexa::Sound::SE>(button.se));
  // Stored before the callbacks run, so a further press that they set off is ignored.
  if (button.isClose) buttonClickedIndex = index;
  button.onClick();
  pressed(index);
  if (button.isClose) CloseWindow();
}

}  // namespace UI

void Open(Argument shown) {
  QRVFW::Scene::Manager::AddScene("Dialog", std::make_shared<Argument>(std::move(shown)));
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
  model_ = std::move(argument);
  view_ = UI::View::Create(*model_, {this, [this](int index) { OnClickBtn(index); }});
}

void Scene::OnDestroyScene() { Util::Loader::Manager::UnloadUnusedAsset(1); }

void Scene::OnClickBtn(int index) {
  // This reference keeps the argument alive until its callback returns, even if the scene goes
  // meanwhile. An empty list means the default OK was shown, which isn't in model->buttons and
  // can't be looked up there.
  auto model = model_;
  if (model->buttons.empty() || model->buttons[index].isClose)
    QRVFW::Scene::Manager::BackSceneResultNothing();
  // Buttons that leave the dialog open report here too.
  model->closed(index);
}

}  // namespace Vexa::Scenes::Dialog
