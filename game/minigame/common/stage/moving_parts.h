#pragma once

#include <vector>

#include "platform/animation/animator.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGCamera;

// A part of a camera rig that moves what is below it.
class MGMoveObjBase : public platform::Component {
 public:
  FIELDS(Enable, Inverse)
  virtual void SetParent(const platform::Ref<MGCamera>& camera) { pParent = camera; }
  virtual void ModeSet(int number) { mModeNo = number; }
  // Back to where it began, to move on or to come back.
  virtual void Reset() { begin(false); }
  virtual void ResetInverse() { begin(true); }
  virtual void SetData([[maybe_unused]] const std::vector<float>& values) {}

  bool Enable = true, Inverse = false;

  void awake() override;

 protected:
  void begin(bool inverse);
  void keepPlace();
  float speed() const;  // its camera's; 1 without one

  int mModeNo = 0;
  platform::Ref<MGCamera> pParent;
  platform::Quat mOldRotation{1, 0, 0, 0};
  platform::Vec3 mOldPosition{0};
};

// Slides to a point and back, again and again.
class MGLineMoveObj final : public MGMoveObjBase {
 public:
  FIELDS_AFTER(MGMoveObjBase, EndTime, mEndPoint)
  float EndTime = 2;
  platform::Ref<platform::Node> mEndPoint;
  void awake() override;
  void update() override;
  void Reset() override;
  void ResetInverse() override;

 private:
  void measure();
  float TimeCount = 0;
  platform::Vec3 step_{0};
};

// Swings about an axis.
class MGPendulumObj final : public MGMoveObjBase {
 public:
  FIELDS_AFTER(MGMoveObjBase, EndTime, Angle, Axis)
  float EndTime = 2, Angle = 90;
  platform::Vec3 Axis{0, 0, 1};
  void start() override { keepPlace(); }
  void update() override;
  void Reset() override;
  void ResetInverse() override;

 private:
  float TimeCount = 0;
};

// Spins about an axis.
class MGRotateObj final : public MGMoveObjBase {
 public:
  FIELDS_AFTER(MGMoveObjBase, Speed, Axis)
  float Speed = 180;  // degrees a second
  platform::Vec3 Axis{0, 1, 0};
  void start() override { keepPlace(); }
  void update() override;
  void SetData(const std::vector<float>& values) override;
};

// Looks at what its camera looks at.
class MGLookAtObj final : public MGMoveObjBase {
 public:
  void update() override;
};

// Plays animations from their start: the clip `mAnimeClip` of one animator, and what another begins with.
class MGAnimeObj final : public MGMoveObjBase {
 public:
  FIELDS_AFTER(MGMoveObjBase, mAnime, mAnimeClip, mAnimator)
  void Reset() override;
  void ResetInverse() override { Reset(); }

 private:
  platform::Ref<platform::Animator> mAnime, mAnimator;
  std::string mAnimeClip;
};

}  // namespace Vexa::Scenes::MiniGame::Common
