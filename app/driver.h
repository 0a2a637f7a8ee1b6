#pragma once

#include <optional>
#include <string>

#include "app/options.h"
#include "platform/core/node.h"

// Plays by itself as the options say: taps one object after the other, waits for a scene, and gives up when
// it doesn't come.
class Driver {
 public:
  explicit Driver(const Options& options) : options_(options) {}

  // Call it after each frame. The program's result once the run has ended.
  std::optional<int> step();

  // The place of an object to tap, when a finger there would reach it now.
  static std::optional<platform::Vec2> tappable(const std::string& what);

 private:
  static constexpr int kSettled = 30;  // frames that nothing has moved on

  const Options& options_;
  std::size_t nextTap_ = 0;
  int frames_ = 0, quiet_ = 0, pause_ = 0;
  double firstFrame_ = 0;
  std::string scene_;  // where taps at random have led
  struct {
    int frames = 0;
    double seconds = 0;
  } came_;  // when the scene had settled
};
