/*
 * Drives one real camera from a set of virtual ones, of which one is active and a special one may
 * take its place for a shot. ChangeCamera() stops the active camera, picks the next with its place
 * and restarts that one's moving parts. During the frame, parts and zoom change the virtual
 * camera; lateUpdate() then carries its pose and field of view to the real one, at once or by a
 * share. The manager also keeps the target that parts read through GetEyeTarget().
 */
#include "game/minigame/common/stage/camera_rig.h"

#include "game/chara/sd_character.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGCamera)
KNOWN(Vexa::Scenes::MiniGame::Common::MGCameraManager)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Clock;
using platform::Vec3;

namespace {

// An index out of range, negative ones included, gives an empty value, so callers test the result
// and not the number.
template <class List>
auto at(const List& list, int index) {
  return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : typename List::value_type();
}

}  // namespace

// ---------------------------------------------------------------- one camera

void MGCamera::awake() {
  mFOV = mFOVTarget;
  for (auto& part : mMoveObjList) part->SetParent(this);
  if (!mCameraPosObj) mCameraPosObj = &node();
  StopCamera();
}

void MGCamera::Reset() {
  for (auto& part : mMoveObjList) part->Reset();
  ZoomInverse = false;
  mZoomCount = 0;
}
void MGCamera::ResetInverse() {
  for (auto& part : mMoveObjList) part->ResetInverse();
  ZoomInverse = true;
  mZoomCount = 0;
}

void MGCamera::EyeTargetSetVec(Vec3 point) {
  mEyeTarget = nullptr;
  mEyeTargetVec = point;
}

Vec3 MGCamera::GetEyeTarget() const {
  // Asks the manager, so a new target reaches all its cameras at once. Without a manager or a
  // target the answer is the origin.
  auto target = mMGCameraManager ? mMGCameraManager->GetTarget() : nullptr;
  return target ? target->position() : Vec3(0);
}

void MGCamera::update() {
  if (mEyeTarget) mEyeTargetVec = mEyeTarget->position();
  if (!ZoomEnable || mZoomTime <= 0) return;
  mZoomCount += Clock::delta() * 0.5f;
  if (mZoomCount > mZoomTime) {
    mZoomCount -= mZoomTime;
    ZoomInverse = !ZoomInverse;
  }
  // Runs from 0 to 1 and back over one mZoomTime. The count grows at half the clock's pace, so a
  // mZoomTime of 2 lasts 4 seconds: between 60 and 30 degrees, the view is at 45 after 1 second
  // and at 30 after 2.
  float swing = (1 - std::cos(2 * std::numbers::pi_v<float> * mZoomCount / mZoomTime)) / 2;
  mFOV = mOldFOV + (mFOVTarget - mOldFOV) * swing;
}

// ---------------------------------------------------------------- all of them

void MGCameraManager::start() {
  if (!mActivCamera && !mCameraData.empty()) mActivCamera = mCameraData.front();
  for (auto& camera : mCameraData) {
    if (mCamera) camera->SetFOV(mCamera->fieldOfView());
    camera->SetManager(this);
  }
  mDOFPosition = node().position();
  if (!mActivCamera) return;
  mActivCamera->StartSet();
  SetPotsition(0);
  SetEyeTarget(0);
  mTargetTransform = &mActivCamera->node();
}

void MGCameraManager::ChangeCamera(int no) {
  if (!mActivCamera) return;
  mActivCamera->StopCamera();
  CangeCameraNoReset(no);
  ResetCamera();
}

void MGCameraManager::CangeCameraNoReset(int no) {
  Inverse = no < 0;
  auto camera = no < 0 ? nullptr : at(mCameraData, no / 100);
  // A negative or unknown number keeps the present camera, whose parts ChangeCamera() then
  // restarts.
  if (!camera) return;
  mActivCamera = camera;
  // Has to follow the change of mActivCamera, whose node it moves. For 205 the camera's index is 2
  // and this one is 5; an unknown place leaves the pose as it was.
  SetPotsition(no % 100);
  camera->StartSet();
}

void MGCameraManager::ResetCamera() {
  mDOFPosition = mActivCamera->node().localPosition();
  if (Inverse)
    mActivCamera->ResetInverse();
  else
    mActivCamera->Reset();
}

void MGCameraManager::SetPotsition(int no) {
  auto point = at(mPositionList, no);
  if (!point) return;
  mActivCamera->node().setLocalPosition(point->localPosition());
  mActivCamera->node().setLocalRotation(point->localRotation());
}

void MGCameraManager::lookAt(const Node& target) {
  if (!target) return;
  mActivCamera->EyeTargetSet(target);
  mTargetTransform = target;
}
void MGCameraManager::SetEyeTarget(int no) { lookAt(at(mEyeTargetList, no)); }
void MGCameraManager::SetEyeTargetCharcter(int no) {
  if (auto idol = at(mSDCharcterList, no)) lookAt(idol->GetTargetNode());
}

platform::Ref<MGCamera> MGCameraManager::special(int no) {
  auto camera = at(mSpCameraData, no);
  if (!camera) return {};
  // From here on lateUpdate() prefers this camera, even if the caller then finds no place for it,
  // until SpCameraReset().
  mSpCamera = camera;
  camera->StartSet();
  return camera;
}

void MGCameraManager::ChangeSpCameraPoint(int no, int point) {
  auto camera = special(no);
  auto place = at(mPositionList, point);
  if (!camera || !place) return;
  camera->node().setLocalPosition(place->localPosition());
  camera->node().setLocalRotation(place->localRotation());
}

void MGCameraManager::ChangeSpCameraChara(int charno, int no) {
  if (charno == -1) return SpCameraReset();
  auto camera = special(no);
  auto idol = at(mSDCharcterList, charno);
  auto place = idol ? idol->GetEffectNode() : nullptr;
  if (!camera || !place) return;
  camera->node().setPosition(place->position());
  camera->node().setRotation(place->rotation());
}

void MGCameraManager::SlerpSpeed(float value) {
  if (mActivCamera) mActivCamera->mSlerp = value;
}
void MGCameraManager::SetSpeed(float value) {
  if (mActivCamera) mActivCamera->SetSpeed(value);
}
void MGCameraManager::SetAllSpeed(float value) {
  for (auto& camera : mCameraData) camera->SetSpeed(value);
}
void MGCameraManager::StartAnim() {
  if (mAnimator) mAnimator->setEnabled(true);
}

// After all that moves has moved.
void MGCameraManager::lateUpdate() {
  auto camera = mSpCamera ? mSpCamera : mActivCamera;
  if (!camera || !mCamera) return;
  auto pose = camera->GetCameraTransform();
  auto& eye = mCamera->node();
  // A set flag is used up here, so that frame cuts and later ones go by mSlerp. At 0.5, an eye at
  // 10 with its camera at 20 moves to 15, then to 17.5. The share is per frame, however long the
  // frame was.
  float share = std::exchange(camera->mSlerpFlag, false) ? 1 : camera->mSlerp;
  eye.setPosition(glm::mix(eye.position(), pose->position(), share));
  eye.setRotation(share == 1 ? pose->rotation() : glm::slerp(eye.rotation(), pose->rotation(), share));
  mCamera->setFieldOfView(glm::mix(mCamera->fieldOfView(), camera->GetFOV(), share));
}

}  // namespace Vexa::Scenes::MiniGame::Common
