/*
 * Starts the first listed clip and passes on requests to play or fade only for names in the list;
 * others are dropped silently, and an empty list starts nothing.
 */
#include "game/ui/animation/simple_animator.h"

KNOWN(SimpleAnimator)

void SimpleAnimator::start() {
  if (!clipList.empty()) Play(clipList.front());
}

bool SimpleAnimator::knows(std::string_view clip) const {
  return std::ranges::find(clipList, clip) != clipList.end();
}

void SimpleAnimator::Play(std::string_view clip) {
  if (knows(clip)) component<platform::Animator>()->play(clip);
}

void SimpleAnimator::CrossFade(std::string_view clip, float fadeLength) {
  if (knows(clip)) component<platform::Animator>()->crossFade(clip, fadeLength);
}
