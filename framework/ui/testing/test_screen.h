#pragma once

#include "framework/ui/manager.h"
#include "platform/ui/look.h"

namespace QRVFW::uGUI {

// An empty screen for one test: the UI manager on a root named "UI", and a camera.
class TestScreen {
 public:
  TestScreen() {
    using platform::Node;
    platform::Loop::reset();
    platform::Look::read();
    Manager::Terminate();
    Manager::Initialize(Node::create("UI"), Node::create("camera")->add<platform::Camera>());
  }
  TestScreen(const TestScreen&) = delete;
  ~TestScreen() { platform::Loop::reset(); }

  static void frames(int count, float seconds = 1 / 30.f) {
    while (count-- > 0) platform::Loop::frame(seconds);
  }
};

}  // namespace QRVFW::uGUI
