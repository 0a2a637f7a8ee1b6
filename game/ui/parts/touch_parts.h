#pragma once

#include "platform/core/component.h"
#include "platform/core/content_event.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/input_field.h"
#include "platform/ui/events.h"

// Components that adjust how the player's touches and keys reach the controls.

// Keeps characters out of an input field, and tidies its text when the player has finished.
class InputFieldRestrict final : public platform::Component {
 public:
  FIELDS(target, checkLineBreak, checkSpace, checkCode, checkEmoji, checkLength, endEdit)
  void awake() override;
  // 0 refuses it.
  char16_t ValidateInputChar(char16_t unit) const;
  void ValidateInputString();

 private:
  platform::Ref<platform::InputField> target;
  bool checkLineBreak = false, checkSpace = false, checkCode = false, checkEmoji = false, endEdit = true;
  int checkLength = 0;
};

// Gives a control a touch area of another size and place than what it shows.
class UICollisionEx final : public platform::Component {
 public:
  FIELDS(scale, offset, rotate)
  void awake() override;

 private:
  platform::Vec2 scale{1}, offset{0};
  float rotate = 0;
};

// The device's back key presses a button, as long as a finger could press it too. Nobody else hears of that
// press. The frames of windows see to it themselves.
class UIEscClicker final : public platform::Component {
 public:
  // Whether the back key went down in this frame, and a finger on the middle of the place would reach the
  // object. That answers the press.
  static bool Takes(const platform::Node& object, const platform::Node& place);
  FIELDS(_tgtObject, _posRect, _eventObject, _delayTime, _intervalTime, leaves)
  void setTgtObject(const platform::Ref<platform::Node>& object) { _tgtObject = object; }
  void setPosRect(const platform::Ref<platform::Node>& object) { _posRect = object; }
  void setEventObject(const platform::Ref<platform::Node>& object) { _eventObject = object; }
  void awake() override;
  void enable() override { _wait_time = _delayTime; }
  void update() override;
  void lateUpdate() override;

 private:
  void press();
  platform::Ref<platform::Node> _tgtObject, _posRect, _eventObject;
  float _delayTime = 0.3f, _intervalTime = 0.3f, _wait_time = 0;
  bool leaves = false;  // the whole screen: what is open on it closes first
};

// Tells a tap from a long press.
class ButtonLongPress final : public platform::Component,
                              public platform::PointerDownHandler,
                              public platform::PointerUpHandler,
                              public platform::PointerExitHandler,
                              public platform::PointerClickHandler,
                              public platform::SubmitHandler {
 public:
  FIELDS(holdTime, onClick, onLongPress)
  float holdTime = 0.8f;
  platform::ContentEvent<> onClick, onLongPress;

  void onPointerDown(platform::PointerEvent& event) override;
  void onPointerUp(platform::PointerEvent& event) override;
  void onPointerExit(platform::PointerEvent&) override { release(); }
  void onPointerClick(platform::PointerEvent&) override {}  // the release decides
  void onSubmit() override;
  void update() override;
  void disable() override { release(); }

 private:
  void release() { held = true, down = false; }
  bool held = false, down = false;
  float time = 0;
};

// Keeps the list that a drop-down opens in its parent's order of drawing.
class DropdownManager final : public platform::Component {
 public:
  void update() override;
};
