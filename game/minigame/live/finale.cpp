/*
 * Runs the finale from the appeal chance to the wipe that gives the stage back. StartLinkSkill
 * opens the chance after short waits, and handOver later reads its result and picks a staging: a
 * miss, a cut-in, the timeline's own or an appeal of all. The successful ones report to
 * SpAppealAddScore, which lets the score through while isAppealDue_ is set. All of them end in
 * Wipe, which clears up behind the cover.
 */
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/live_main.h"
#include "platform/templates/templates.h"

// The height of the show: the appeal chance, and the special appeal if it succeeds.
namespace Vexa::Scenes::MiniGame::MG00 {

using Common::SPWipe::AnimReceiver;
using platform::Routine;
using platform::Wait;
using Cue = Vexa::Sound::SE_MINIGAME;
using Object = platform::Node;
using Sounds = Util::Sound::Player;

namespace {

constexpr float kStaged = 6.5f, kAfterwards = 2.2f;  // seconds

}  // namespace

// ---------------------------------------------------------------- the chance

void MG00Main::StartLinkSkill() {
  CharaIconManager->AllReset();
  mMGSkillManager->CheckAction(Common::MGSkillManager::TriggerType::PART_APPEALCAHNCE);
  Sounds::Play(Cue::SE_20_0077);
  Object::copy(mAppeal, &mUITypeB->node());
  startRoutine(openAppealChance());
}

Routine MG00Main::openAppealChance() {
  co_yield Wait{.seconds = 0.6f};
  mSeqenceBar->Hide();
  MenuBHide();
  co_yield Wait{.seconds = 0.8f};
  IsLinkSkill = true;
  // The panel gets the idols, the difficulty and the auto mode before it is switched on, so that
  // its first active frame already finds them.
  mMGAppealChance->SetData(mMGCharaManager, CharaIconManager);
  mMGAppealChance->SetData(mBaseData->diff, isAutoOn());
  mMGAppealChance->node().setActive(true);
}

void MG00Main::handOver() {
  IsLinkSkill = false;
  auto& report = MGContext::data().LiveDeepResultData.specialAppealData;
  report.isSuccess = mMGAppealChance->IsSuccess();
  if (!report.isSuccess) {
    mGameProcMode = GameProcMode::LinkSkillFalse;
    mItemCheckCount = 0;
    mAppealRabel->setActive(false);
    for (auto& idol : mMGCharaManager->mMGCharData)
      if (idol->mCharaManager) idol->mCharaManager->SetLowTenstion(true);
    mTimelineManagerMG00->DoLose();
    startRoutine(stageMiss());
    return;
  }
  mGameProcMode = GameProcMode::LinkSkill;
  // The flag and the window below must be in place before a staging begins, because stageTogether
  // has no wait before its score on a sped-up game.
  isAppealDue_ = true;
  mSpAppeal_window2 =
      Object::copy(mSpAppealWindowPrefab, mSpAppealWindowNull)->component<Common::MGSpAppealWindow>();
  auto& appeal = MGContext::data().GetUseSpAppeal();
  // Without a chosen appeal the level counts as 1.
  mSpAppeal_window2->SetData(CharaIconManager, LinkSkillNo, appeal ? appeal->lv : 1, mLinkSkillBase);
  constexpr int kAppealOfTwo = 1, kAppealWithTimeline = 2;
  // Whatever can't be staged as it should be is an appeal of all.
  if (mLinkSkillBase->rarity == kAppealOfTwo && cutInPrefab_) {
    startRoutine(stageCutIn());
  } else if (mLinkSkillBase->rarity == kAppealWithTimeline && mTimelineManagerMG00->HasLinkSkill()) {
    // The callback is registered before m_goLinkSkill is raised, so it is there when the timeline
    // begins to report.
    mTimelineManagerMG00->AddLinkskillCallback(
        {this, [this](VexaLiveCallbackType type) { SpAppealAddScore(type); }});
    mTimelineManagerMG00->m_goLinkSkill = true;
  } else {
    startRoutine(stageTogether());
  }
}

// ---------------------------------------------------------------- how it is staged

Routine MG00Main::stageTogether() {
  if (mSAEffect) mKamihubuki = Object::copy(mSAEffect, &mUITypeAEff->node());
  if (!IsSpeedUp) co_yield Wait{.seconds = kStaged};
  SpAppealAddScore(VexaLiveCallbackType::Score);
  if (!IsSpeedUp) co_yield Wait{.seconds = kAfterwards};
  startRoutine(Wipe(0, {}));
}

Routine MG00Main::stageCutIn() {
  // Unlike the other stagings, this one keeps its wait on a sped-up game.
  co_yield Wait{.seconds = 3.5f};
  auto cutIn = Object::copy(cutInPrefab_, mSpAppealCutInNull);
  mSAData = cutIn->component<Common::SPAppealCutIn>();
  platform::Callback<> hidden(this, [this] { mSAData = nullptr; });
  platform::Callback<> score(this, [this] { SpAppealAddScore(VexaLiveCallbackType::Score); });
  auto remove = [cutIn] {
    if (cutIn) cutIn->remove();
  };
  // The cut-in is removed through Wipe's `covered`, so it disappears behind the wipe and not in
  // plain sight. `remove` holds its own reference and checks it, as the node may be gone by then.
  platform::Callback<> ended(this, [this, remove] { startRoutine(Wipe(0, {this, remove})); });
  mSAData->SetCharaData(*mLinkSkillBase, mMGCharaManager, hidden, score, ended,
                        mRenderTexCharcter->mCharList);
}

// A miss lasts as long as stageTogether, 6.5 and 2.2 seconds, but scores nothing.
Routine MG00Main::stageMiss() {
  if (!IsSpeedUp) co_yield Wait{.seconds = kStaged};
  if (!IsSpeedUp) co_yield Wait{.seconds = kAfterwards};
  startRoutine(Wipe(0, {}));
}

// ---------------------------------------------------------------- what it scores

void MG00Main::SpAppealAddScore(VexaLiveCallbackType type) {
  // Wipe closes the timeline's staging, and EndLinkSkill waits until the screen is covered. Any
  // other type asks for the score; a second request is dropped, because scoreAppeal has cleared
  // isAppealDue_.
  if (type == VexaLiveCallbackType::Wipe) {
    startRoutine(Wipe(0, {this, [this] { mTimelineManagerMG00->EndLinkSkill(); }}));
    return;
  }
  if (mSpAppeal_window2 && isAppealDue_) scoreAppeal(true);
}

// Once a show. When the song ends before its moment it counts all the same.
void MG00Main::scoreAppeal(bool shown) {
  isAppealDue_ = false;
  if (!mSpAppeal_window2) return;
  // The window works from the total that the number shows now, so points whose balls are still in
  // flight aren't part of it.
  mLinkSkillScore = mSpAppeal_window2->PopScore(mScore->mScoreTo);
  SpAppealScore = MGContext::data().LiveDeepResultData.specialAppealData.score = mLinkSkillScore;
  // An appeal that isn't shown is recorded in the members and the result, but sends no ball and
  // leaves the gauge alone here.
  if (!shown) return;
  MenuBShow();
  auto leave = [this] {
    if (mSpAppeal_window2) mSpAppeal_window2->Out();
  };
  auto add = [this, leave] {
    AddLinkSkillScore(static_cast<float>(mLinkSkillScore), 1);
    wait(5, {this, leave});
  };
  // The ball starts half a second after the scoring, and the window leaves five seconds after
  // that.
  wait(0.5f, {this, add});
}

void MG00Main::AddLinkSkillScore(float score, int num) { startRoutine(sendAppealScore(score, num)); }

Routine MG00Main::sendAppealScore(float score, int lists) {
  constexpr int kAppealIcon = 4, kBalls = 5;
  for (int i = 0; i < lists; ++i) {
    Score::Balls balls;
    // The first round alone has a ball, from the window to the gauge, yet each round passes the
    // whole `score`. scoreAppeal asks for a single round.
    if (i == 0 && mSpAppeal_window2)
      balls.push_back(
          {.mPos = mSpAppeal_window2->node().position(), .mEndPos = mScore->ScoreNull()->position()});
    mScore->AddScore(std::move(balls), static_cast<int>(score), {}, kBalls, true, kAppealIcon, 0);
    co_yield Wait{.seconds = 0.2f};
  }
}

// ---------------------------------------------------------------- the wipe

void MG00Main::WipeIn(platform::Callback<> covered) {
  // The wipe is made at its first use and kept. Its animator is stored along with it, so WipeOut
  // does nothing before the first WipeIn.
  if (!mAppecanWipe) {
    mAppecanWipe =
        platform::Templates::create("Prefabs/Scenes/MiniGame/Common/SpecialAppealWipe", rootSPAppealWipe);
    mAppchanWipeAnim = mAppecanWipe->component<platform::Animator>();
  }
  mAppchanWipeAnim->setTrigger("In");
  mAppecanWipe->component<AnimReceiver>()->onInEnd = std::move(covered);
  Sounds::Play(Cue::SE_20_0080);
}

void MG00Main::WipeOut() {
  if (!mAppchanWipeAnim) return;
  mAppchanWipeAnim->setTrigger("Out");
  Sounds::Play(Cue::SE_20_0080);
}

Routine MG00Main::Wipe(float delay, platform::Callback<> covered) {
  co_yield Wait{.seconds = delay};
  // WipeIn gets an empty callback: here the wait of 0.75 seconds decides when the stage is hidden,
  // and `covered` is called by this routine.
  WipeIn({});
  co_yield Wait{.seconds = 0.75f};
  // Everything from here to WipeOut changes the stage while it is covered. EndLose is called after
  // a successful appeal as well.
  for (auto& idol : mMGCharaManager->mMGCharData)
    if (idol->mCharaManager) idol->mCharaManager->node().setActive(true);
  if (mKamihubuki) mKamihubuki->remove();
  covered();
  MenuBShow();
  mAppealRabel->setActive(false);
  mTimelineManagerMG00->EndLose();
  WipeOut();
}

}  // namespace Vexa::Scenes::MiniGame::MG00
