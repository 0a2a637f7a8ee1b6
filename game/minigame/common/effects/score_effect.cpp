/*
 * Runs one scoring on screen as a chain of modes: SetData picks the first, and update goes on
 * through optional cheers, the flight of the balls and the total, then reports and removes the
 * node. fire starts the volleys as routines, these fill the list of balls, and fly moves what is
 * in it. LoadData has to have brought the ball prefab by then; without it the numbers and the
 * timing go on, but no ball flies.
 */
#include "game/minigame/common/effects/score_effect.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::Common::ScoreEffect)
KNOWN(Vexa::Scenes::MiniGame::Common::ScoreNumEffect)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Clock;
using platform::Random;
using platform::Routine;
using platform::Vec3;
using platform::Wait;
using Cue = Vexa::Sound::SE_MINIGAME;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- the whole scoring

void ScoreEffect::LoadData() {
  MGCommonLoad<platform::Node>(
      "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_score_00.prefab", {},
      platform::Callback<Node>::always([](const Node& ball) { mTamaEffectPrf = ball; }));
}

void ScoreEffect::SetData(std::vector<Data> data, int num, platform::Callback<int> endact, int tamanum,
                          bool kanse, int skillnum) {
  mData = std::move(data);
  mNum = num;
  mEndAct = std::move(endact);
  mTamaNum = tamanum;
  mSkillNum = skillnum;
  mMode = kanse ? Mode::Kansei : Mode::Tama;
  if (mKanseiEffect) mKanseiEffect->setActive(kanse);
  if (kanse) Sounds::Play(Cue::SE_20_0099);
}

void ScoreEffect::update() {
  constexpr float kCheerPace = 1.5f;
  switch (mMode) {
    case Mode::Kansei:
      // The pace shortens the cheers: an mKanseiTime of 1.5 is over after 1 second on the clock.
      mCount += Clock::delta() * kCheerPace;
      if (mCount < mKanseiTime) break;
      if (mKanseiEffect) mKanseiEffect->setActive(false);
      mMode = Mode::Tama;
      // fly goes on with the same mCount, so a remainder here would shorten the flight.
      mCount = 0;
      Sounds::Play(Cue::SE_20_0074);
      break;
    case Mode::Tama:
      fire();
      if (fly()) break;
      showTotal();
      mMode = Mode::End;
      break;
    case Mode::End:
      // The total's number removes its own node when its time is up, which empties this reference.
      // Without a prefab it was empty from the start.
      if (mNumEffect) break;
      // Set before the callback, so that a further update can't report twice.
      mMode = Mode::Max;
      mEndAct(mNum + mSkillNum);
      node().remove();
      break;
    default: break;
  }
}

// Each idol gives two volleys, in turn.
void ScoreEffect::fire() {
  constexpr float kApart = 0.035f;
  int idols = static_cast<int>(mData.size());
  // Also keeps empty data from reaching the division by idols below.
  if (mBulletNo >= 2 * idols) return;
  mBulletCount += Clock::delta();
  if (mBulletCount < kApart) return;
  // The excess over kApart is dropped, so with frames of 0.02 s a volley starts every 0.04 s.
  mBulletCount = 0;
  Sounds::Play(Cue::SE_20_0075);
  auto& data = mData[mBulletNo % idols];
  if (mBulletNo < idols && data.mNum > 0)
    if (auto number = makeNumber(numberRoot_ ? numberRoot_ : mNumEffect_Null)) {
      number->node().setPosition(data.mPos);
      number->node().setRotation({1, 0, 0, 0});
      number->SetNumber(data);
    }
  startRoutine(volley(data));
  ++mBulletNo;
}

// Takes its data by value, because the routine outlives the call in fire that started it.
Routine ScoreEffect::volley(Data data) {
  for (int i = 0; i < mTamaNum; ++i) {
    float x = Random::value() * 400 - 200, y = Random::value(), z = Random::value();
    Vec3 leave(x, y * 10, z * 100 - 50), arrive(0, 10, 0);
    if (data.isDrama) leave = {x, y * 10 + 200, z * 20 - 10}, arrive = {5, 0, 0};
    if (mTamaEffectPrf) {
      auto ball = platform::Node::copy(mTamaEffectPrf, &node());
      ball->setPosition(data.mPos);
      ball->setRotation({1, 0, 0, 0});
      mElmeatParam.push_back({data.mPos, leave, data.mEndPos, arrive, ball});
    }
    co_yield Wait{.seconds = 0.025f};
  }
}

Vec3 ScoreEffect::HelmeatParam::place() const {
  // Clamped, so that the last step lands on mEnd. The two vectors weigh nothing at either end and
  // only bend the way between: at s = 0.5 mStart and mEnd count 0.5 each, mStartVec 0.375 and
  // mEndVec -0.125.
  float s = std::clamp(mCount / kFlight, 0.f, 1.f);
  return (s - 1) * (s - 1) * (2 * s + 1) * mStart + s * s * (3 - 2 * s) * mEnd + s * (1 - s * s) * mStartVec +
         s * s * (s - 1) * mEndVec;
}

// False when the time of flight is over.
bool ScoreEffect::fly() {
  // At this pace an mTime of 1.5 is over after about 1.43 s. No volley starts and no ball moves
  // after that, so mTime has to cover the last volley and its flight.
  mCount += Clock::delta() * 1.05f;
  if (mCount >= mTime) return false;
  for (auto& ball : mElmeatParam) {
    if (!ball.mObj) continue;
    ball.mCount += Clock::delta();
    ball.mObj->setPosition(ball.place());
    if (ball.mCount >= HelmeatParam::kFlight) ball.mObj->remove();
  }
  return true;
}

platform::Ref<ScoreNumEffect> ScoreEffect::makeNumber(const Node& parent) {
  return mNumPrefab ? platform::Node::copy(mNumPrefab, parent)->component<ScoreNumEffect>() : nullptr;
}

void ScoreEffect::showTotal() {
  mNumEffect = makeNumber(mNumEffect_Null);
  if (mNumEffect) mNumEffect->SetNumber(mNum, 0, 0, 0);
  Sounds::Play(Cue::SE_20_0074);
}

// ---------------------------------------------------------------- one number

namespace {

void showPicture(const platform::Ref<platform::Image>& image, const ScoreEffect::Picture& picture) {
  if (!image) return;
  image->node().setActive(picture != nullptr);
  if (picture) image->setSprite(picture);
}

void showGain(const platform::Ref<platform::Text>& text, int gain) {
  text->setText("+" + std::to_string(gain));
  text->node().parent()->setActive(gain > 0);
}

}  // namespace

void ScoreNumEffect::SetNumber(int no, int no2, int passionnum, int skillnum,
                               const ScoreEffect::Picture& sprite, const ScoreEffect::Picture& sub) {
  showPicture(mIcon, sprite);
  showPicture(mIconSub, sub);
  mBaseNumText->setText(std::to_string(no));
  showGain(mSubNumText, no2);
  showGain(mPassionNumText, passionnum);
  showGain(mSkillNumText, skillnum);
  if (int add = passionnum + no2 + skillnum; add > 0) startRoutine(countUp(no, add));
}

// It swings a little beyond the sum.
Routine ScoreNumEffect::countUp(int from, int add) {
  // The count reaches the sum at kFull and runs on to kLength: from 100 with 30 to add it shows
  // 130 at 0.3 s and up to 139 before 0.4 s, then the last line sets 130. With the wait that takes
  // 0.9 s, and a shorter mTime cuts it off.
  constexpr float kFull = 0.3f, kLength = 0.4f;
  co_yield Wait{.seconds = 0.5f};
  for (float time = 0; time < kLength; time += Clock::delta()) {
    mBaseNumText->setText(std::to_string(from + static_cast<int>(time / kFull * static_cast<float>(add))));
    co_yield Wait{};
  }
  mBaseNumText->setText(std::to_string(from + add));
}

void ScoreNumEffect::update() {
  mCount += Clock::delta();
  if (mCount > mTime) node().remove();
}

}  // namespace Vexa::Scenes::MiniGame::Common
