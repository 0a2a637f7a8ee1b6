#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/math.h"

namespace platform {

// A finger on the screen, or the mouse while its first button is held. Points are in UI units from the
// screen's lower left corner.
struct Touch {
  enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
  int id = 0;
  Phase phase = Phase::Began;
  Vec2 position{0};
  Vec2 delta{0};  // since the last frame
};

// A key that edits text, with what was held beside it, or text that was typed.
struct EditKey {
  enum class Key {
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    Backspace,
    Delete,
    Enter,
    Tab,
    SelectAll,
    Copy,
    Cut,
    Paste,
    Text
  };
  Key key;
  bool shift = false;
  std::string text{};  // UTF-8, of Key::Text
};

// What the player did since the last frame. It changes once a frame only, before all else that the frame
// does.
class Input {
 public:
  // All fingers that are down or went up in this frame; the first one alone while multi-touch is off.
  static const std::vector<Touch>& touches();
  static bool multiTouch();
  static void setMultiTouch(bool on);

  // The first finger or the mouse. Its position stays after it went up.
  static Vec2 pointer();
  static bool pointerDown();  // went down in this frame
  static bool pointerHeld();
  static bool pointerUp();  // went up in this frame

  // The mouse's middle button went down in this frame.
  static bool middleDown();
  // How many notches its wheel was turned in this frame, towards what comes later in a list.
  static int wheel();

  // The device's back key.
  static bool escapeDown();
  static bool escapeReleased();
  // One press does one thing: nobody else sees it from here on, nor its release.
  static void answerEscape();

  // What was typed in this frame, text and editing keys in their order.
  static const std::vector<EditKey>& keys();
  // What an input method is still composing; empty most of the time.
  static const std::string& composition();
  // While something takes text, a keyboard may be shown.
  static void setTakesText(bool takes);
  static bool takesText();
  // Where the next character comes, on the screen: an input method lists its words there.
  static void setTextPlace(Vec2 place);
  static Vec2 textPlace();
};

}  // namespace platform
