#pragma once

#include <optional>
#include <string>

#include "app/options.h"
#include "platform/core/node.h"

// Plays by itself as the options say: goes to a scene, taps one object after the other, waits for a scene,
// and gives up when it doesn't come.
class Driver {
 public:
  // What a player taps between the start of the app and the home screen.
  static constexpr const char* kWayHome[] = {"picture", "text:はじめから", "text:同意する", "text:開始"};

  explicit Driver(const Options& options);

  // Call it after each frame. The program's result once the run has ended.
  std::optional<int> step();

  // The place of an object to tap, when a finger there would reach it now.
  static std::optional<platform::Vec2> tappable(const std::string& what);

 private:
  static constexpr int kSettled = 30;  // frames that nothing has moved on

  void goOn();

  const Options& options_;
  std::string goal_;      // the scene to begin at, until it is there
  std::string argument_;  // what that gets
  std::size_t nextTap_ = 0;
  int frames_ = 0, quiet_ = 0, pause_ = 0;
  double firstFrame_ = 0;
  bool tapsAtRandom_ = false;
  std::string scene_;  // where these have led
  struct {
    int frames = 0;
    double seconds = 0;
  } came_;  // when the scene had settled
};
