/*
 * Leads a drama play through its two halves, the waiting room and the filming, and on to the
 * result. A change of half runs through OnChangeMode and switchHalves to OnModeSwitching, which
 * shows one half, hides the other and moves the auto banner. Meanwhile update collects the
 * pictures of the timeline once its node is inactive, and keeps the fade going. OnToResult stops
 * that work, hands the score data to the shared context and opens the result screen, whose exit
 * changes the scene.
 */
#include "game/minigame/drama/acting_manager.h"

#include "game/common/safe_area.h"
#include "game/minigame/common/auto_banner.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/drama/filming/photographing.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/core/clock.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::ModelManager)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGActionManager)

namespace Vexa::Scenes::MiniGame::MG01 {

using platform::Callback;
using platform::Color;
using platform::Vec2;
using platform::Vec3;

void MGActionManager::update() {
  MGGameMain::update();
  // After the end the base class is still updated, but no pictures are taken and the fade gets no
  // more updates.
  if (isDramaEnd) return;
  // HideCuts makes this true by switching the node off; isCaptured keeps it to a single time.
  if (!isCaptured && TimeLineData && !TimeLineData->node().active()) takePictures();
  fade.OnUpdate();
}

void MGActionManager::destroy() {
  if (TimeLineData) TimeLineData->node().remove();
  MGGameMain::destroy();
}

// ---------------------------------------------------------------- the pictures of the cuts

void MGActionManager::HideCuts() {
  if (TimeLineData) TimeLineData->node().setActive(false);
}

// Needs TimeLineData, which update has tested before the call. Empty entries among the idols are
// skipped.
void MGActionManager::takePictures() {
  isCaptured = true;
  CutSceneFilmAry = TimeLineData->m_result;
  PhotoCutTextAry = TimeLineData->m_subtitle;
  for (auto& idol : MGContext::data().SDCharaData().SDCharaDataAry)
    if (idol) TimelineManagerActionTiny::FinalizeShape(idol->mBase);
}

// ---------------------------------------------------------------- from one half to the other

// The idols' balloons in the waiting room reach to the right edge; on the left stands the filming's score.
void MGActionManager::placeAutoBanner(bool left) {
  auto banner = AutoUI ? AutoUI->node().find("banner") : nullptr;
  if (!banner) return;
  auto rect = banner->rect();
  const Vec2 corner(left ? 0 : 1, 1);
  rect->setAnchors(corner, corner);
  // Both ways lead inwards from the corner: 16 right and 16 down on the left side, 24 left and 98
  // down on the right.
  const Vec2 way = left ? Vec2(16, -16) : Vec2(-24, -98);
  // The position is that of the pivot, but the offset is meant for the banner's corner, so the
  // distance between them is added. With a width of 200 and a pivot of 0.5, x on the left is 16 +
  // 200 * 0.5 = 116, which puts the left edge at 16. sizeDelta is the plain size only while both
  // anchors are one point, so the anchors are set first.
  rect->setAnchoredPosition(way + rect->sizeDelta() * (rect->pivotPoint() - corner));
  Util::SafeArea::Manager::SetSafeAreaAnchor(rect);
}

void MGActionManager::OnModeSwitching(eModeType mode, bool on) {
  // Only the half that comes in places the banner; hiding the other one mustn't move it back.
  if (on) placeAutoBanner(mode == eModeType::WaitingRoom);
  if (mode == eModeType::WaitingRoom && waitingRoom) {
    waitingRoom->node().setActive(on);
    // Runs each time the half is shown, after its node has been switched on.
    if (on) waitingRoom->OnInitialize(0);
  } else if (mode == eModeType::PhotoGraphing && photoGraphing) {
    photoGraphing->node().setActive(on);
    if (on) photoGraphing->OnInitialize(0);
  }
}

// The two modes have to differ: with the same one twice, the second call would hide what the first
// has shown.
void MGActionManager::switchHalves(eModeType toMode, eModeType currentMode, Color from) {
  OnModeSwitching(toMode, true);
  OnModeSwitching(currentMode, false);
  fade.Play(false, from);
}

void MGActionManager::OnChangeMode(eModeType toMode, eModeType currentMode, bool playFade) {
  constexpr Color kWhite{1, 1, 1, 1};
  // Without a fade out the halves change at once, yet the new one still appears out of white.
  if (!playFade) return switchHalves(toMode, currentMode, kWhite);
  // The empty callback picks the overload below; a bool would call this one again.
  OnChangeMode(toMode, currentMode, Callback<>());
}

void MGActionManager::OnChangeMode(eModeType toMode, eModeType currentMode, Callback<> done) {
  constexpr Color kBlack{0, 0, 0, 1};
  // Both steps are added before the fade starts, the switch ahead of the caller's own. The modes
  // are copied, since this call has long returned when the fade is done.
  fade.AddDoneEvent({this, [=, this] { switchHalves(toMode, currentMode, kBlack); }});
  if (done) fade.AddDoneEvent(std::move(done));
  fade.Play(true);
}

// ---------------------------------------------------------------- what the halves ask for

void MGActionManager::OnHideUI(bool hide) {
  auto show = [hide](const std::vector<Node>& panels) {
    for (auto& panel : panels)
      if (panel) panel->setLocalScale(Vec3(hide ? 0 : 1, 1, 1));
  };
  show(hideUIList);
  if (waitingRoom) show(waitingRoom->hideUIList);
  if (photoGraphing) show(photoGraphing->hideUIList);
}

platform::Routine MGActionManager::BlurIn(Callback<> done) {
  float timer = 0;
  // Adds the time of each frame and stops at exactly 1: steps of 0.4 give 0.4, 0.8 and 1. The
  // effect is tested in each round, as it may go away during the wait. Without one, or with full
  // blur already, done is called at once.
  while (cameraEffect && cameraEffect->m_blur < 1) {
    cameraEffect->m_blur = timer = std::min(timer + platform::Clock::delta(), 1.0f);
    co_yield platform::Wait{};
  }
  done();
}

void MGActionManager::CharaIconChangeParent() {
  auto& row = CharaIconManager->node();
  row.setParent(rootCharaIconPhoto, false);
  // Set after the move, because the position is relative to the new parent.
  row.setLocalPosition(Vec3(0));
}

platform::Ref<MG00::Score> MGActionManager::ScoreGauge() {
  // Made at the first request and kept; if that fails, the next call tries again.
  if (!scoreGauge)
    scoreGauge = QRVFW::uGUI::Manager::Create<MG00::Score>("Prefabs/Scenes/MiniGame/Common/Score",
                                                           {.root = rootScoreGauge});
  return scoreGauge;
}

// ---------------------------------------------------------------- the end

void MGActionManager::OnToResult() {
  // Comes first, so that update leaves the pictures and the fade alone from here on.
  isDramaEnd = true;
  SetScoreToResult();
  auto& play = MGContext::data();
  play.DramaDeepResultData = DeepResultData;
  if (platform::Templates::exists(mResultPrefab))
    result_ = QRVFW::uGUI::Manager::Create<Common::ResultScreen>(mResultPrefab, {.group = GroupName});
  ScoreGauge()->node().setActive(false);
  leaveMenu();
  play.SDCharaData().ActiveAll();
  // Without a result screen there is no exit button to wait for, so the scene changes right away.
  if (!result_) return onSceneChange();
  result_->OnInitialize(Callback<>::always([] { MGContext::data().SDCharaData().ResetPearent(); }));
  result_->SetExitAction({this, [this] { onSceneChange(); }});
}

void MGActionManager::leaveMenu() {
  // Auto play is ended while its object still exists; the next step removes the node.
  if (AutoUI && AutoUI->IsAutoPlaying()) AutoUI->OnAuto(false);
  if (rootAutoUI) rootAutoUI->remove();
  // Cleared so that placeAutoBanner, which tests it, finds no banner to move.
  AutoUI = nullptr;
  Common::MGMenuButton::Dispose();
  MenuButton = nullptr;
}

}  // namespace Vexa::Scenes::MiniGame::MG01
