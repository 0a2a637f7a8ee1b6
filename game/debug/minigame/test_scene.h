#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/minigame/common/stage/camera_rig.h"
#include "game/minigame/common/windows/buttons.h"
#include "platform/ui/controls/input_field.h"

// For trying out how mini-games are staged.
namespace Vexa::Scenes::MiniGame::MGTest {

// Shows for how long the camera has been moving, and takes it and the idols to any second that is typed.
class CameraTestMain final : public platform::Component {
 public:
  FIELDS(mCameraAnim, mCameraManager, mTimeStr, mTimeField)
  void TimeChange(const std::string& seconds);
  void start() override;
  void update() override;

  platform::Ref<platform::Animator> mCameraAnim;
  platform::Ref<Common::MGCameraManager> mCameraManager;

 private:
  platform::Ref<platform::Text> mTimeStr;
  platform::Ref<platform::InputField> mTimeField;
};

// Two idols in front of a moving camera. Buttons choose who they are, what they do and how it moves; the two
// pictures show the same moment from the front and from the side.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Load, DataInit, Game, Result)

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Load_Init();
  void Load_Proc() { mode_.set(State::DataInit); }
  void DataInit_Init();

 private:
  static constexpr const char* GroupName = "MGTest";
  static void MGTestSceneEnd();
  void showPictures();
  void nextIdols();
  void nextMotion();
  void nextCamera();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<Common::MGStage> view_;
  platform::Ref<platform::Node> goMGTestScene;
  std::vector<platform::Ref<platform::Node>> figures_;
  int idol_ = -1, motion_ = 0, camera_ = 0;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::MiniGame::MGTest
