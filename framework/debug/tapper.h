#pragma once

#include "framework/core/singleton.h"

namespace QRVFW::uGUI {

// Taps the screen at random points, on and on, to find out what a screen does with taps that nobody expects.
class MonkeyTest final : public Common::Singleton<MonkeyTest> {
 public:
  FIELDS(isPlay, span)

  static void Setup(bool play, float seconds);
  static bool playing() { return Instance() && Instance()->isPlay; }
  // Clicks what a finger at this point of the screen would reach, also above a button's text or picture.
  static void Play(int x, int y);

  platform::Event<int, int> onClick;  // the point of each tap, whether it has met anything or not

  void start() override;
  void update() override;

 private:
  bool isPlay = false;
  float span = 0.2f;  // seconds from tap to tap
  double timer = 0;   // when the last one was
};

}  // namespace QRVFW::uGUI
