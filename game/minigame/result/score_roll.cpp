/*
 * Shows a score as a run of changing numbers until it settles. Each frame, update either stops the
 * digits of a known score one by one or draws random numbers for as long as a roll lasts; a
 * count-up runs beside it as a routine of its own. Whatever number comes out passes through write,
 * which fills the text and, where there are flaps, puts one digit in each.
 */
#include "game/minigame/result/score_roll.h"

#include "game/ui/parts/amount.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/ui/look.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::ScoreRoll)
KNOWN(Vexa::Scenes::MiniGame::MGResult::MGResultSPBonus)

namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Random;

namespace {

constexpr int kField = 8;

int powerOfTen(int exponent) {
  int power = 1;
  while (exponent-- > 0) power *= 10;
  return power;
}

}  // namespace

void ScoreRoll::write(const std::string& number) {
  constexpr float kPale = 0.35f;
  scoreText->setText(number);
  int missing = static_cast<int>(flaps.size() - std::min(flaps.size(), number.size()));
  bool isLeading = true;
  for (int i = 0; i < static_cast<int>(flaps.size()); ++i) {
    char digit = i < missing ? '0' : number[i - missing];
    // The last flap is never leading, so a score of 0 keeps one full digit.
    isLeading &= digit == '0' && i + 1 < static_cast<int>(flaps.size());
    flaps[i]->setText(std::string(1, digit));
    auto color = flaps[i]->color();
    color.a = isLeading && RollState != 0 ? kPale : 1;
    flaps[i]->setColor(color);
  }
}

void ScoreRoll::show(int value) {
  if (flaps.empty()) return write(amount(value));
  std::string number = std::to_string(value);
  write(std::string(std::max(0, digits_ - static_cast<int>(number.size())), '0') + number);
}

void ScoreRoll::StartRoll(int digits) {
  digits_ = digits;
  RollState = 0;
  timer = 0;
}

void ScoreRoll::OnEnd() {
  // The next update draws one more random number, finds the time used up and moves RollState to 1,
  // so IsEnd turns true there and not here.
  if (RollState == 0) timer = rollTime;
}

void ScoreRoll::update() {
  if (isTechnicalStop) return stopDigits();
  if (RollState != 0) return;
  std::string number = std::to_string(Random::range(0, max));
  write(std::string(std::max(0, digits_ - static_cast<int>(number.size())), '0') + number);
  timer += platform::Clock::delta();
  if (timer < rollTime) return;
  RollState = 1;
  timer = 0;
}

void ScoreRoll::OnCountUp(int from, int to) {
  IsEndCountUp = false;
  startRoutine(countUp(from, to));
}

platform::Routine ScoreRoll::countUp(int from, int to) {
  const float way = static_cast<float>(to - from);
  int value = from;
  float elapsed = 0;
  while (true) {
    float step = platform::Clock::delta();
    elapsed += step;
    // The fraction is dropped: over a way of 100, a frame of 1/60 s adds 2, not 2.5.
    value += static_cast<int>(way * step * kCountRate);
    if (value >= to || platform::Input::pointerDown()) break;
    co_yield platform::Wait{};
    show(value);
    if (elapsed >= kLongestCount) break;  // what is so small that a frame adds nothing
  }
  show(to);
  IsEndCountUp = true;
}

void ScoreRoll::TechnicalStop(int value) {
  score = value;
  digitCnt = static_cast<int>(std::to_string(value).size());
  isTechnicalStop = true;
  cnt = kField;
  drawNo = 0;
  timer = 0;
}

void ScoreRoll::stopDigits() {
  constexpr float kNext = 0.3f;
  timer += platform::Clock::delta();
  if (timer >= kNext) {
    timer = 0;
    --cnt;
    // For 1234, drawNo stays 0 until cnt is 3, then goes 1000, 1200, 1230, and cnt 0 shows the
    // score itself.
    if (cnt < digitCnt) drawNo = score - score % powerOfTen(std::max(cnt, 0));
  }
  if (cnt < 1) {
    isTechnicalStop = false;
    return show(score);
  }
  show(drawNo + Random::range(0, powerOfTen(std::min(cnt, kField))));
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
