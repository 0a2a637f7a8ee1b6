/*
 * Collects the resets of all registered fields and runs them, in the order of registration,
 * whenever the loop is reset.
 */
#include "game/data/ends_with_start.h"

#include "platform/core/loop.h"

namespace Vexa {
namespace {

std::vector<std::function<void()>>& resets() {
  // Local to the function, so it exists when statics of other files register during start-up.
  static std::vector<std::function<void()>> all;
  return all;
}

}  // namespace

void EndsWithStart::add(std::function<void()> reset) {
  // Only the first field joins the loop; one call then serves all.
  if (resets().empty()) platform::Loop::atReset(endAll);
  resets().push_back(std::move(reset));
}

void EndsWithStart::endAll() {
  for (auto& reset : resets()) reset();
}

}  // namespace Vexa
