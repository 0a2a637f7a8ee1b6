#pragma once

#include "platform/animation/tween.h"
#include "platform/core/component.h"
#include "platform/ui/graphic.h"

// Components that move one property of their object between two values, by themselves and for as long as they
// are active. Code sets `_From` and `_To` and switches them on and off.

// What they share: a position between 0 and 1 that runs up and down, and a curve over it.
class uGUITweenBase : public platform::Component {
 public:
  enum class PlayType : std::int32_t { _Default, _PingPong, _Loop };  // once, there and back, again and again
  void enable() override { _AnimCurvepos = 0; }
  void update() override;

 protected:
  virtual void apply(float blend) = 0;
  virtual void turned() {}  // the position is at the beginning, or a run has ended

  // From 0 to 1 in a straight line.
  platform::Curve _AnimationCurve{{{0, 0, 0, 1}, {1, 1, 1, 0}}};
  float _Duration = 1, _AnimCurvepos = 0;
  PlayType _playType = PlayType::_PingPong;
  bool _ReverceTrigger = false;  // the position runs up
};

class uGUITweenColor : public uGUITweenBase {
 public:
  FIELDS(_From, _To, _AnimationCurve, _Duration, _playType)
  platform::Color _From, _To;
  void start() override;

 protected:
  void apply(float blend) override;
  platform::Ref<platform::Graphic> target_;
};

class uGUITweenColor_cb final : public uGUITweenColor {
 public:
  platform::Callback<> _onEventEnd;

 protected:
  void turned() override { _onEventEnd(); }
};

// Of any graphic. A run that plays once turns back at its end, and the object moves no further then.
class uGUITweenMeshColor final : public uGUITweenColor {
 public:
  void start() override { target_ = component<platform::Graphic>(); }
  void enable() override {}

 protected:
  void apply(float blend) override;
  void turned() override;
};

class uGUITweenPosition final : public uGUITweenBase {
 public:
  FIELDS(_From, _To, _AnimationCurve, _Duration, _playType)
  platform::Vec3 _From{0}, _To{0};

 protected:
  void apply(float blend) override;
};

// A run that plays once ends with the component switched off, ready to run back.
class uGUITweenRotation final : public uGUITweenBase {
 public:
  FIELDS(_From, _To, _AnimationCurve, _Duration, _playType)
  platform::Vec3 _From{0}, _To{0};
  void enable() override {}

 protected:
  void apply(float blend) override;
};

class uGUITweenScale final : public uGUITweenBase {
 public:
  FIELDS(_From, _To, _AnimationCurve, _Duration, _playType)
  platform::Vec3 _From{1}, _To{1};

 protected:
  void apply(float blend) override { node().setLocalScale(glm::mix(_From, _To, blend)); }
};

// Moves its object once to where another one stood when it was played.
class uGUITweenTransform final : public platform::Component {
 public:
  FIELDS(_target, _AnimationCurve, _Duration)
  void TweenPlay();
  void TweenLocalPosGet();
  void start() override { TweenLocalPosGet(); }
  void enable() override { _AnimCurvepos = 0; }
  void update() override;

 private:
  platform::Ref<platform::Node> _target;
  platform::Curve _AnimationCurve{{{0, 0, 0, 1}, {1, 1, 1, 0}}};
  float _Duration = 1, _AnimCurvepos = 0;
  bool _play = false;
  platform::Vec3 _selfPos{0}, _targetPos{0};
};

// Moves an object along its points.
class uGUITweenPath final : public platform::Component {
 public:
  FIELDS(moveTgt, path, easeType, loopType, speed, time)
  void awake() override;
  void start() override;

 private:
  platform::Ref<platform::Node> moveTgt;
  std::vector<platform::Ref<platform::Node>> path;
  platform::Ease easeType = platform::Ease::Linear;
  platform::TweenLoop loopType = platform::TweenLoop::Once;
  float speed = 0, time = 1;
};
