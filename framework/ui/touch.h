#pragma once

#include "framework/core/singleton.h"
#include "platform/core/callback.h"
#include "platform/core/math.h"
#include "platform/input/input.h"

namespace platform {
class Camera;
}

namespace QRVFW::Touch {

// One finger, as gestures tell of it.
struct Info {
  platform::Vec2 CurrentPosition{0}, InitPosition{0};  // now, and where the gesture began
  platform::Vec2 Direction{0};                         // from there, of length 1
  platform::Vec2 DeltaPosition{0};                     // since the last frame with a touch
  float Speed = 0;                                     // a second
};

// Makes gestures of the raw touches: of one finger, or of two. Whoever wants to hear of one adds a listener.
class Manager : public Common::Singleton<Manager> {
 public:
  using SingleAction = platform::Event<const Info&>;
  // Both fingers, their distance or how much it has changed, and how far they turned.
  using DoubleAction = platform::Event<const Info&, const Info&, float, float>;

  static inline SingleAction eventStart, eventMove, eventStationary, eventRelease;
  static inline SingleAction eventTap, eventDoubleTap, eventLongPress;
  // At the end of a touch: the directions first, then `eventSwipe` once.
  static inline SingleAction eventSwipe, eventSwipeUp, eventSwipeDown, eventSwipeRight, eventSwipeLeft;
  static inline DoubleAction eventStartTwo, eventMoveTwo, eventStopTwo, eventPinch, eventRotation;
  static void UnRegisterAll();

  MEMBERS(minMoveToSwipe, timeLongTouch, offsetTouch, elapsedTimeDoubleTap, elapsedTimeTap, minAngleRotation)

  // Near enough for a tap.
  bool IsSamePosition(platform::Vec2 a, platform::Vec2 b) const;
  // Whether this object's volume stands first under a point of the screen.
  static bool IsSelected(platform::Vec2 position, const platform::Node& object,
                         const platform::Camera& camera);
  static Info CreateTouchInfoClass(platform::Vec2 position, platform::Vec2 start, platform::Vec2 delta);

  Manager() { last_ = true; }
  void lateUpdate() override;

 private:
  void followOne(const platform::Touch& touch);
  void followTwo(const platform::Touch& a, const platform::Touch& b);
  void start(const Info& finger);
  void rest(const Info& finger);
  void swipe(const Info& finger);
  void release(const Info& finger);
  static bool move(const Info& a, const Info& b, float startDistance, float minAngle);

  std::int32_t minMoveToSwipe_ = 50;
  float timeLongTouch_ = 1, offsetTouch_ = 11, elapsedTimeDoubleTap_ = 0.3f, elapsedTimeTap_ = 0.35f;
  float minAngleRotation_ = 50;

  platform::Vec2 initPosition_{0}, lastPosition_{0}, lastPositionToDelta_{0};
  platform::Vec2 initPositionB_{0}, lastPositionToDeltaB_{0};
  float initDistance_ = 0;
  double timeTap_ = 0, timeDoubleTap_ = 0, timeLongTap_ = 0;
  std::optional<Info> tap_;  // waits for a second one that would make it a double tap
};

}  // namespace QRVFW::Touch
