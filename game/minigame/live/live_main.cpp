/*
 * Runs a live show as a chain of modes, from the first download to the result screen. update takes
 * one step per call; modes without a case there wait for a callback, such as the server's answer,
 * the end of the guide or the result's exit action. A show ends either through Mode::End or
 * through leave(), and both report to the scene and drop the shared menu and effects. awake copies
 * the world that holds idols and stage, and sMG00GameMain points to the running game so that the
 * static MGMainDispose can remove it.
 */
#include "game/minigame/live/live_main.h"

#include "framework/sound/bgm_player.h"
#include "game/boot/init_scene.h"
#include "game/common/camera_registry.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/minigame/common/auto_banner.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/skills/rating_effect.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/live/live_scene.h"
#include "platform/core/clock.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MG00Main)

namespace Vexa::Scenes::MiniGame::MG00 {

using Common::MGMenuButton;
using Common::MGSkillManager;
using platform::Clock;
using Music = QRVFW::CRI::Sound::BGM::Player;

// ---------------------------------------------------------------- coming and going

void MG00Main::awake() {
  MGGameMain::awake();
  sMG00GameMain = this;
  // The world has to exist first: the film set, the idol manager and the node that loadTimeline
  // hangs the stage on are looked up in it.
  world_ = platform::Node::copy(mWorldPrefab);
  mRenderTexCharcter = world_->componentBelow<Common::MGRenderTexCharacter>(true);
  mMGCharaManager = world_->componentBelow<MG00CharaManager>(true);
  mTimelineObj = world_->find("timeline");
  CharaIconManager = mMG00Action->IconManager();
}

void MG00Main::destroy() {
  if (world_) world_->remove();
  // If another instance has taken the pointer by now, it keeps it.
  if (!sMG00GameMain || sMG00GameMain.get() == this) sMG00GameMain = nullptr;
  MGGameMain::destroy();
}

void MG00Main::MGMainDispose() {
  if (auto game = sMG00GameMain) {
    // The idols go on to other screens; the stage doesn't.
    MGContext::data().SDCharaData().ResetPearent();
    if (game->mMGResult) game->mMGResult->node().remove();
    if (game->world_) game->world_->remove();
    game->node().remove();
    sMG00GameMain = nullptr;
  }
  MG00CharCutIn::Dispose();
  MGMenuButton::Dispose();
  Common::ScoreEffect::Dispose();
  MGAppealChance::Dispose();
}

// A new start of the game takes what all mini-games hold along.
static const bool kEndsWithGame = (
    Init::Scene::EndMiniGame =
        [] {
          // Comes before Clear() because it still reaches the idols through MGContext::data().
          MG00Main::MGMainDispose();
          MGContext::data().Clear();
        },
    true);

void MG00Main::SetScene(const platform::Ref<Scene>& scene) { mScene = scene; }

void MG00Main::forgetShared() {
  MGMenuButton::Dispose();
  MenuButton = nullptr;
  Common::MGResultEffect::Dispose();
  Common::SPAppealCutIn::Dispose();
}

// ---------------------------------------------------------------- the modes

void MG00Main::update() {
  MGGameMain::update();
  switch (mMode) {
    case Mode::Init: mMode = Mode::DownLoad; break;
    case Mode::DownLoad:
      // Holds SetAutoButton back until afterTitle lifts the lock.
      IsAutoLock = true;
      DownLoadData();
      mMode = Mode::DownLoadWait;
      break;
    case Mode::DownLoadWait:
      DownLoadEnd();
      mMode = Mode::Load;
      break;
    case Mode::Load:
      InitCommonGameData();
      // Set before DataLoad, because a failure in there changes the mode to DataInit, and setting
      // LoadWait afterwards would undo that.
      mMode = Mode::LoadWait;
      DataLoad();
      break;
    case Mode::LoadWait:
      if (IsLoading()) DataLoadEnd();
      break;
    case Mode::Title:
      // Without a title card the show goes straight on.
      if (!mMGTitle || mMGTitle->IsEnd()) afterTitle();
      break;
    case Mode::PassionUp:
      // The reference turning empty is the sign that the passion display has finished and gone.
      if (!mMGPassionProduction) beginSong();
      break;
    case Mode::Game:
      switch (GamaProc()) {
        // Giving up skips showResult, so the stage is removed here and the show goes directly to
        // its end.
        case GameOutMode::Retire:
          if (mTimelineManagerMG00) mTimelineManagerMG00->node().remove();
          mMode = Mode::End;
          break;
        case GameOutMode::Clear: showResult(); break;
        default: break;
      }
      break;
    case Mode::End:
      // Changed first, so that the scene is told once and not again on the next update.
      mMode = Mode::EndWait;
      if (mScene) mScene->GameEnd();
      forgetShared();
      break;
    default:  // something else moves on
      break;
  }
}

void MG00Main::TutorialStart() {
  using Guide = Tutorial::GuideSystem::Manager;
  constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_MG_START;
  mMode = Mode::Tutorial;
  // TitleShow replaces the Tutorial mode just set, so a guide that can't be created doesn't hold
  // up the show.
  if (!Guide::Create(kGuide)) return TitleShow();
  // Registered before Start(), so the way on to the title is in place by the time the guide runs.
  Guide::SetEndFunc({this, [this] {
                       Tutorial::Manager::RequestTutorialClear(kGuide, {});
                       TitleShow();
                     }});
  Guide::Start();
}

void MG00Main::TitleShow() {
  if (mMGTitle && mBaseData) {
    mMGTitle->SetText(mBaseData->name, mBaseData->lyricist, mBaseData->composer, mBaseData->arranger);
    mMGTitle->node().setActive(true);
  }
  mMode = Mode::Title;
}

void MG00Main::afterTitle() {
  IsAutoLock = false;
  SetMenuButton();
  mMode = Mode::PassionUp;
  MenuShow();
  MenuBShow();
  // The start skills are triggered before the condition and passion lists are fetched for the
  // display.
  mMGSkillManager->CheckAction(MGSkillManager::TriggerType::GAMESTART);
  auto& play = MGContext::data();
  mMGPassionProduction->node().setActive(true);
  mMGPassionProduction->Entry(CharaIconManager, play.GetConditionList(), play.GetPassionList(), mPassionMax);
}

void MG00Main::beginSong() {
  SPEED = SPEED_UP;
  // The clock is left alone during a pause, so starting the song doesn't set time running again.
  // Scene::GameEnd puts the scale back to 1.
  if (IsSpeedUp && !IsPause) Clock::setScale(SPEED);
  mMode = Mode::Game;
  mTimelineManagerMG00->m_goNext = true;
  CharaIconManager->AllReset();
  mSeqenceBar->SequenceStart();
}

void MG00Main::showResult() {
  mMode = Mode::Result;
  auto& result = MGContext::data().resultScoreData;
  // Emptied first, because charScore is appended to and would otherwise still hold the scores of
  // an earlier song.
  result = {};
  result.spAppealScore = mLinkSkillScore;
  for (auto& idol : mMGCharaManager->mMGCharData) result.charScore.push_back(idol->mScore());
  MGMenuButton::Dispose();
  MenuButton = nullptr;
  if (platform::Templates::exists(mResultPrefab))
    mMGResult = QRVFW::uGUI::Manager::Create<Common::ResultScreen>(mResultPrefab, {.group = "GameMain"});
  if (AutoUI) {
    // Auto play is switched off while its display still exists; the cleared pointer then makes
    // SetAutoButton do nothing.
    if (AutoUI->IsAutoPlaying()) AutoUI->OnAuto(false);
    AutoUI->node().remove();
    AutoUI = nullptr;
  }
  auto rest = [this] {
    mTimelineManagerMG00->ResetAmbientColor();
    mTimelineManagerMG00->Disable();
  };
  Music::Stop();
  // Without a result template there is no exit action to wait for, so the mode moves to End at
  // once.
  if (!mMGResult) {
    mMode = Mode::End;
    return;
  }
  mMGResult->OnInitialize({this, rest});
  mMGResult->SetExitAction({this, [this] { mMode = Mode::End; }});
}

// ---------------------------------------------------------------- the menu

void MG00Main::SetMenuButton() {
  MenuButton = MGMenuButton::Create(this);
  if (!MenuButton) return;
  if (!mBaseData) {
    MenuButton->node().setParent(&mUITypeB->node());
    MenuButton->node().setLocalScale(platform::Vec3(1));
  }
  MenuButton->SetRetireAct({this, [this] { leave(); }});
  MenuButton->AddPauseBtnAction(MGMenuButton::PauseButton::HideUI, {this, [this] { MenuHide(); }});
  // Ignores which way the pause was switched: the layers come back in both cases, so a UI hidden
  // from the pause menu doesn't stay hidden.
  MenuButton->SetToggleAction(MGMenuButton::eButtonType::Pause, {this, [this](bool) { MenuShow(); }});
}

// Given up: no result.
void MG00Main::leave() {
  ModeChangeEnd(true);
  stopRoutines();
  if (mSeqenceBar) mSeqenceBar->Stop();
  mMG00Action->Stop();
  // Skips Mode::End, since the scene is told right here and update would tell it a second time.
  mMode = Mode::EndWait;
  if (mScene) mScene->GameEnd();
  forgetShared();
}

void MG00Main::SetAutoButton(bool enable) {
  if (!IsAutoLock && AutoUI) AutoUI->OnAuto(enable);
}

void MG00Main::Pause() {
  if (mTimelineManagerMG00) {
    // Read before the base class handles the pause, so it still holds the state from before this
    // call: true means the movie has to run again.
    if (IsPause)
      mTimelineManagerMG00->RestartMovie();
    else
      mTimelineManagerMG00->PauseMovie();
  }
  MGGameMain::Pause();
}

void MG00Main::SkillChenged() {
  constexpr int kScoreSkill = 7;
  mScore->SetSkillDisp(!mMGSkillManager->GetActivSkillList(kScoreSkill).empty());
}

void MG00Main::setLayers(float alpha) {
  // These four groups may be absent and are tested; the appeal layers are expected to be set.
  for (auto& layer : {mUITypeA, mUITypeB, m2DTopCanvasGroup, mUITypeAEff})
    if (layer) layer->setAlpha(alpha);
  for (auto& layer : mAppealLayers) layer->setAlpha(alpha);
}

// The last word counts.
void MG00Main::moveDisplay(const char* trigger, const char* other) {
  for (auto& animator : {mFadeUIAnim, mScoreAnim}) {
    // A trigger that hasn't been used up yet stays set, so without this a quick hide and show
    // could play both moves.
    animator->resetTrigger(other);
    animator->setTrigger(trigger);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG00
