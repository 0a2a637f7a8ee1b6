/*
 * Keeps two counts of the score: the number jumps to the new total at once, while the bar runs
 * after it frame by frame in update. Balls add their points through a callback when they land.
 * SetBorder fixes the scale on which both the bar and the rank marks are drawn.
 */
#include "game/minigame/live/gauges/score_gauge.h"

#include "game/ui/parts/amount.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::Score)

namespace Vexa::Scenes::MiniGame::MG00 {

using platform::Clock;
using platform::Vec3;
using Effect = Common::ScoreEffect;

void Score::awake() {
  mScoreNum->setText("0");
  for (auto& bar : mBar) bar->setFillAmount(0);
}

void Score::SetBorder(int c, int b, int a, int s) {
  constexpr float kBeside = 16;
  mMaxScore = static_cast<float>(s);
  auto share = [this](int border) { return mMaxScore > 0 ? static_cast<float>(border) / mMaxScore : 0; };
  mBorder = {1, share(a), share(b), share(c)};
  float width = mBarSize->rect()->width();
  for (std::size_t i = 0; i < std::min<std::size_t>(mRankBorder.size(), 3); ++i) {
    auto place = mRankBorder[i]->localPosition();
    // mBorder starts with S but the marks start with C, hence the reversed index. Borders of 25,
    // 50, 75 and 100 give {1, 0.75, 0.5, 0.25}, and mark 0 stands at 0.25 of the width.
    place.x = mBorder[3 - i] * width;
    mRankBorder[i]->setLocalPosition(place);
    if (i < mRankText.size()) mRankText[i]->setLocalPosition(place + Vec3(kBeside, 0, 0));
  }
}

void Score::AddScore(Balls list, int sum, platform::Callback<> done, int tamanum, bool kansei, int,
                     int skillnum) {
  if (sum < 0) {
    sum = 0;
    for (auto& ball : list) sum += ball.mNum + ball.mNumSub;
  }
  auto effect = platform::Node::copy(mScoreEffectPrefav, &node())->component<Effect>();
  effect->SetEffectNull(mScoreNull);
  if (numberRoot) effect->SetNumberRoot(numberRoot);
  auto landed = [this, done = std::move(done)](int points) {
    AddScore(points);
    done();
  };
  effect->SetData(std::move(list), sum, {this, landed}, tamanum, kansei, skillnum);
}

void Score::AddScore(int num) {
  mScoreFrom = mScoreTo;
  mScoreTo += num;
  mScoreNum->setText(amount(mScoreTo));
}

void Score::SetSkillDisp(bool shown) {
  if (mSkillDispObj) mSkillDispObj->setActive(shown);
}

void Score::update() {
  int left = mScoreTo - mScoreOld;
  int step = platform::truncated(static_cast<float>(left) * Clock::delta() * 30 * 0.33f);
  // The bar covers about a third of the rest in a frame of 1/30 second: 33 of 100. MIN keeps the
  // last points from stalling at a step of 0, and a lowered score is taken over at once.
  mScoreOld = left > 0 ? std::min(mScoreOld + std::clamp(step, MIN, MAX), mScoreTo) : mScoreTo;
  float progress = mMaxScore > 0 ? static_cast<float>(mScoreOld) / mMaxScore : 0;
  if (progress > 1 && mMaxObj) mMaxObj->setActive(true);
  // Each colour stops at its own border: a progress of 0.6 fills S and A to 0.6, B to 0.5 and C to
  // 0.25.
  for (std::size_t i = 0; i < std::min(mBar.size(), mBorder.size()); ++i)
    mBar[i]->setFillAmount(std::min({progress, mBorder[i], 1.f}));
}

}  // namespace Vexa::Scenes::MiniGame::MG00
