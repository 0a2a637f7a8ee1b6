/*
 * Moves nodes of a camera rig: they slide, swing, spin, face the target or play animations. Each
 * part stores its local pose on waking, and Reset() and ResetInverse(), which its camera calls,
 * put it back there or at the far end. In between, update() moves it on frame by frame, with
 * slide, swing and spin scaled by the camera's speed.
 */
#include "game/minigame/common/stage/moving_parts.h"

#include "game/minigame/common/stage/camera_rig.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGMoveObjBase)
KNOWN(Vexa::Scenes::MiniGame::Common::MGLineMoveObj)
KNOWN(Vexa::Scenes::MiniGame::Common::MGPendulumObj)
KNOWN(Vexa::Scenes::MiniGame::Common::MGRotateObj)
KNOWN(Vexa::Scenes::MiniGame::Common::MGLookAtObj)
KNOWN(Vexa::Scenes::MiniGame::Common::MGAnimeObj)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Clock;
using platform::Quat;
using platform::Vec3;

namespace {

// Multiplied on the right, so the axis is the node's own. It may have any length but zero, which
// can't be normalized.
void turn(platform::Node& node, float degrees, Vec3 axis) {
  node.setLocalRotation(node.localRotation() * glm::angleAxis(glm::radians(degrees), glm::normalize(axis)));
}

}  // namespace

// ---------------------------------------------------------------- what all have

void MGMoveObjBase::awake() {
  // Has to come first, since both resets write the stored pose back.
  keepPlace();
  if (Inverse)
    ResetInverse();
  else
    Reset();
}

void MGMoveObjBase::keepPlace() {
  mOldRotation = node().localRotation();
  mOldPosition = node().localPosition();
}

void MGMoveObjBase::begin(bool inverse) {
  node().setLocalPosition(mOldPosition);
  node().setLocalRotation(mOldRotation);
  Inverse = inverse;
}

float MGMoveObjBase::speed() const { return pParent ? pParent->GetSpeed() : 1; }

// ---------------------------------------------------------------- to and fro

void MGLineMoveObj::awake() {
  keepPlace();
  measure();
  if (Inverse)
    ResetInverse();
  else
    Reset();
}

// The whole way in local coordinates, so the end point should share the part's parent.
void MGLineMoveObj::measure() { step_ = mEndPoint ? mEndPoint->localPosition() - mOldPosition : Vec3(0); }

void MGLineMoveObj::Reset() {
  MGMoveObjBase::Reset();
  TimeCount = 0;
}

void MGLineMoveObj::ResetInverse() {
  MGMoveObjBase::ResetInverse();
  TimeCount = 0;
  measure();
  if (!mEndPoint) return;
  node().setLocalPosition(mEndPoint->localPosition());
  node().setLocalRotation(mEndPoint->localRotation());
}

void MGLineMoveObj::update() {
  if (!Enable || !pParent || !mEndPoint || EndTime <= 0) return;
  float seconds = Clock::delta() * speed(), beyond = std::max(TimeCount + seconds - EndTime, 0.f);
  TimeCount += seconds;
  // With EndTime 1, TimeCount 0.8 and a step of 0.4, 0.2 lies beyond and the way is 0: the part
  // touches the end and is back at 0.8. Inverse flips only afterwards, as this step is still
  // reckoned in the old direction.
  float way = (seconds - 2 * beyond) / EndTime;  // what lies beyond the end leads back already
  node().setLocalPosition(node().localPosition() + step_ * (Inverse ? -way : way));
  if (beyond > 0) {
    TimeCount = beyond;
    Inverse = !Inverse;
  }
  float share = std::clamp(TimeCount / EndTime, 0.f, 1.f);
  node().setLocalRotation(glm::slerp(mOldRotation, mEndPoint->localRotation(), Inverse ? 1 - share : share));
}

void MGPendulumObj::update() {
  if (!Enable || !pParent || EndTime == 0) return;
  float before = std::sin(TimeCount / EndTime);
  TimeCount += Clock::delta() * speed();
  // Adding only the change of the sine makes the sum Angle * sin(TimeCount / EndTime). EndTime is
  // thus not the period: at 2, the first peak comes after about 3.1 seconds at speed 1.
  turn(node(), Angle * (std::sin(TimeCount / EndTime) - before), Axis);
}

void MGPendulumObj::Reset() {
  MGMoveObjBase::Reset();
  TimeCount = 0;
}
void MGPendulumObj::ResetInverse() {
  MGMoveObjBase::ResetInverse();
  TimeCount = 0;
}

// ---------------------------------------------------------------- others

void MGRotateObj::update() {
  if (Enable) turn(node(), (Inverse ? -Speed : Speed) * speed() * Clock::delta(), Axis);
}
void MGRotateObj::SetData(const std::vector<float>& values) {
  if (!values.empty()) Speed = values[0];
}

void MGLookAtObj::update() {
  if (!Enable || !pParent) return;
  Vec3 way = pParent->GetEyeTarget() - node().position();
  if (glm::length(way) < 0.001f) return;
  // Near the vertical, the usual up vector would be almost parallel to the view and fix no
  // sideways axis, so z replaces it.
  bool upright = std::abs(glm::normalize(way).y) > 0.999f;
  node().setRotation(glm::quatLookAtLH(glm::normalize(way), upright ? Vec3(0, 0, 1) : Vec3(0, 1, 0)));
}

void MGAnimeObj::Reset() {
  MGMoveObjBase::Reset();
  if (mAnime) mAnime->play(mAnimeClip);
  if (mAnimator) mAnimator->play("Start");
}

}  // namespace Vexa::Scenes::MiniGame::Common
