/*
 * Grants a press at most once in a quarter of a second, using time that ignores the game's time
 * scale.
 */
#include "game/minigame/variety/tap.h"

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/input/input.h"
#include "platform/ui/events.h"

namespace Vexa::Scenes::MiniGame::MG02 {
namespace {

constexpr double kLeast = 0.25;  // seconds between two taps that are meant
double last = -kLeast;
const bool kReset = (platform::Loop::atReset([] { last = -kLeast; }), true);

}  // namespace

bool TakeTap() {
  double now = platform::Clock::unscaledTime();
  if (!platform::Input::pointerDown() || !platform::EventSystem::current() || now - last < kLeast)
    return false;
  // Only a granted press moves this, so refused ones don't lengthen the wait.
  last = now;
  return true;
}

}  // namespace Vexa::Scenes::MiniGame::MG02
