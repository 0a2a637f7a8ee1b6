#pragma once

#include "game/minigame/common/stage/moving_parts.h"
#include "platform/render/camera.h"

namespace Vexa::Common {
class SDCharacter;
}

namespace Vexa::Scenes::MiniGame::Common {

class MGCameraManager;

// Where the picture may be taken from. Its parts move it, and it may breathe: its field of view swings.
class MGCamera final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(mMoveObjList, mCameraPosObj, ZoomEnable, ZoomInverse, mZoomTime, mFOVTarget, mSlerp, mSlerpFlag)

  void StartSet() { node().setActive(true); }
  void StopCamera() { node().setActive(false); }
  void Reset();
  void ResetInverse();
  void EyeTargetSet(const Node& target) { mEyeTarget = target; }
  void EyeTargetSetVec(platform::Vec3 point);
  platform::Vec3 GetEyeTarget() const;
  void SetFOV(float value) { mOldFOV = mFOV = value; }
  float GetFOV() const { return mFOV; }
  void SetSpeed(float speed) { mSpeed = speed; }
  float GetSpeed() const { return mSpeed; }
  void SetManager(const platform::Ref<MGCameraManager>& manager) { mMGCameraManager = manager; }
  Node GetCameraTransform() const { return mCameraPosObj; }

  std::vector<platform::Ref<MGMoveObjBase>> mMoveObjList;
  Node mCameraPosObj;  // its own object when none is given
  bool ZoomEnable = false, ZoomInverse = false;
  float mZoomTime = 2, mFOVTarget = 30;
  float mSlerp = 1;        // the share of the way that the picture follows in a frame; 1 cuts
  bool mSlerpFlag = true;  // the next frame cuts

  void awake() override;
  void update() override;

 private:
  Node mEyeTarget;
  platform::Vec3 mEyeTargetVec{0};
  float mZoomCount = 0, mOldFOV = 0, mFOV = 0, mSpeed = 1;
  platform::Ref<MGCameraManager> mMGCameraManager;
};

// Lets the one real camera follow one of them.
class MGCameraManager final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Cameras = std::vector<platform::Ref<MGCamera>>;
  FIELDS(mCameraData, mSpCameraData, mCamera, mPositionList, mEyeTargetList, mActivCamera, mAnimator)

  // camera * 100 + place, so 205 is camera 2 at place 5. A negative one turns the present camera round.
  void ChangeCamera(int no);
  void CangeCameraNoReset(int no);
  void ResetCamera();
  void SetPotsition(int no);
  void SetEyeTarget(int no);
  void SetEyeTargetCharcter(int no);
  // Cameras for one shot, at a place or with an idol; -1 for none.
  void ChangeSpCameraPoint(int no, int point);
  void ChangeSpCameraChara(int charno, int no);
  void SpCameraReset() { mSpCamera = nullptr; }
  void SlerpSpeed(float value);
  void SetSpeed(float value);
  void SetAllSpeed(float value);
  void SetCharcterList(std::vector<platform::Ref<Vexa::Common::SDCharacter>> list) {
    mSDCharcterList = std::move(list);
  }
  void StartAnim();
  const Node& GetTarget() const { return mTargetTransform; }

  Cameras mCameraData, mSpCameraData;
  platform::Ref<platform::Camera> mCamera;
  std::vector<Node> mPositionList, mEyeTargetList;
  platform::Ref<MGCamera> mActivCamera, mSpCamera;
  std::vector<platform::Ref<Vexa::Common::SDCharacter>> mSDCharcterList;
  platform::Ref<platform::Animator> mAnimator;
  platform::Vec3 mDOFPosition{0};
  bool Inverse = false;

  void start() override;
  void lateUpdate() override;

 private:
  void lookAt(const Node& target);
  platform::Ref<MGCamera> special(int no);
  Node mTargetTransform;
};

}  // namespace Vexa::Scenes::MiniGame::Common
