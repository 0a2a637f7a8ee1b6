/*
 * Plays the score board as a chain of states that update() moves on: the total rolls, special
 * points are added, the medal falls, a new high score counts up and a guide may follow.
 * OnInitialize() must come first; it fetches the rolls and parks the board in Wait. A tap shortens
 * the stages up to the medal. The end is reported through IsFinish, which the owner watches.
 */
#include "game/minigame/result/score_board.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/guide/free_guide.h"
#include "game/minigame/common/mini_game_data_manager.h"
#include "game/ui/parts/amount.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::GameScoreBase)

namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Clock;
using Sounds = Util::Sound::Player;
using SE = Vexa::Sound::SE_MINIGAME;
using Flags = QRVFW::Server::TutorialFlagDef;

namespace {

constexpr float kRest = 1;  // seconds in which a figure can be read
// From this rank on comment() lets a voice speak, and at exactly this rank guide() opens its
// window.
constexpr int kRankC = 2;

}  // namespace

void GameScoreBase::OnInitialize(int total, int special, int oldHigh, int newHigh, int reached, bool adv,
                                 int voice) {
  rankId = reached;
  for (auto& medal : {rank, rank2})
    if (medal) medal->SetRank(reached);
  totalScoreRoll = totalScoreObj->component<ScoreRoll>();
  highScoreRoll = highScoreObj->component<ScoreRoll>();
  newHighScoreObj->setActive(false);
  isAdv = adv;
  // Equalling the old high score is no record.
  isNewScore = !adv && oldHigh < newHigh;
  oldHighScore = oldHigh;
  newHighScore = newHigh;
  highScoreObj->component<platform::Text>()->setText(adv ? "ーーー" : amount(oldHigh));
  totalScore = total;
  spScore = special;
  mMVPVoiceCharaNo = voice;
  actionState = eActionState::Wait;
  IsFinish = false;
}

void GameScoreBase::StartTotalScoreRoll() {
  constexpr int kDigits = 8;
  totalScoreRoll->StartRoll(kDigits);
}

void GameScoreBase::stopSound() {
  Sounds::Stop(mSEHandle);
  mSEHandle = -1;
}

void GameScoreBase::update() {
  constexpr float kAlmostOver = 0.95f;
  bool isTapped = platform::Input::pointerDown();
  switch (actionState) {
    case eActionState::Start:
      StartTotalScoreRoll();
      mSEHandle = Sounds::Play(SE::SE_21_0096);
      actionState = eActionState::TotalScoreRoll;
      break;
    case eActionState::TotalScoreRoll:
      // OnRollEnd() comes before the question, so a tap can take effect in the same frame.
      if (isTapped) OnRollEnd();
      if (IsRollEnd()) endRoll();
      break;
    case eActionState::AddSp:
      if (!isTapped && baseAnim->current(1).normalizedTime <= kAlmostOver) break;
      totalScoreRoll->OnCountUp(totalScore, totalScore + spScore);
      actionState = eActionState::AddTotalScore;
      break;
    case eActionState::AddTotalScore:
      if (totalScoreRoll->IsEndCountUp || isTapped) showRank();
      break;
    case eActionState::Rank: {
      auto medal = baseAnim->current();
      // A tap gets the idols moving before the medal is halfway down. The second of rest, though,
      // counts only in frames in which rankShown() is called, so it runs on once the medal is
      // down.
      bool isDown = medal.isName("Rank_open" + std::to_string(rank->rankType)) && medal.normalizedTime > 0.5f;
      if (isDown || isTapped) rankShown();
      break;
    }
    case eActionState::UpdateHighScore:
      if (highScoreRoll->IsEndCountUp) actionState = eActionState::InGameNavi_C_CLEAR;
      break;
    case eActionState::InGameNavi_C_CLEAR: guide(); break;
    default: break;
  }
}

void GameScoreBase::endRoll() {
  stopSound();
  totalScoreRoll->show(totalScore);
  // This is called each frame after the roll has ended, until the total has stood for more than a
  // second.
  timer += Clock::delta();
  if (timer <= kRest) return;
  if (spScore < 1) {
    // There is nothing to count, so the flag is set by hand; AddTotalScore then goes straight on
    // to the medal.
    totalScoreRoll->IsEndCountUp = true;
    actionState = eActionState::AddTotalScore;
    return;
  }
  addSpecial();
}

void GameScoreBase::addSpecial() {
  spScoreText->setText("+" + amount(spScore));
  baseAnim->setTrigger("SpAppeal");
  mSEHandle = Sounds::Play(SE::SE_21_0096);
  actionState = eActionState::AddSp;
}

void GameScoreBase::showRank() {
  static constexpr SE kRankSounds[] = {SE::SE_20_0094, SE::SE_20_0094, SE::SE_20_0094,
                                       SE::SE_20_0093, SE::SE_20_0092, SE::SE_20_0091};
  baseAnim->play("init");
  baseAnim->setInteger("rank", rank->rankType);
  stopSound();
  // The clamp keeps an odd rank inside the table, which needs an entry for each rank up to
  // RANKMAX.
  Sounds::Play(kRankSounds[std::clamp(rankId, 0, RANKMAX)]);
  // endRoll() has used the same timer, and the medal's rest has to start from zero.
  timer = 0;
  actionState = eActionState::Rank;
}

void GameScoreBase::rankShown() {
  // Called in frame after frame until the rest is over. The exchange empties the callback, so the
  // idols' motion starts only once.
  std::exchange(onRankMotion, {})();
  timer += Clock::delta();
  if (timer <= kRest) return;
  if (isNewScore) {
    Sounds::Play(SE::SE_20_0095);
    highScoreRoll->OnCountUp(oldHighScore, newHighScore);
    baseAnim->setTrigger("newrecord");
    newHighScoreObj->setActive(true);
  }
  actionState = isNewScore ? eActionState::UpdateHighScore : eActionState::InGameNavi_C_CLEAR;
  comment();
}

void GameScoreBase::comment() {
  if (rankId < kRankC || mMVPVoiceCharaNo <= 0) return;
  // The voice types run against the ranks: RANKMAX gives type 0, one rank lower type 1.
  MiniGameDataManager::VoicePlay(static_cast<MiniGameDataManager::eVoiceType>(RANKMAX - rankId),
                                 mMVPVoiceCharaNo, false);
}

// Whoever has just got through for the first time learns what a better rank brings.
void GameScoreBase::guide() {
  // The state changes first, or the next frame would open the guide again. IsFinish follows only
  // when the guide calls back, so the owner waits for it.
  actionState = eActionState::Finish;
  if (isAdv || rankId != kRankC) {
    IsFinish = true;
    return;
  }
  Training::ShowFreeGuide(Flags::FREE_WINDOW_MG_C_CLEAR, {this, [this] { IsFinish = true; }});
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
