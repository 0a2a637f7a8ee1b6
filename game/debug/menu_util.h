#pragma once

// What the game itself adds to the developers' menu, beside the ways to its scenes.
class DebugMenuUtil {
 public:
  // Does nothing where there is no menu.
  static void Setup();
};
