/*
 * Drives small display parts of the filming scenes. PhotoSceneUI works by flags: a request starts
 * an animation and raises a flag, and update lowers it once the animator has run far enough, so
 * whoever made the request can poll the flag. The score's entry relies on the evaluation being on
 * screen, since it waits for that one's exit. PhotoSceneBase repeats its set-up hook until a
 * subclass declares itself ready.
 */
#include "game/minigame/drama/filming/widgets.h"

#include "game/minigame/drama/filming/photographing.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::CharBase)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::CharParam)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::TotalScore)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::PhotoSceneUI)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::PhotoSceneBase)

namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

// Tension counts in hundredths, so 75 fills the gauge to 0.75. A textNo outside 0 to 4 leaves the
// former word standing.
void CharParam::OnSetResult(int tension, int textNo) {
  gaugeImage->setFillAmount(static_cast<float>(tension) * 0.01f);
  if (textNo >= 0 && textNo < std::ssize(resultTextAry)) resultText->setText(resultTextAry[textNo]);
}

// Pads to six digits: 2500 reads 002500pt.
void TotalScore::OnSetScore(int score) { totalScoreText->setText(platform::format("{0:D6}pt", score)); }

// ---------------------------------------------------------------- evaluation and score

void PhotoSceneUI::start() {
  evaluationAnim = evaluationObj->component<platform::Animator>();
  addScoreAnim = addScoreObj->component<platform::Animator>();
}

void PhotoSceneUI::OnEntryEvaluation() {
  if (!evaluationObj) return;
  evaluationObj->setActive(true);
  IsEnvaluation = true;
}

void PhotoSceneUI::OnEntryScore() {
  if (!addScoreObj) return;
  evaluationAnim->setBool("OnOut", true);
  IsEntryScore = true;
}

void PhotoSceneUI::OnAddScore() {
  addScoreAnim->setBool("OnAdd", true);
  IsAddScore = true;
}

void PhotoSceneUI::update() {
  constexpr float kNearlyOver = 0.95f, kLeaving = 0.3f, kHasCome = 0.1f;  // shares of the animations
  if (IsEnvaluation && evaluationAnim->current().normalizedTime > kNearlyOver) IsEnvaluation = false;
  if (IsEntryScore) {
    auto evaluation = evaluationAnim->current();
    // The score appears when three tenths of the exit have played, so the two overlap a little.
    if (evaluation.isName("out") && evaluation.normalizedTime > kLeaving) addScoreObj->setActive(true);
    if (addScoreObj->activeInTree() && addScoreAnim->current().normalizedTime > kHasCome)
      IsEntryScore = false;
  }
  // The name is checked too, because the animator may still be near the end of its former state
  // just after the request.
  if (IsAddScore && addScoreAnim->current().isName("addscore") &&
      addScoreAnim->current().normalizedTime > kNearlyOver)
    IsAddScore = false;
}

// ---------------------------------------------------------------- a scene with a movie

void PhotoSceneBase::OnInitialize(const platform::Ref<MGPhotographing>& photographing,
                                  const platform::Ref<Common::MGCharaIconManager>& icons) {
  photoGraphing = photographing;
  charIconList = icons;
}

void PhotoSceneBase::start() {
  if (videoPlayer) videoPlayer->setActive(false);
}

void PhotoSceneBase::update() {
  // The base never sets isInitialized; until a subclass does, Initialize runs again every frame.
  if (isInitialized)
    OnUpdate();
  else
    Initialize();
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing
