#pragma once

#include <cstdint>
#include <string_view>

#include "platform/input/input.h"

namespace platform {

// Where input comes from: the window hands over what the device sends, tests and headless runs what a player
// would do. It takes effect at the start of the next frame. Whatever a finger does within one frame is spread
// over several, so that a quick tap is seen as well.
class InputFeed {
 public:
  // `finger` is any number that the device gives it. Phases other than Stationary.
  static void touch(std::int64_t finger, Touch::Phase phase, Vec2 position);
  // The mouse moves without a button.
  static void hover(Vec2 position);
  static void middleButton();  // goes down
  static void wheel(int notches);
  static void escape(bool down);
  static void text(std::string_view typed);
  static void composition(std::string_view text);
  // Lost while an input method composes: then the keys are its own.
  static void key(EditKey key);
  // All fingers are cancelled: the window has lost them.
  static void cancelTouches();

  // Down in one frame, up in the next.
  static void tap(Vec2 position);
  // Down, along a line for that many frames, and up.
  static void drag(Vec2 from, Vec2 to, int frames);
};

}  // namespace platform
