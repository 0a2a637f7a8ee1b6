#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace platform {

// One frame, always in this order. Systems join it with LoopStep; within a phase those with a lower
// order come first.
enum class Phase {
  Outside,  // network, downloads, services, pause and resume, input, pointer events
  Start,
  Update,
  Routines,   // and delayed calls
  Animation,  // tweens and animators, with their events
  LateUpdate,
  Layout,  // and meshes
  Draw,
  FrameEnd,  // routines that wait for the end of the frame
  Destroy,
};

class Loop {
 public:
  // Runs one frame that stands for `seconds` of unscaled time.
  static void frame(float seconds);
  // The app goes to the background or comes back. Reaches the components at the start of the next frame.
  static void pause(bool paused);
  // Ends the program after this frame.
  static void quit();
  static bool quitting();
  // Everything as at the program's start. For tests.
  static void reset();
  // Called by reset, for state that lives outside the tree.
  static void atReset(std::function<void()> run);
};

struct LoopStep {
  LoopStep(Phase phase, int order, std::function<void()> run);
};

// Keeps an object outside the tree (a scene, a request, a loader) until the frame ends: it may drop
// itself from its own button, and goes on to the end of that call.
void retire(std::shared_ptr<void> object);
template <class T>
void retire(std::unique_ptr<T>&& object) {
  retire(std::shared_ptr<void>(std::move(object)));
}

}  // namespace platform
