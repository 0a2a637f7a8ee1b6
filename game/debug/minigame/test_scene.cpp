/*
 * Stages two idols before a camera rig and lets buttons change the idols, their motion and the
 * camera's movement. OnStartScene enters the Load state, for which Load_Init builds the stage,
 * view and pictures; Load_Proc then moves on to DataInit, where the music is changed. A component
 * on the stage shows the camera's running time and puts camera and idols at the same second. The
 * stage node is what the parts share: the cameras, the camera manager and the idols are found on
 * or below it.
 */
#include "game/debug/minigame/test_scene.h"

#include "framework/core/scene_tools.h"
#include "framework/scene/manager.h"
#include "framework/sound/bgm_player.h"
#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "platform/render/texture.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MGTest::Scene)
KNOWN(Vexa::Scenes::MiniGame::MGTest::CameraTestMain)

namespace Vexa::Scenes::MiniGame::MGTest {

using platform::Animator;
using platform::Ref;

namespace {

// play() takes a fraction of the clip: second 2.5 of a 5-second clip is 0.5. A state of length 0
// is left alone, as it would mean dividing by zero.
void jump(Animator& animator, float seconds) {
  auto state = animator.current();
  if (state.length > 0) animator.play(state.name, 0, seconds / state.length);
}

// The next of the animator's states.
void next(Animator& animator, int& state) {
  auto states = QRVFW::Common::GetClipNames(animator);
  // The counter is raised before use and not wrapped itself: with three states, counter 0 plays
  // state 1, then 2, then 0.
  if (!states.empty()) animator.play(states[++state % states.size()]);
}

}  // namespace

// ---------------------------------------------------------------- the camera's time

void CameraTestMain::start() {
  mTimeField->onEndEdit().add({this, [this] { TimeChange(mTimeField->text()); }});
}

void CameraTestMain::update() {
  auto state = mCameraAnim->current();
  mTimeStr->setText(platform::formatNumber(state.normalizedTime * state.length, "F1"));
}

void CameraTestMain::TimeChange(const std::string& text) {
  float seconds = 0;
  // Unreadable, infinite, NaN or negative input goes back to the start.
  if (!platform::fromText(seconds, text) || !std::isfinite(seconds) || seconds < 0) seconds = 0;
  jump(*mCameraAnim, seconds);
  for (auto& idol : mCameraManager->mSDCharcterList)
    if (idol && idol->mAnimator) jump(*idol->mAnimator, seconds);
}

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(State::Load); });
}

void Scene::Load_Init() {
  constexpr int kBehind = -1000;
  // The stage must stand first, then the view: showPictures needs both, and nextIdols hangs its
  // figures on the stage.
  goMGTestScene = platform::Templates::create("Prefabs/Scenes/MiniGame/MGTest/CameraTest");
  Util::Cam::Manager::AttachCanvasCamera(goMGTestScene, "UICamera", kBehind);
  view_ = QRVFW::uGUI::Manager::Create<Common::MGStage>("Prefabs/Scenes/MiniGame/MGTest/UI/MGTest",
                                                        {.group = GroupName});
  view_->SetButtonAction(0, {this, [this] { nextIdols(); }}, "アイドル");
  view_->SetButtonAction(1, {this, [this] { nextMotion(); }}, "動き");
  view_->SetButtonAction(2, {this, [this] { nextCamera(); }}, "カメラ");
  view_->SetButtonAction(3, {this, [] { MGTestSceneEnd(); }}, "ホームへ");
  showPictures();
  nextIdols();
}

void Scene::DataInit_Init() {
  Util::Sound::Player::BgmStop(false);  // the next screen would think that its music goes on
  QRVFW::CRI::Sound::BGM::Player::Play("bs_01", false, 0, true);
}

void Scene::OnDestroyScene() {
  // There is no stage yet if the page is left before Load_Init.
  if (goMGTestScene) goMGTestScene->remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

void Scene::MGTestSceneEnd() { QRVFW::Scene::Manager::ChangeSceneNoReturn("Home"); }

void Scene::showPictures() {
  std::shared_ptr<platform::Texture> pictures[2];
  constexpr const char* kCameras[] = {"front", "side"};
  for (int i = 0; i < 2; ++i) {
    pictures[i] = platform::Texture::makeTarget(640, 360, true);
    goMGTestScene->find(kCameras[i])->component<platform::Camera>()->setTarget(pictures[i]);
  }
  view_->SetImage(pictures[0], pictures[1]);
}

void Scene::nextIdols() {
  constexpr const char* kIdols[] = {"a1", "b1", "c1", "d1", "e1", "a2", "b2", "c2", "d2",
                                    "e2", "a3", "b3", "c3", "d3", "a4", "b4", "c4", "a5"};
  for (auto& figure : figures_) figure->remove();
  figures_.clear();
  std::vector<Ref<Vexa::Common::SDCharacter>> idols;
  for (float x : {-0.45f, 0.45f}) {
    // idol_ starts at -1, so the first pair is a1 and b1; two at a time, the 18 names come round
    // again after nine calls.
    idol_ = (idol_ + 1) % static_cast<int>(std::size(kIdols));
    auto figure = VexaCombineMesh::Make(kIdols[idol_], "0000300", goMGTestScene).m_Base;
    if (!figure) continue;
    figure->setLocalPosition({x, 0, 0});
    auto idol = figure->add<Vexa::Common::SDCharacter>();
    idol->mAnimator = figure->add<Animator>();
    idol->mAnimator->setController("Motions");
    figures_.push_back(figure);
    idols.push_back(idol);
  }
  // Hands over the new list, because the idols of the old one were removed above.
  goMGTestScene->component<Common::MGCameraManager>()->SetCharcterList(std::move(idols));
}

void Scene::nextMotion() {
  for (auto& figure : figures_) {
    // Each figure counts on a copy, so both reach the same state; counting on motion_ itself would
    // set them one apart.
    int motion = motion_;
    next(*figure->component<Animator>(), motion);
  }
  ++motion_;
}

void Scene::nextCamera() { next(*goMGTestScene->component<CameraTestMain>()->mCameraAnim, camera_); }

}  // namespace Vexa::Scenes::MiniGame::MGTest
