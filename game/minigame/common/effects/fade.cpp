/*
 * Covers and uncovers the screen in two ways. MGFade counts time and turns it into the alpha of an
 * image, while MGWipeCamera copies a wipe and follows the states of its animator. Both are started
 * by a change of mode, which update() carries on.
 */
#include "game/minigame/common/effects/fade.h"

#include "platform/core/clock.h"

KNOWN(MGFade)
KNOWN(Vexa::Scenes::MiniGame::Common::MGWipeCamera)

using platform::Clock;

void MGFade::start() {
  if (!mImage) mImage = component<platform::Image>();
  if (!mImage) return node().remove();
  mCount = mMode == Mode::Wait || mMode == Mode::Out ? 1 : 0;
  show(mCount);
}

// The cap matters while uncovering: a count of 1 over 0.5 seconds would give an alpha of 2.
void MGFade::show(float alpha) { mImage->setColor(mColor.withAlpha(std::min(alpha, 1.f))); }

void MGFade::update() {
  if (mMode == Mode::In) {
    mCount += Clock::delta();
    show(mCount / mTime);
    if (mCount < mTime) return;
    mMode = Mode::Wait;
    // Gives a following Out its half second of full cover.
    mCount = 1;
  } else if (mMode == Mode::Out) {
    mCount = std::max(mCount - Clock::delta(), 0.f);
    if (mCount == 0) mMode = Mode::Wait;
    show(mCount / mTime);
  }
}

namespace Vexa::Scenes::MiniGame::Common {

void MGWipeCamera::makeWipe() {
  if (mWipeObject) mWipeObject->remove();
  mWipeObject = platform::Node::copy(mFadeEffectPre, &node());
  mFadeAnimator = mWipeObject->componentBelow<platform::Animator>();
}

void MGWipeCamera::FadeOut() {
  makeWipe();
  mMode = Mode::OutWait;
}

void MGWipeCamera::FadeIn() {
  if (!mWipeObject) makeWipe();
  mFadeAnimator->setBool("open", true);
  mMode = Mode::InWait;
}

void MGWipeCamera::BiriBiriEffectStart() {
  mBiriBiriObject = platform::Node::copy(mBiriBiriEffectPre, &node());
}

void MGWipeCamera::update() {
  if (mMode == Mode::OutWait && mFadeAnimator->current().isName("idle")) mMode = Mode::Loop;
  if (mMode != Mode::InWait) return;
  // "idle" is the closed state, which may last a moment after "open" is set, so the opening must
  // have begun and played through.
  if (mFadeAnimator &&
      (mFadeAnimator->current().isName("idle") || mFadeAnimator->current().normalizedTime < 1))
    return;
  mMode = Mode::Non;
  if (mWipeObject) mWipeObject->remove();
  mWipeObject = nullptr;
}

}  // namespace Vexa::Scenes::MiniGame::Common
