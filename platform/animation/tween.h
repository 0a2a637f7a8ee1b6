#pragma once

#include <vector>

#include "platform/animation/ease.h"
#include "platform/core/callback.h"
#include "platform/core/node.h"

namespace platform {

enum class TweenLoop { Once, Again, ThereAndBack };

// A value that changes over time on behalf of an object, and goes with it. It rests while the object is
// hidden. When it ends, its end value has been set exactly.
class Tween final : public Tracked {
 public:
  struct Options {
    float seconds = 0.3f;
    Ease ease = Ease::OutQuad;
    float delay = 0;
    TweenLoop loop = TweenLoop::Once;
    bool unscaled = false;
    Callback<> onEnd{};
  };
  // Calls `step` with each value, the first time when the animations next go on. Without duration it ends at
  // once.
  static Ref<Tween> value(const Ref<Node>& owner, float from, float to, Options options,
                          Callback<float> step);
  // Moves the object through local points at an even pace. A speed, in units a second, replaces the time.
  static Ref<Tween> path(const Ref<Node>& owner, std::vector<Vec3> points, Options options, float speed = 0);

  // Whether one is under way on the object, or below it too.
  static bool any(const Node& node, bool below = false);
  // Sets the end values and runs the end callbacks, inside the call.
  static void finish(const Node& node, bool below = false);
  // Ends them where they are; no callback runs.
  static void stop(const Node& node, bool below = false);
  void stop() { ended_ = true; }
  void finish();

 private:
  friend struct Tweens;
  bool belongs(const Node& node, bool below) const;
  void step(float seconds);

  Ref<Node> owner_;
  Options options_;
  float from_ = 0, to_ = 1, elapsed_ = 0;
  Callback<float> step_;
  bool ended_ = false;
};

}  // namespace platform
