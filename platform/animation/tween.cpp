/*
 * Keeps the running tweens in one list and moves them on in the animation phase of the loop.
 * value() adds a tween, path() builds on it with the distance covered as the number, and the
 * static calls for a node pick their tweens out of the list. An ended tween is only marked and
 * stays in the list until the step erases it after its pass, so callbacks may begin or end tweens
 * while the list is walked.
 */
#include "platform/animation/tween.h"

#include <cmath>

#include "platform/core/clock.h"
#include "platform/core/loop.h"

namespace platform {

struct Tweens {
  std::vector<std::unique_ptr<Tween>> all;

  static Tweens& instance() {
    // Never deleted, so the list is still there for code that runs while statics are destroyed.
    static Tweens& tweens = *new Tweens;
    return tweens;
  }
  // Goes by index because a callback may begin a tween and make the vector move its pointers; the
  // tweens themselves stay where they are.
  template <class F>
  void each(const Node& node, bool below, F&& run) {
    // What a call begins anew isn't meant.
    for (std::size_t i = 0, count = all.size(); i < count; ++i)
      if (!all[i]->ended_ && all[i]->belongs(node, below)) run(*all[i]);
  }
  void step() {
    // The size is read anew each time, so a tween begun by a callback gets its first step in the
    // same pass.
    for (std::size_t i = 0; i < all.size(); ++i) {
      Tween& tween = *all[i];
      // When the owner has gone, the tween ends without its end value and without onEnd.
      if (!tween.owner_ || tween.owner_->removed()) tween.ended_ = true;
      if (!tween.ended_ && tween.owner_->activeInTree())
        tween.step(tween.options_.unscaled ? Clock::unscaledDelta() : Clock::delta());
    }
    // Erasing inside the loop would shift the indices and destroy a tween whose own step is still
    // running.
    std::erase_if(all, [](auto& tween) { return tween->ended_; });
  }
};

namespace {
const LoopStep kStep(Phase::Animation, 0, [] { Tweens::instance().step(); });
const bool kReset = (Loop::atReset([] { Tweens::instance().all.clear(); }), true);
}  // namespace

Ref<Tween> Tween::value(const Ref<Node>& owner, float from, float to, Options options, Callback<float> step) {
  auto& tween = *Tweens::instance().all.emplace_back(std::make_unique<Tween>());
  tween.owner_ = owner;
  tween.options_ = std::move(options);
  tween.from_ = from, tween.to_ = to;
  tween.step_ = std::move(step);
  // Here the end value and onEnd come before the caller has the result, which is then null. With a
  // delay but no duration the tween waits in the list until the delay is over.
  if (tween.options_.seconds <= 0 && tween.options_.delay <= 0) tween.finish();
  return tween.ended_ ? nullptr : &tween;
}

Ref<Tween> Tween::path(const Ref<Node>& owner, std::vector<Vec3> points, Options options, float speed) {
  // Points (0,0,0), (3,0,0), (3,4,0) give 0, 3, 7; a speed of 2 then makes it 3.5 seconds.
  std::vector<float> reached{0};  // the way from the first point to each
  for (std::size_t i = 1; i < points.size(); ++i)
    reached.push_back(reached.back() + glm::distance(points[i - 1], points[i]));
  if (points.empty()) return {};
  if (speed > 0) options.seconds = reached.back() / speed;
  // With those points a way of 5 stops at next = 2, where t = (5 - 3) / 4 = 0.5 and the place is
  // (3,2,0). The distances are copied, not moved, as the last one is needed below.
  auto move = [owner, points = std::move(points), reached](float way) {
    std::size_t next = 1;
    while (next + 1 < reached.size() && reached[next] < way) ++next;
    // Only a path of a single point ends here.
    if (next >= points.size()) return owner->setLocalPosition(points.back());
    float length = reached[next] - reached[next - 1];
    float t = length > 0 ? (way - reached[next - 1]) / length : 1;
    owner->setLocalPosition(glm::mix(points[next - 1], points[next], t));
  };
  return value(owner, 0, reached.back(), std::move(options), Callback<float>(owner.get(), std::move(move)));
}

bool Tween::belongs(const Node& node, bool below) const {
  return owner_ && (below ? owner_->isBelow(node) : owner_.get() == &node);
}

bool Tween::any(const Node& node, bool below) {
  bool found = false;
  Tweens::instance().each(node, below, [&](Tween&) { found = true; });
  return found;
}

void Tween::finish(const Node& node, bool below) {
  Tweens::instance().each(node, below, [](Tween& tween) { tween.finish(); });
}

void Tween::stop(const Node& node, bool below) {
  Tweens::instance().each(node, below, [](Tween& tween) { tween.stop(); });
}

void Tween::finish() {
  // Marked before the callbacks run, so one that finishes the same owner's tweens again doesn't
  // come back in here.
  if (std::exchange(ended_, true)) return;
  step_(options_.loop == TweenLoop::ThereAndBack ? from_ : to_);
  options_.onEnd();
}

void Tween::step(float seconds) {
  elapsed_ += seconds;
  float run = elapsed_ - options_.delay;
  if (run < 0) return;
  if (options_.seconds <= 0) return finish();
  // With 2 seconds a round and 2.5 run, rounds is 1.25 and t 0.25; there and back, round 1 is odd
  // and t becomes 0.75. The easing comes after that, so the way back follows the same curve.
  float rounds = run / options_.seconds;
  if (options_.loop == TweenLoop::Once && rounds >= 1) return finish();
  float t = rounds - std::floor(rounds);
  if (options_.loop == TweenLoop::ThereAndBack && std::fmod(std::floor(rounds), 2) == 1) t = 1 - t;
  step_(glm::mix(from_, to_, eased(options_.ease, t)));
}

}  // namespace platform
