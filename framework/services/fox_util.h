#pragma once

#include <functional>

#include "platform/services/sharing.h"

// Tells the install tracking who plays and what they do. Call setUserInfo before trackEvent.
class FoxUtil {
 public:
  struct Player {
    int user_id = 0, lv = 0;
  };
  // What it asks of the game.
  struct Hooks {
    std::function<Player()> player = [] { return Player(); };
  };
  static Hooks& hooks();

  static void setUserInfo();
  // The player's id is added.
  static void trackEvent(platform::Tracking::Event event);
};
