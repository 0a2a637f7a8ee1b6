/*
 * Checks the camera rig and its parts by running the platform's loop with fixed frame times. The
 * fixture builds a manager with three cameras and with places at x = 0, 10 and 20, then runs one
 * frame so that start() is done before a test begins. Each test then changes the rig, runs more
 * frames and compares the poses.
 */
#include <gtest/gtest.h>

#include "game/minigame/common/stage/camera_rig.h"
#include "platform/core/loop.h"
#include "platform/core/rotation.h"

namespace Vexa::Scenes::MiniGame::Common {
namespace {

using platform::Loop;
using platform::Node;
using platform::Ref;
using platform::Vec3;

class StageTest : public testing::Test {
 protected:
  StageTest() {
    Loop::reset();
    rig = Node::create("rig")->add<MGCameraManager>();
    rig->mCamera = Node::create("eye")->add<platform::Camera>();
    for (int i = 0; i < 3; ++i) {
      rig->mCameraData.push_back(Node::create("camera", &rig->node())->add<MGCamera>());
      auto place = Node::create("place", &rig->node());
      place->setLocalPosition(Vec3(10 * i, 0, 0));
      rig->mPositionList.push_back(place);
    }
    Loop::frame(0.1f);
  }
  ~StageTest() override { Loop::reset(); }
  float eye() const { return rig->mCamera->node().position().x; }
  Ref<MGCameraManager> rig;
};

TEST_F(StageTest, ThePictureCutsOrFollowsTheChosenCamera) {
  // Camera 2 at place 1, so x is 10. It hasn't been filmed before, so its mSlerpFlag makes the
  // next frame cut.
  rig->ChangeCamera(201);
  Loop::frame(0.1f);
  EXPECT_EQ(rig->mActivCamera.get(), rig->mCameraData[2].get());
  EXPECT_FALSE(rig->mCameraData[0]->node().active());
  EXPECT_FLOAT_EQ(eye(), 10);
  rig->SlerpSpeed(0.5f);
  // Place 2 is at 20: half the way from 10 is 15, and half of the rest leads to 17.5.
  rig->SetPotsition(2);
  Loop::frame(0.1f);
  EXPECT_FLOAT_EQ(eye(), 15);
  Loop::frame(0.1f);
  EXPECT_FLOAT_EQ(eye(), 17.5f);
  // The camera is kept and only the direction changes. It was stopped first, and the negative
  // number returns before StartSet().
  rig->ChangeCamera(-100);
  EXPECT_EQ(rig->mActivCamera.get(), rig->mCameraData[2].get());
  EXPECT_FALSE(rig->mActivCamera->node().active());
  EXPECT_TRUE(rig->Inverse);
  rig->ChangeCamera(900);  // there is none
  EXPECT_EQ(rig->mActivCamera.get(), rig->mCameraData[2].get());
}

TEST_F(StageTest, PartsMoveTheirCamera) {
  auto camera = rig->mCameraData[0];
  // The pointer isn't read; its type tells the lambda which part to make.
  auto add = [&]<class Part>(Part*) {
    auto part = Node::create("part", &camera->node())->add<Part>();
    part->SetParent(camera);
    return part;
  };
  auto swing = add(static_cast<MGPendulumObj*>(nullptr));
  auto spin = add(static_cast<MGRotateObj*>(nullptr));
  camera->SetSpeed(2);
  // Half a second at speed 2 counts as 1: the pendulum stands at 90 * sin(1 / 2), about 43
  // degrees, and the spin at 180, which may also read as -180.
  for (int i = 0; i < 5; ++i) Loop::frame(0.1f);
  EXPECT_NEAR(platform::toDegrees(swing->node().localRotation()).z, 90 * std::sin(0.5f), 0.1f);
  EXPECT_NEAR(std::abs(platform::toDegrees(spin->node().localRotation()).y), 180, 0.1f);
  spin->Enable = false;
  spin->Reset();
  Loop::frame(0.1f);
  EXPECT_NEAR(platform::toDegrees(spin->node().localRotation()).y, 0, 0.1f);
}

TEST_F(StageTest, ASlideTurnsBackWithinAFrame) {
  auto part = Node::create("part", &rig->mCameraData[0]->node())->add<MGLineMoveObj>();
  part->SetParent(rig->mCameraData[0]);
  part->mEndPoint = Node::create("end", &rig->mCameraData[0]->node());
  part->mEndPoint->setLocalPosition(Vec3(10, 0, 0));
  part->mEndPoint->setLocalRotation(glm::angleAxis(glm::radians(80.f), Vec3(0, 1, 0)));
  part->EndTime = 1;
  part->awake();  // measures the way anew
  // The third step would lead to 12 and is folded back to 8.
  for (float place : {4.f, 8.f, 8.f, 4.f, 0.f, 4.f}) {
    Loop::frame(0.4f);
    EXPECT_NEAR(part->node().localPosition().x, place, 0.001f);
  }
  part->ResetInverse();
  for (float place : {6.f, 2.f, 2.f}) {
    Loop::frame(0.4f);
    EXPECT_NEAR(part->node().localPosition().x, place, 0.001f);
    // 80 degrees over 10 units make 8 per unit, so place 6 goes with 48 degrees.
    EXPECT_NEAR(platform::toDegrees(part->node().localRotation()).y, 8 * place, 0.1f);
  }
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::Common
