/*
 * Leads the appeal chance through its steps: a text that waits for a tap, the idols' entrance, two
 * countdowns, the game, the finish and the farewell, after which a tap changes to the result.
 * update looks at `state` once a frame and either waits or does what opens the next step. Curtain,
 * texts and idols are reached through the scene manager; the catching is left to the
 * AppealChanceManager, which is asked each frame whether it has finished.
 */
#include "game/minigame/variety/appeal/appeal_scene.h"

#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/variety/tap.h"
#include "platform/core/clock.h"
#include "platform/render/screen.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::MG02AppealChanceScene)

namespace Vexa::Scenes::MiniGame::MG02::AppealChance {

using Cue = Vexa::Sound::SE;
using Shot = MG02CharaManager::Shot;
using Sounds = Util::Sound::Player;
using platform::Vec3;

// ---------------------------------------------------------------- step by step

void MG02AppealChanceScene::OnInitialize() {
  sceneManager->curtainFilter->node().setActive(true);
  sceneManager->curtainText->setText("アピールチャンス！");
  sceneManager->GetCharaIconManager()->node().setActive(false);
  sceneManager->GetCharaManager()->SetAllCharaObjListActive(false);
  charaFrameList->node().setActive(false);
  appealChanceManager->Requests().node().setActive(false);
  Sounds::Play(Cue::SE_20_0077);
  state = State::Introduction;
}

// Starts again from 0 when it returns true, so Countdown and Go, which share `time`, each last
// their full CHANGE_TIME.
bool MG02AppealChanceScene::hasPassed() {
  time += platform::Clock::delta();
  if (time < CHANGE_TIME) return false;
  time = 0;
  return true;
}

void MG02AppealChanceScene::update() {
  constexpr float kRest = 0.6f;  // seconds
  switch (state) {
    case State::Introduction:
      if (TakeTap()) state = State::VoltageCharge;
      break;
    // Lasts a single frame and needs no tap.
    case State::VoltageCharge: state = State::AppearanceSDChar; break;
    case State::AppearanceSDChar:
      sceneManager->GetCharaManager()->SetAllCharaObjListActive(true);
      SetSDCharacter();
      sceneManager->GetCharaManager()->Film(Shot::Row);
      OnReady();
      state = State::Countdown;
      break;
    case State::Countdown:
      if (!hasPassed()) break;
      sceneManager->readyText->setText("GO!");
      Sounds::Play(Cue::SE_00_0055);
      state = State::Go;
      break;
    case State::Go:
      if (hasPassed()) OnStartGame();
      break;
    case State::GamePlaying:
      if (appealChanceManager->OnFinish()) OnFinish();
      break;
    // `time` was set to 0 in OnFinish. Until the rest is over, the condition stops at its first
    // half and TakeTap isn't asked.
    case State::Finish:
      // Whoever still moves the row doesn't mean this.
      if ((time += platform::Clock::delta()) < kRest || !TakeTap()) break;
      sceneManager->ShowTextAlone(-235);  // on the floor, below the idols
      sceneManager->readyText->node().setActive(false);
      SetEndAction(2);
      // SetEndAction has moved the state one on, to EndAction. End takes its place, so a single
      // tap leaves the scene; EndAction would ask for one more.
      state = State::End;
      break;
    case State::EndAction:
      if (TakeTap()) state = State::End;
      break;
    case State::End: ChangeScene(); break;
  }
}

// Each in front of the camera of her frame.
void MG02AppealChanceScene::SetSDCharacter() {
  auto& idols = *sceneManager->GetCharaManager();
  // Idols stand 2 apart: index 3 is at x = 6.
  for (int i = 0; i < idols.GetCharaCount(); ++i) place(i, 2.f * static_cast<float>(i));
}

void MG02AppealChanceScene::OnReady() {
  sceneManager->ShowTextAlone(0);
  sceneManager->curtainText->setText("上から落ちてくるお客さんからの\n「おねがい」をたくさん取ろう！");
  sceneManager->readyText->node().setActive(true);
  Sounds::Play(Cue::SE_00_0055);
  charaFrameList->node().setActive(true);
  charaFrameList->OnInitialize(sceneManager->CharacterNum, Base);
  // Comes after OnInitialize, which sets up the frames; each frame's index must have an idol with
  // its parameters.
  for (auto& frame : charaFrameList->charFrameList)
    frame->Paint(sceneManager->GetCharaManager()->Item(frame->GetIndex())->mMGCharcterParam->mUnitID);
}

void MG02AppealChanceScene::OnStartGame() {
  sceneManager->curtainFilter->node().setActive(false);
  sceneManager->readyText->node().setActive(false);
  // The requests are switched on in here, so nothing drops during the countdowns. The count and
  // Base are those the frames were given in OnReady.
  appealChanceManager->OnInitialize(sceneManager->GetCharaManager(), charaFrameList,
                                    sceneManager->CharacterNum, Base);
  state = State::GamePlaying;
  time = 0;
}

void MG02AppealChanceScene::OnFinish() {
  sceneManager->readyText->node().setActive(true);
  sceneManager->readyText->setText("FINISH!");
  Sounds::Play(Cue::SE_20_0063);
  time = 0;
  state = State::Finish;
}

void MG02AppealChanceScene::ChangeScene() {
  if (TakeTap()) sceneManager->OnChangeMode(UI::eModeType::Result, UI::eModeType::AppealChance);
}

// ---------------------------------------------------------------- the last bow

void MG02AppealChanceScene::SetEndAction(int kind) {
  auto& idols = *sceneManager->GetCharaManager();
  // Everyone goes first, and each kind brings back those it needs; an unknown kind leaves the
  // stage empty.
  idols.SetAllCharaObjListActive(false);
  auto say = [this](const char* text) { sceneManager->curtainText->setText(text); };
  switch (kind) {
    case 0:
      SetPosSSP();
      say("スーパースペシャルアピール！\n該当のキャラがひと休み！\nタップでリザルトへ");
      break;
    case 1:
      SetPosSP();
      say("スペシャルアピール！\n該当のキャラが特殊なアクションもしくはセリフ\nタップでリザルトへ");
      break;
    case 2:
      idols.SetAllCharaObjListActive(true);
      say("ノーマルアピール！\n全員で「またね～」\nタップでリザルトへ");
      break;
    case 3:
      SetPosFailed();
      say("アピール失敗！\n先頭1人だけで「またね～」\nタップでリザルトへ");
      break;
    default: break;
  }
  charaFrameList->node().setActive(false);
  idols.Film(Shot::Front);
  for (auto& idol : idols.mMGCharData)
    if (idol->mCharaManager && idol->mCharaManager->mAnimator)
      idol->mCharaManager->mAnimator->setTrigger("Farewell");
  Sounds::Play(Cue::SE_21);
  // One step on from wherever it was called: Finish becomes EndAction. It must not be called in
  // End, which has no next state.
  state = static_cast<State>(static_cast<int>(state) + 1);
  mockObject->setActive(false);
}

// Those who are there.
void MG02AppealChanceScene::place(int slot, float x) {
  auto& idols = *sceneManager->GetCharaManager();
  // With four idols, SetPosSP places slot 3 and skips slot 4.
  if (slot >= idols.GetCharaCount()) return;
  idols.SetCharaObjActive(slot, true);
  idols.SetCharaObjPosition(slot, Vec3(x, 0, 0));
}

namespace {

// Divides as whole numbers: a screen 1334 wide would give 2, not 2.22.
constexpr float kWidth = static_cast<int>(platform::kScreenSize.x) / 600;

}  // namespace

void MG02AppealChanceScene::SetPosSSP() {
  place(0, kWidth);
  place(1, 0);
  place(2, -kWidth);
}
void MG02AppealChanceScene::SetPosSP() {
  place(3, kWidth / 2);
  place(4, -kWidth / 2);
}
void MG02AppealChanceScene::SetPosFailed() { place(0, 0); }

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
