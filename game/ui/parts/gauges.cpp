/*
 * Holds three ways to move a gauge: a counter that reports whole numbers once a frame, a bar
 * raised by events, and a slider that fills over time and reports rank-ups. The two animated ones
 * keep their progress between updates and can be cut short.
 */
#include "game/ui/parts/gauges.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Common::UI::AnimationGauge)
KNOWN(Gauge)
KNOWN(SliderAnimation)

namespace Vexa::Common::UI {

void AnimationGauge::StartAnimation(int from, int to, int perFrame) {
  calcVal = from, endVal = to, speed = perFrame;
  isInit = true;
}

void AnimationGauge::ForceFinish() {
  if (!isInit) return;
  calcVal = endVal;
  CheckEvent();
}

void AnimationGauge::update() {
  if (!isInit) return;
  UpdateVal();
  CheckEvent();
}

// Tells the value first, then the end. From 95 to 100 at 3 a frame, the listener hears 98 and then
// 100, as the step is capped.
void AnimationGauge::CheckEvent() {
  OnUpdate(calcVal);
  if (calcVal < endVal) return;
  // Cleared before OnEnd, or a run started there would be stopped again.
  isInit = false;
  OnEnd();
}

}  // namespace Vexa::Common::UI

void Gauge::OnSetGauge(int gauge) {
  tension = gauge;
  image->setFillAmount(static_cast<float>(gauge) * 0.01f);
}

void Gauge::OnTensionUp() {
  if (tension >= maxCount) return;
  tension += TENSION_UP;
  float amount = GetAmount() + static_cast<float>(TENSION_UP) / static_cast<float>(maxCount);
  image->setFillAmount(tension >= maxCount ? 1 : amount);
}

// Drops the whole gauges already filled: from 2.5 to 4.25, value starts at 0.5, change is 1.75 and
// after_val is 2.25. Skipping from there reports two rank-ups and leaves the bar at 0.25.
void SliderAnimation::SetParam(float seconds, float before, float after, Told finish, Told rankup) {
  change = after - before;
  value = before - std::floor(before);
  after_val = value + change;
  time = seconds;
  rankup_count = 0;
  finish_func = std::move(finish);
  rankup_func = std::move(rankup);
  if (before_gauge) before_gauge->setNormalizedValue(value);
  after_gauge->setNormalizedValue(value);
}

void SliderAnimation::update() {
  if (start_anim && !finish_anim) step(time > 0 ? platform::Clock::delta() / time : 1, false);
}

void SliderAnimation::SkipAnim() {
  if (finish_anim && value >= after_val) return;
  value = after_val;  // only the gauges that are left are counted
  step(0, true);
}

void SliderAnimation::step(float part, bool skipped) {
  value += change * part;
  for (float rest = std::min(after_val, value - static_cast<float>(rankup_count)); rest > 1; --rest) {
    ++rankup_count;
    if (before_gauge) before_gauge->setNormalizedValue(0);
    rankup_func(skipped);
  }
  if (value >= after_val) {
    value = after_val;
    finish_anim = true;
    finish_func(skipped);
  }
  after_gauge->setNormalizedValue(value - std::floor(value));
}
