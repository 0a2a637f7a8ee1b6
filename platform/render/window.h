#pragma once

#include <optional>
#include <string>

#include "platform/render/bitmap.h"

namespace platform {

// The one window. It scales the screen to its size, keeping the shape, and joins the frame: events come in
// at the start, the cameras draw near the end.
class Window {
 public:
  // False, with a log line, when there is no display or no OpenGL ES 3. Safe to call again.
  static bool open(const std::string& title);
  // Without a display. For tests and headless runs.
  static bool openHeadless();
  static bool isOpen();

  // The size at which the screen is drawn, in pixels. It follows the window until one is chosen, which is
  // then stretched over it: a smaller one costs less.
  static Vec2 drawnSize();
  static void setDrawnSize(Vec2 size);
  // The player switches it with F11.
  static void setFullScreen(bool full);
  static bool isFullScreen();
  // How many pictures of the display one of ours stands for at least; 0 doesn't wait for the display.
  static int verticalSync();
  static void setVerticalSync(int count);

  // Frames that nobody looks at needn't be drawn.
  static void setDrawing(bool drawing);
  static bool isDrawing();
  // What the cameras show in this frame, 1334 x 750; draws it first when that hasn't been done. None without
  // a window.
  static std::optional<Bitmap> picture();
};

}  // namespace platform
