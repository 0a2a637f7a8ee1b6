/*
 * Pushes SDL events into the queue one per frame and checks what Input, Loop and a component make
 * of them, through a headless window. A second test opens a normal window on a small display and
 * checks the size that is drawn.
 */
#include "platform/render/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/core/loop.h"
#include "platform/input/input.h"

namespace platform {
namespace {

struct Witness : Component {
  // Collects the calls in one string, so their number and order are compared together.
  std::string heard;
  void pause(bool paused) override { heard += paused ? "pause " : "back "; }
};

SDL_Event mouse(Uint32 type, int x, int y) {
  SDL_Event event{};
  event.type = type;
  if (type == SDL_MOUSEMOTION) {
    // The left button is marked as held, since motion without it would be taken as hovering.
    event.motion.state = SDL_BUTTON_LMASK, event.motion.x = x, event.motion.y = y;
  } else {
    event.button.button = SDL_BUTTON_LEFT, event.button.x = x, event.button.y = y;
    event.button.state = type == SDL_MOUSEBUTTONDOWN ? SDL_PRESSED : SDL_RELEASED;
  }
  return event;
}
SDL_Event windowEvent(SDL_WindowEventID id) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT, event.window.event = static_cast<Uint8>(id);
  return event;
}

TEST(WindowTest, HandsOverWhatTheDeviceSends) {
  Loop::reset();
  ASSERT_TRUE(Window::openHeadless());
  ASSERT_TRUE(Window::openHeadless());
  auto witness = Node::create("witness")->add<Witness>();
  auto frame = [](SDL_Event event) {
    SDL_PushEvent(&event);
    Loop::frame(0.03f);
  };
  frame(mouse(SDL_MOUSEBUTTONDOWN, 0, 0));  // the upper left corner
  EXPECT_TRUE(Input::pointerDown());
  // The pixel's middle is 0.5, 749.5, about 0.71 from the corner, hence the tolerance of 1.
  EXPECT_LT(glm::distance(Input::pointer(), Vec2(0, 750)), 1);
  frame(mouse(SDL_MOUSEMOTION, 1333, 749));
  EXPECT_LT(glm::distance(Input::pointer(), Vec2(1334, 0)), 1);

  // A finger that is down when the window goes is cancelled; nobody hears "back" without a pause.
  frame(windowEvent(SDL_WINDOWEVENT_RESTORED));
  frame(windowEvent(SDL_WINDOWEVENT_MINIMIZED));
  EXPECT_EQ(Input::touches().at(0).phase, Touch::Phase::Cancelled);
  frame(windowEvent(SDL_WINDOWEVENT_RESTORED));
  EXPECT_EQ(witness->heard, "pause back ");

  SDL_Event escape{};
  escape.type = SDL_KEYUP, escape.key.keysym.sym = SDLK_ESCAPE;
  frame(escape);
  EXPECT_TRUE(Input::escapeReleased());
  EXPECT_FALSE(Loop::quitting());
  SDL_Event quit{};
  quit.type = SDL_QUIT;
  frame(quit);
  EXPECT_TRUE(Loop::quitting());
  Loop::reset();
}

// The display of SDL's driver without a screen has 1024 x 768 pixels.
TEST(WindowDeathTest, FitsADisplayThatIsSmaller) {
  // This style runs the test program anew for the child, so no window from another test is open
  // there and Window::open does its full work.
  testing::GTEST_FLAG(death_test_style) = "threadsafe";
  EXPECT_EXIT(
      {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        bool fits = Window::open("") && Window::drawnSize() == Vec2(1024, 576);
        std::_Exit(fits ? 0 : 1);
      },
      testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace platform
