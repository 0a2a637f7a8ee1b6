/*
 * Runs a frame as one sorted list of steps, which LoopStep objects fill as they are constructed.
 * Calls to pause and retire only queue their work, which the Outside and Destroy steps carry out.
 * A quit merely sets a flag for the caller of frame to read.
 */
#include "platform/core/loop.h"

#include <map>

#include "platform/core/clock.h"
#include "platform/core/outside.h"
#include "platform/core/tree.h"

namespace platform {
namespace {

// A local static, so that a LoopStep in another source file can register before the globals here
// exist.
std::multimap<std::pair<Phase, int>, std::function<void()>>& steps() {
  static std::multimap<std::pair<Phase, int>, std::function<void()>> steps;
  return steps;
}
std::vector<std::function<void()>>& resets() {
  static std::vector<std::function<void()>> resets;
  return resets;
}
std::vector<std::shared_ptr<void>> retired;
std::vector<bool> pauses;
bool quits = false;

// The tree's own part of the frame; other systems take places around it.
const LoopStep kOutside(Phase::Outside, 0, [] {
  Outside::deliver();
  for (bool paused : std::exchange(pauses, {})) Tree::pause(paused);
});
const LoopStep kStart(Phase::Start, 0, Tree::start);
const LoopStep kUpdate(Phase::Update, 0, Tree::update);
const LoopStep kRoutines(Phase::Routines, 0, [] { Tree::routines().run(Clock::delta()); });
const LoopStep kLateUpdate(Phase::LateUpdate, 0, Tree::lateUpdate);
const LoopStep kFrameEnd(Phase::FrameEnd, 0, [] { Tree::routines().runFrameEnd(); });
// Freeing a retired object may retire others or remove nodes, hence the loop and the last pass
// over the tree.
const LoopStep kDestroy(Phase::Destroy, 0, [] {
  do {
    Tree::destroyRemoved();
    std::exchange(retired, {}).clear();
  } while (!retired.empty());
  Tree::destroyRemoved();
});

}  // namespace

LoopStep::LoopStep(Phase phase, int order, std::function<void()> run) {
  steps().emplace(std::pair(phase, order), std::move(run));
}

void Loop::frame(float seconds) {
  Clock::advance(seconds);
  Tree::routines().beginFrame();
  // Steps with the same phase and order run as they were registered. One that throws ends alone;
  // the rest still run.
  for (auto& [place, run] : steps()) {
    try {
      run();
    } catch (...) {
      Log::exception("the frame");
    }
  }
}

void Loop::pause(bool paused) { pauses.push_back(paused); }
void Loop::quit() { quits = true; }
bool Loop::quitting() { return quits; }

void Loop::reset() {
  pauses.clear();
  quits = false;
  Tree::clear();
  for (auto& run : resets()) run();
  std::exchange(retired, {}).clear();
  // Once more, for nodes that the reset calls or the freed objects left in the tree.
  Tree::clear();
  Clock::reset();
}

void Loop::atReset(std::function<void()> run) { resets().push_back(std::move(run)); }

void retire(std::shared_ptr<void> object) { retired.push_back(std::move(object)); }

}  // namespace platform
