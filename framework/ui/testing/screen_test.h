#pragma once

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "framework/ui/manager.h"
#include "platform/input/input_feed.h"
#include "platform/render/window.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/look.h"
#include "platform/ui/text.h"

namespace QRVFW::uGUI {

// An empty screen: the UI manager on a root named "UI", a camera, and what takes touches.
class ScreenTest : public testing::Test {
 protected:
  using Camera = platform::Ref<platform::Camera>;

  static Camera plainCamera() { return platform::Node::create("camera")->add<platform::Camera>(); }
  explicit ScreenTest(Camera (*makeCamera)() = plainCamera) {
    platform::Loop::reset();
    platform::Look::read();
    Manager::Initialize(platform::Node::create("UI"), makeCamera());
    auto events = platform::Node::create("events");
    events->add<platform::EventSystem>();
    events->add<platform::InputModule>();
  }
  // While the test's own members, which callbacks may know, are still there.
  void TearDown() override { platform::Loop::reset(); }

  static void frames(int count, float seconds = 1 / 30.f) {
    while (count-- > 0) platform::Loop::frame(seconds);
  }
  // A finger stays on the middle of the object for so many frames.
  static void hold(const platform::Node& node, int count) {
    using platform::Touch;
    auto point = platform::EventSystem::screenPoint(node);
    platform::InputFeed::touch(1, Touch::Phase::Began, point);
    frames(count);
    platform::InputFeed::touch(1, Touch::Phase::Ended, point);
    frames(1);
  }
  // The nearest button or tab above the text.
  static void press(const std::string& label) {
    for (auto& text : Manager::Root()->componentsBelow<platform::Text>()) {
      if (text->text() != label) continue;
      if (auto button = text->componentAbove<platform::Button>()) return button->click();
      if (auto tab = text->componentAbove<platform::Toggle>()) return tab->setOn(true);
    }
    ADD_FAILURE() << "nothing says " << label;
  }
  static std::string textAt(const platform::Node& node, std::string_view path) {
    return node.find(path)->component<platform::Text>()->text();
  }

  // For tests that look at a picture, or leave one.
  static void openWindow() {
    platform::Window::setDrawing(false);
    ASSERT_TRUE(platform::Window::openHeadless());
  }
  static void picture(const std::string& name) {
    ::mkdir("build/pictures", 0777);  // unless it is there
    auto seen = platform::Window::picture();
    EXPECT_TRUE(seen && seen->write("build/pictures/" + name + ".png"));
  }
};

}  // namespace QRVFW::uGUI
