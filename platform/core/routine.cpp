/*
 * Steps coroutines frame by frame and drops those that have ended. `start` takes the first step at
 * once, `run` the later ones, and `runFrameEnd` those that wait for the drawn frame. Ending only
 * sets a flag; `dropEnded` destroys later, so a routine can end itself while it runs.
 */
#include "platform/core/routine.h"

#include <algorithm>

namespace platform {

void Routine::report(const std::exception_ptr& failure, const Tracked* owner) {
  try {
    std::rethrow_exception(failure);
  } catch (...) {
    Log::exception(owner ? "a routine of " + className(typeid(*owner)) : "a routine");
  }
}

Ref<Running> Routines::start(const Tracked* owner, Routine routine) {
  // Each `Running` has its own allocation, so this reference holds when the step starts others and
  // the vector grows.
  Running& running = *running_.emplace_back(std::make_unique<Running>(owner, std::move(routine)));
  step(running);
  return &running;
}

void Routines::stopAll(const Tracked* owner) {
  for (auto& running : running_) running->ended |= running->owner.get() == owner;
}

void Routines::run(float seconds) {
  for (std::size_t i = 0; i < running_.size(); ++i) {
    Running& running = *running_[i];
    if (running.frame == frame_) continue;  // its first step was in this frame
    if (!running.owner) running.ended = true;
    // Comes before the subtraction, so a wait stands still while its owner rests.
    if (running.owner && rests(*running.owner)) continue;
    running.wait.seconds -= seconds;
    if (running.ended || running.wait.frameEnd || running.wait.seconds > 0 || waits(running)) continue;
    step(running);
  }
  // One that waited for another goes on in the frame in which that one ended.
  for (bool again = true; again;) {
    // Say A waits for B and B for C, listed in that order. If C ends above, B goes on in the first
    // pass and A in the second.
    again = false;
    for (std::size_t i = 0; i < running_.size(); ++i) {
      Running& running = *running_[i];
      if (running.ended || running.frame == frame_ || !running.wait.routine || waits(running)) continue;
      if (!running.owner || rests(*running.owner)) continue;
      step(running);
      again = true;
    }
  }
  dropEnded();
}

void Routines::dropEnded() {
  auto end = std::ranges::stable_partition(running_, [](auto& running) { return !running->ended; }).begin();
  // What they hold may start others while it goes.
  std::vector<std::unique_ptr<Running>> dropped(std::make_move_iterator(end),
                                                std::make_move_iterator(running_.end()));
  running_.erase(end, running_.end());
}

void Routines::dropResting() {
  for (auto& running : running_) running->ended |= !running->owner || rests(*running->owner);
  dropEnded();
}

void Routines::runFrameEnd() {
  for (std::size_t i = 0; i < running_.size(); ++i) {
    Running& running = *running_[i];
    if (!running.owner) running.ended = true;
    if (!running.ended && running.wait.frameEnd && !rests(*running.owner)) step(running);
  }
}

void Routines::step(Running& running) {
  running.frame = frame_;
  // A routine that names one already ended is stepped again at once, so it loses no frame.
  do {
    const Wait* wait = running.routine.step(running.owner.get());
    running.wait = wait ? *wait : Wait{};
    running.ended |= !wait;
  } while (!running.ended && running.wait.routine && !waits(running));
}

}  // namespace platform
