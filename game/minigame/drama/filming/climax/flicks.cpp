/*
 * Turns the finger's movement, or a timer under AUTO, into at most one throw per frame. Both ways
 * fill FlickData and raise isFlick; OnUpdate then has the BulletManager throw one cheer or five.
 * OnSetUp must come first, as it hands over the gauges and the root and loads the cheers.
 */
#include "game/minigame/drama/filming/climax/flicks.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/drama/filming/photographing.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::ClimaxGame)

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

using platform::Clock;
using platform::Input;
using platform::Vec3;

namespace {

// The length is set before y is dropped, so the result has length 1 only for input without height.
Vec3 flat(Vec3 vector) {
  vector = glm::normalize(vector);
  return {vector.x, 0, vector.z};
}

}  // namespace

Vec3 FlickData::directionOf(Vec3 normalized) {
  constexpr float kSideways = 30, kWider = 1.01f;  // degrees
  constexpr Vec3 kToTheRight(490, 0, 350), kToTheLeft(-490, 0, 350);
  // 0 degrees is to the right, 90 straight up. A flick at 20 degrees gets the fixed right-hand
  // way, while one at 45 keeps its own slope, a little widened. The clamp keeps acos from NaN when
  // rounding pushes x past 1.
  float angle = glm::degrees(std::acos(std::clamp(normalized.x, -1.f, 1.f)));
  if (angle <= kSideways) return flat(kToTheRight);
  if (angle >= 180 - kSideways) return flat(kToTheLeft);
  return {normalized.x * kWider, 0, normalized.y};
}

void ClimaxGame::OnSetUp(const platform::Ref<MGClimax::PassionGaugeManager>& gauges,
                         const Root& photographing) {
  PassionGaugeManager = gauges;
  root = photographing;
  // This also sets tapTime to 0, by which CheckFlick knows that no press has been noted yet.
  FlickData = {};
  bulletManager->OnInit(this);
}

void ClimaxGame::OnStart() {
  bulletManager->node().setActive(true);
  YellCnt = 0;
}

void ClimaxGame::OnUpdate() {
  FlickData.isFlick = false;
  if (Common::MGGameMain::sMGGameMain->IsAuto) {
    showAim(-1);
    playAuto();
  } else {
    CheckFlick();
  }
  if (!FlickData.isFlick) return;
  Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0116);
  if (root->isFiveBullet)
    bulletManager->FiveFire();
  else
    bulletManager->OnFire();
  // Counts throws, so five cheers at once are one.
  ++YellCnt;
}

// A long frame brings one cheer all the same.
void ClimaxGame::playAuto() {
  constexpr float kApart = 0.5f;  // seconds
  root->AutoTimer += Clock::delta();
  // With 1.3 seconds gathered, two are due: one cheer flies and 0.3 seconds remain.
  int due = platform::truncated(root->AutoTimer / kApart);
  if (due < 1) return;
  root->AutoTimer -= static_cast<float>(due) * kApart;
  // Cheers in flight count as received, or throw after throw would go to the same idol until the
  // first one landed.
  Auto(PassionGaugeManager->GetMostPassionId(bulletManager->underWay()));
}

Vec3 ClimaxGame::towards(int position) {
  float angle = glm::radians(AUTO_RAD[position]);
  return flat({std::cos(angle), 0, std::sin(angle)});
}

void ClimaxGame::Auto(int position) {
  FlickData.isFlick = true;
  FlickData.moveVec = towards(position);
  SetFiveMoveVec();
}

void ClimaxGame::CheckFlick() {
  Vec3 pointer(Input::pointer() / platform::kScreenSize, 0);
  bool isEarly = FlickData.tapTime == 0 && Input::pointerHeld();  // the finger waited for the start
  if (Input::pointerDown() || isEarly) {
    FlickData.startPos = pointer;
    FlickData.tapTime = Clock::time();
  }
  // Compared after startPos may have moved. A finger that hasn't moved is not upward, so no vector
  // of length zero gets normalized.
  bool isUpward = pointer.y > FlickData.startPos.y;
  showAim(Input::pointerHeld() && isUpward ? bulletManager->aimedAt(MGClimax::FlickData::directionOf(
                                                 glm::normalize(pointer - FlickData.startPos)))
                                           : -1);
  if (Input::pointerUp()) {
    FlickData.endPos = pointer;
    if (!isUpward) return;
    FlickData.releaseTime = Clock::time();
    // Held for 1.5 seconds it still throws; at 2 seconds it doesn't.
    if (FlickData.releaseTime - FlickData.tapTime < MGClimax::FlickData::FLICK_TIME) {
      FlickData.isFlick = true;
      FlickData.normalizeVec = glm::normalize(pointer - FlickData.startPos);
      FlickData.moveVec = MGClimax::FlickData::directionOf(FlickData.normalizeVec);
    }
  }
  SetFiveMoveVec();
}

void ClimaxGame::showAim(int position) {
  for (int i = 0; i < std::ssize(aims); ++i)
    aims[i]->setActive(i == position || (position >= 0 && root->isFiveBullet));
}

void ClimaxGame::SetFiveMoveVec() {
  for (int i = 0; i < std::ssize(FlickData.moveVecAry); ++i) FlickData.moveVecAry[i] = towards(i);
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
