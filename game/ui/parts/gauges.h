#pragma once

#include <functional>

#include "platform/core/component.h"
#include "platform/ui/controls/slider.h"
#include "platform/ui/image.h"

namespace Vexa::Common::UI {

// Counts up once a frame and tells each value; the owner draws it.
class AnimationGauge final : public platform::Component {
 public:
  platform::Callback<> OnEnd;  // may start the next run
  platform::Callback<int> OnUpdate;

  void StartAnimation(int from, int to, int perFrame);
  void ForceFinish();
  // One step, and then what is told about it.
  void UpdateVal() { calcVal = std::min(endVal, calcVal + speed); }
  void CheckEvent();
  void update() override;

 private:
  bool isInit = false;
  int calcVal = 0, endVal = 0, speed = 0;
};

}  // namespace Vexa::Common::UI

// A bar whose tension events of the template raise.
class Gauge final : public platform::Component {
 public:
  FIELDS(image, maxCount)
  OPERATIONS(OnSetGauge, OnTensionUp)
  void OnSetGauge(int gauge);
  void OnTensionUp();
  float GetAmount() const { return image->fillAmount(); }

 private:
  static constexpr int TENSION_UP = 3;
  platform::Ref<platform::Image> image;
  int maxCount = 100, tension = 0;
};

// Fills a gauge over a time; each whole gauge on the way is a rank-up.
class SliderAnimation final : public platform::Component {
 public:
  FIELDS(before_gauge, after_gauge)
  using Told = platform::Callback<bool>;  // true when the animation was skipped

  // `before` and `after` count in whole gauges.
  void SetParam(float time, float before, float after, Told finish, Told rankup);
  void StartAnim() { start_anim = true, finish_anim = false; }
  void SkipAnim();
  bool IsFinishAnim() const { return finish_anim; }
  void update() override;

 private:
  void step(float part, bool skipped);
  platform::Ref<platform::Slider> before_gauge, after_gauge;
  bool start_anim = false, finish_anim = false;
  Told finish_func, rankup_func;
  float value = 0, after_val = 0, change = 0, time = 1;
  int rankup_count = 0;
};
