/*
 * Runs a window from the opening of its frame to its removal, and ties the content placed inside
 * to the frame's buttons. The content forwards its calls to the frame it was settled in; the frame
 * shows one of three button rows, plays the entry and exit animations and runs callbacks at their
 * ends. Choosing a row clears its listeners, so that comes before adding any. There are several
 * ways out of a window, and state that is swapped out on first use keeps the blur and the closed
 * callbacks from being handled twice.
 */
#include "game/ui/window/base_window.h"

#include "game/common/camera_registry.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/input/input.h"

KNOWN(Vexa::Common::UI::BaseWindow::View)

namespace Vexa::Common::UI::BaseWindow {

using platform::Button;
using platform::Callback;
using platform::Ref;
using platform::Text;
using Cameras = Util::Cam::Manager;

// ---------------------------------------------------------------- all frames

void Frame::prepare(const std::optional<std::string>& shown, bool blur) {
  if (shown && title) title->setText(*shown);
  _screen_blur = blur;
  // No row shows until SetButtonType picks one, and no touch is caught until the entry animation
  // has ended.
  for (auto& row : {button_base_type1, button_base_type2, button_base_type3}) row->setActive(false);
  SetBlockRaycasts(false);
}

// Type1, like a value outside the enum, gives row 0. View::SetButtonType uses the number as an
// index into its own three lists, so both arrays must keep the same order.
int Frame::showRow(BUTTON_TYPE type) {
  int shown = type == BUTTON_TYPE::Type2 ? 1 : type == BUTTON_TYPE::Type3 ? 2 : 0;
  Ref<platform::Node> rows[] = {button_base_type1, button_base_type2, button_base_type3};
  for (int i = 0; i < 3; ++i) rows[i]->setActive(i == shown);
  return shown;
}

// buttonAt takes its index unchecked, so the range test has to come first here.
Ref<Button> Frame::GetButton(int index) const {
  if (index >= 0 && index < GetButtonNum()) return buttonAt(index);
  platform::Log::warning("Button Setting Error:cant get button no - " + std::to_string(index));
  return {};
}

bool Frame::hasButton(int index) const {
  if (index >= 0 && index < GetButtonNum()) return true;
  platform::Log::warning("Button Setting Error:can not get button no - " + std::to_string(index));
  return false;
}

void Frame::SetBlockRaycasts(bool blocks) {
  if (frame_canvas) frame_canvas->setCatchesTouches(blocks);
}
void Frame::SetInteractable(bool interactable) {
  if (frame_canvas) frame_canvas->setInteractable(interactable);
}

// This also drops what AddCloseWindowDelegate added before, so call it ahead of that one.
void Frame::SetCloseWindowDelegate(Callback<> closed) {
  closed_func.clear();
  closed_func.add(std::move(closed));
}

// The end handler is assigned, not added: on the same receiver a new animation takes the place of
// one still running. A window closed while it comes in then doesn't run its opened callback.
void Frame::play(const char* trigger, Callback<> ended) {
  auto receiver = Animation::EventReceiver::Of(anim);
  anim->setTrigger(trigger);
  anim->advance(0);  // the first pose shows in this frame
  receiver->onEnd = {this, [receiver, ended = std::move(ended)](int) {
                       receiver->onEnd = nullptr;
                       ended();
                     }};
}

void Frame::OpenWindow() {
  // The flag lets a second opening pass without switching the blur on again, as endBlur switches
  // it off just once.
  if (_screen_blur && !std::exchange(blurs_, true)) {
    Cameras::AddDrawOverlayStack(&node());
    Cameras::EnableCameraBlur(true);
  }
  play(entry_, {this, [this] {
                  SetBlockRaycasts(true);
                  std::exchange(opened_func, nullptr)();
                }});
}

void Frame::update() {
  if (!platform::Input::escapeDown() || back_key == kWaits) return;
  // kJustCloses (-1) becomes index 0: the first button isn't pressed then, but it still serves to
  // test whether the window takes the key. With no button at that index the key does nothing.
  int index = std::max(back_key, 0);
  Ref<Button> button = index < GetButtonNum() ? buttonAt(index) : nullptr;
  if (!button || !UIEscClicker::Takes(button->node(), button->node())) return;
  if (back_key == kJustCloses)
    CloseWindow();
  else
    button->click();
}

// The cover goes up before the exit animation starts, and the blur ends at once. The closed
// callbacks run before the node is removed, so they still find the window in place.
void Frame::CloseWindow() {
  cover();
  endBlur();
  play(out_, {this, [this] {
                tellClosed();
                node().remove();
              }});
}

// Skips the exit animation, yet the closed callbacks run here as well.
void Frame::Dispose() {
  SetBlockRaycasts(false);
  endBlur();
  tellClosed();
  node().remove();
}

// Over the buttons, too: a second tap on one of them is no second answer.
void Frame::cover() {
  constexpr float kBeyond = 200;  // it moves with the window
  auto area = platform::Node::create("cover", &node());
  auto rect = area->add<platform::Rect>();
  rect->stretch();
  rect->setOffsets({-kBeyond, -kBeyond}, {kBeyond, kBeyond});
  area->add<platform::TouchArea>();
  // Needed when the window closes before its entry has ended: touches are still off then, and the
  // cover would let them through.
  SetBlockRaycasts(true);
}

// CloseWindow, Dispose and destroy can all come here for the same window; the first to find the
// blur on takes it off.
void Frame::endBlur() {
  if (!std::exchange(blurs_, false)) return;
  Cameras::DelDrawOverlayStack(&node());
  Cameras::EnableCameraBlur(false);
}

// The list is emptied before the callbacks run, so one that disposes of the window again doesn't
// set them off a second time.
void Frame::tellClosed() { std::exchange(closed_func, {})(); }

// ---------------------------------------------------------------- that of most windows

Ref<View> View::Create(const std::optional<std::string>& title, QRVFW::uGUI::Layer layer, bool blur,
                       bool fit) {
  // `fit` wins over a title: its template is taken even when a title is given.
  return make<View>(fit     ? "Prefabs/UI/Common/ui_base_window_notitle_fit"
                    : title ? "Prefabs/UI/Common/ui_base_window"
                            : "Prefabs/UI/Common/ui_base_window_notitle",
                    title, layer, blur);
}

void View::SetButtonType(BUTTON_TYPE type) {
  const Buttons* lists[] = {&button_list_type1, &button_list_type2, &button_list_type3};
  // From here on this copy defines the valid indices. Before the first call it is empty, and
  // GetButtonNum gives 0.
  button_list = *lists[showRow(type)];
  for (auto& button : button_list) button->onClick().clear();
}

// Also none when the button has no child named "txt", so callers check the result.
Ref<Text> View::GetButtonText(int index) const {
  auto label = hasButton(index) ? button_list[index]->node().find("txt") : nullptr;
  return label ? label->component<Text>() : nullptr;
}

void View::SetButtonText(int index, const std::string& label) {
  auto text = GetButtonText(index);
  if (text && !label.empty()) text->setText(label);
}

void View::SetButtonImage(int index, BUTTON_COLOR color) {
  if (!hasButton(index)) return;
  auto face = button_list[index]->targetGraphic().as<platform::Image>();
  if (face)
    face->setSprite(color == BUTTON_COLOR::Red     ? button_spr_red
                    : color == BUTTON_COLOR::White ? button_spr_white
                    : color == BUTTON_COLOR::Pink  ? button_spr_pink
                                                   : button_spr_blue);
  auto label = GetButtonText(index);
  if (!label) return;
  platform::Color ink;
  fromText(ink, color == BUTTON_COLOR::White ? "ink" : color == BUTTON_COLOR::Red ? "red_deep" : "white");
  label->setColor(ink);
}

void View::OpenWindow() {
  Frame::OpenWindow();
  // Until it has come in, a second tap would reach what lies below it.
  constexpr int kLockedFrames = 4;
  // The entry clip is current only once Frame::OpenWindow has triggered it. A clip of 0.25 s at 60
  // frames per second locks input for 15 frames; one of 0.05 s comes to 3 and is raised to 4.
  float frames = anim->current().length * static_cast<float>(platform::Clock::targetFrameRate());
  Context::EnableInputEventSystem(false, std::max(kLockedFrames, static_cast<int>(std::ceil(frames))));
}

// ---------------------------------------------------------------- the content

const int ContentViewBase::kOpenSound = static_cast<int>(Vexa::Sound::SE::SE_00_0008);

// The frame is stored first because the setters in the loop go through it. In a View, settings
// beyond the buttons of the row just log warnings.
void ContentViewBase::settle(const Ref<Frame>& frame) {
  _base_view = frame;
  frame->SetButtonType(button_type);
  for (int i = 0; i < static_cast<int>(button_setting.size()); ++i) {
    SetButtonColor(i, button_setting[i].color);  // some frames make a new button of that colour
    SetButtonName(i, button_setting[i].text);
  }
}

void ContentViewBase::OpenWindow() {
  _base_view->OpenWindow();
  if (_open_window_se > 0) Util::Sound::Player::Play(static_cast<Vexa::Sound::SE>(_open_window_se));
}

void ContentViewBase::CloseWindow() {
  _base_view->CloseWindow();
  if (_close_window_se > 0) Util::Sound::Player::Play(static_cast<Vexa::Sound::SE>(_close_window_se));
}

// Listeners add up, so after a second call for the same button both run. With `closes`, the exit
// animation has already started when `pressed` runs, but the closed callbacks are still to come.
void ContentViewBase::SetButtonDelegate(int index, Callback<> pressed, bool closes) {
  auto button = _base_view->GetButton(index);
  if (!button) return;
  button->onClick().add({this, [this, pressed = std::move(pressed), closes] {
                           if (closes) CloseWindow();
                           pressed();
                         }});
}

// Colour comes first, as in settle: where a frame makes a new button for it, a label or listener
// set earlier would stay on the old one.
void ContentViewBase::SetButton(int index, const std::string& label, BUTTON_COLOR color, Callback<> pressed,
                                bool closes) {
  SetButtonColor(index, color);
  SetButtonName(index, label);
  SetButtonDelegate(index, std::move(pressed), closes);
}

void ContentViewBase::SetButton(int index, const std::string& label, Callback<> pressed, bool closes) {
  SetButtonName(index, label);
  SetButtonDelegate(index, std::move(pressed), closes);
}

}  // namespace Vexa::Common::UI::BaseWindow
