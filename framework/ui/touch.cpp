/*
 * Turns the raw touches of a frame into gesture events. lateUpdate hands a lone touch to followOne
 * and a pair to followTwo; other numbers go to neither. Both measure a touch against positions
 * kept from earlier frames, pack the outcome in an Info and raise static events. Time limits are
 * set in start and read in rest and release. Two fingers fall back on one-finger events where
 * nobody listens for their own.
 */
#include "framework/ui/touch.h"

#include "platform/core/clock.h"
#include "platform/volumes/volume.h"

KNOWN(QRVFW::Touch::Manager)

namespace QRVFW::Touch {

using platform::Clock;
using platform::Vec2;
using Phase = platform::Touch::Phase;

// The events are static, so this drops the listeners of every owner at once. A new event has to
// join one of these lists.
void Manager::UnRegisterAll() {
  for (SingleAction* event :
       {&eventStart, &eventMove, &eventStationary, &eventRelease, &eventTap, &eventDoubleTap, &eventLongPress,
        &eventSwipe, &eventSwipeUp, &eventSwipeDown, &eventSwipeRight, &eventSwipeLeft})
    event->clear();
  for (DoubleAction* event : {&eventStartTwo, &eventMoveTwo, &eventStopTwo, &eventPinch, &eventRotation})
    event->clear();
}

// Compares each axis by itself, limit included: with offsetTouch_ at 11, (0, 0) and (11, 11) match
// though they lie about 15.6 apart.
bool Manager::IsSamePosition(Vec2 a, Vec2 b) const {
  return std::abs(a.x - b.x) <= offsetTouch_ && std::abs(a.y - b.y) <= offsetTouch_;
}

bool Manager::IsSelected(Vec2 position, const platform::Node& object, const platform::Camera& camera) {
  auto first = platform::Volume::under(position, camera);
  return first && &first->node() == &object;
}

Info Manager::CreateTouchInfoClass(Vec2 position, Vec2 start, Vec2 delta) {
  // A zero way or a zero frame time gives 0 instead of a division by zero. From (0, 0) to (30,
  // 40), way is 50 and Direction (0.6, 0.8).
  float way = glm::distance(position, start), seconds = Clock::delta();
  return {position, start, way > 0 ? (position - start) / way : Vec2(0), delta,
          seconds > 0 ? glm::length(delta) / seconds : 0};
}

void Manager::lateUpdate() {
  auto& touches = platform::Input::touches();
  if (touches.size() == 1) followOne(touches[0]);
  if (touches.size() == 2) followTwo(touches[0], touches[1]);
  // Comes after the touches, so that a second tap in this frame can still cancel the waiting one.
  // exchange empties tap_ before the listeners run.
  if (tap_ && Clock::time() > timeTap_) eventTap(*std::exchange(tap_, {}));
}

// ---------------------------------------------------------------- one finger

void Manager::followOne(const platform::Touch& touch) {
  Info finger = CreateTouchInfoClass(touch.position, initPosition_, touch.position - lastPositionToDelta_);
  switch (touch.phase) {
    case Phase::Began: start(finger); break;
    case Phase::Moved: eventMove(finger); break;
    case Phase::Stationary: rest(finger); break;
    case Phase::Ended:
      swipe(finger);
      release(finger);
      // Only after release, which copies initPosition_ to lastPosition_ for the next double tap.
      initPosition_ = Vec2(0);
      break;
    case Phase::Cancelled: break;
  }
  lastPositionToDelta_ = touch.position;
}

void Manager::start(const Info& finger) {
  double now = Clock::time();
  initPosition_ = platform::Input::pointer();
  eventStart(finger);
  // Both the limit for lifting the finger and the moment a waiting tap is given out. By default a
  // touch at 10.0 sets 10.35 here and 10.3 for the double tap; were this one shorter, the single
  // tap would go out too early.
  if (!eventTap.empty()) timeTap_ = now + elapsedTimeTap_;
  if (!eventDoubleTap.empty()) {
    if (timeDoubleTap_ >= now && IsSamePosition(finger.CurrentPosition, lastPosition_)) {
      eventDoubleTap(finger);
      tap_ = {};
      timeTap_ = 0;  // its end is no tap of its own
    } else {
      timeDoubleTap_ = now + elapsedTimeDoubleTap_;
    }
  }
  if (eventLongPress.empty()) return;
  tap_ = {};
  timeLongTap_ = now + timeLongTouch_;
}

void Manager::rest(const Info& finger) {
  if (IsSamePosition(initPosition_, finger.CurrentPosition) && Clock::time() > timeLongTap_)
    eventLongPress(finger);
  eventStationary(finger);
}

void Manager::swipe(const Info& finger) {
  Vec2 way = finger.CurrentPosition - finger.InitPosition;
  auto least = static_cast<float>(minMoveToSwipe_);
  const std::pair<bool, SingleAction*> ways[] = {{way.x >= least, &eventSwipeRight},
                                                 {way.x < -least, &eventSwipeLeft},
                                                 {way.y >= least, &eventSwipeUp},
                                                 {way.y < -least, &eventSwipeDown}};
  bool any = false;
  // The axes are judged separately: a way of (60, -70) raises right, then down, and eventSwipe
  // once after them.
  for (auto& [holds, event] : ways)
    if (holds) any = true, (*event)(finger);
  if (any) eventSwipe(finger);
}

void Manager::release(const Info& finger) {
  eventRelease(finger);
  if (!eventTap.empty() && timeTap_ >= Clock::time() &&
      IsSamePosition(finger.CurrentPosition, finger.InitPosition)) {
    // With a listener for double taps, a single tap can't be told yet; it waits in tap_ for start
    // to drop it or lateUpdate to send it.
    if (eventDoubleTap.empty())
      eventTap(finger);
    else
      tap_ = finger;
  }
  timeLongTap_ = 0;
  lastPosition_ = initPosition_;
}

// ---------------------------------------------------------------- two fingers

void Manager::followTwo(const platform::Touch& touchA, const platform::Touch& touchB) {
  Info a = CreateTouchInfoClass(touchA.position, initPosition_, touchA.position - lastPositionToDelta_);
  Info b = CreateTouchInfoClass(touchB.position, initPositionB_, touchB.position - lastPositionToDeltaB_);
  float distance = glm::distance(touchA.position, touchB.position);
  auto any = [&](Phase phase) { return touchA.phase == phase || touchB.phase == phase; };
  if (any(Phase::Began)) {
    initDistance_ = distance;
    initPosition_ = touchA.position, initPositionB_ = touchB.position;
    if (eventStartTwo.empty())
      start(a);
    else
      eventStartTwo(a, b, distance, 0);
  } else if (any(Phase::Moved)) {
    if (!move(a, b, initDistance_, minAngleRotation_)) eventMove(a);
  } else if (any(Phase::Stationary)) {
    // A rest makes the present distance the new base for pinching: begun at 100 and now 130 gives
    // +30, but after a rest at 130, closing to 120 gives -10.
    initDistance_ = distance;
    eventStopTwo(a, b, distance, 0);
  }
  if (touchA.phase == Phase::Ended) {
    release(a);
    initPosition_ = Vec2(0);
  }
  if (touchB.phase == Phase::Ended) initPositionB_ = Vec2(0), initDistance_ = 0;
  lastPositionToDelta_ = touchA.position, lastPositionToDeltaB_ = touchB.position;
}

// False when nobody listens to two fingers.
bool Manager::move(const Info& a, const Info& b, float startDistance, float minAngle) {
  if (eventPinch.empty() && eventRotation.empty() && eventMoveTwo.empty()) return false;
  Vec2 line = b.CurrentPosition - a.CurrentPosition, motion = b.DeltaPosition - a.DeltaPosition;
  float distance = glm::length(line), lengths = distance * glm::length(motion);
  eventPinch(a, b, distance - startDistance, 0);
  // The angle between the line from a to b and b's motion relative to a. Rounding can push the
  // cosine just past 1, where acos has no result, hence the clamp.
  float angle =
      lengths > 0 ? glm::degrees(std::acos(std::clamp(glm::dot(motion, line) / lengths, -1.f, 1.f))) : 0;
  // The last value is a cross product, not an angle: line (100, 0) and motion (0, 10) stand at 90
  // degrees and give -1000. Its sign tells the sense of the turn.
  if (angle > minAngle) eventRotation(a, b, distance, motion.x * line.y - motion.y * line.x);
  eventMoveTwo(a, b, distance, 0);
  return true;
}

}  // namespace QRVFW::Touch
