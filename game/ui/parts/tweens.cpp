/*
 * Changes colours, positions, angles and other properties over time. In the classes built on
 * uGUITweenBase, its update() advances a position between 0 and 1, passes the curve's value to
 * apply() and reports through turned(). uGUITweenTransform keeps its own position and moves only
 * after TweenPlay(), while uGUITweenPath hands its points to the platform's tween once at start.
 */
#include "game/ui/parts/tweens.h"

#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/core/rotation.h"
#include "platform/models/solid.h"
#include "platform/render/material.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

KNOWN(uGUITweenColor)
KNOWN(uGUITweenColor_cb)
KNOWN(uGUITweenMeshColor)
KNOWN(uGUITweenPosition)
KNOWN(uGUITweenRotation)
KNOWN(uGUITweenScale)
KNOWN(uGUITweenTransform)
KNOWN(uGUITweenPath)

using platform::Clock;
using platform::Vec3;

void uGUITweenBase::update() {
  float step = _Duration > 0 ? Clock::delta() / _Duration : 1;
  // With a duration of 2 and a frame of 0.5 s the step is 0.25. The clamp makes both ends exact,
  // so that a run reaches them whatever the frame time.
  _AnimCurvepos = std::clamp(_AnimCurvepos + (_ReverceTrigger ? step : -step), 0.f, 1.f);
  bool turns = _AnimCurvepos <= 0 || _AnimCurvepos >= 1;
  float shown = _AnimCurvepos;
  if (_AnimCurvepos <= 0) _ReverceTrigger = true;
  if (_AnimCurvepos >= 1 && _playType == PlayType::_PingPong) _ReverceTrigger = false, turns = false;
  // Goes on from about 0.001 instead of showing the end; turns stays true, so turned() still hears
  // of it.
  if (_AnimCurvepos >= 1 && _playType == PlayType::_Loop) shown = _AnimCurvepos -= 0.999f;
  apply(std::clamp(_AnimationCurve.at(shown), 0.f, 1.f));
  if (turns) turned();
}

void uGUITweenColor::start() {
  target_ = component<platform::Image>();
  if (!target_) target_ = component<platform::RawImage>();
  if (!target_) target_ = component<platform::Text>();
}

void uGUITweenColor::apply(float blend) {
  if (!target_) return;
  auto mix = [blend](float a, float b) { return a + (b - a) * blend; };
  target_->setColor({mix(_From.r, _To.r), mix(_From.g, _To.g), mix(_From.b, _To.b), mix(_From.a, _To.a)});
}

void uGUITweenMeshColor::apply(float blend) {
  uGUITweenColor::apply(blend);
  // Outside of canvases a body is painted by its materials alone.
  if (auto solid = component<platform::Solid>())
    for (std::size_t i = 0; i < solid->materialCount(); ++i)
      solid->ownMaterial(i).set("_Color", solid->color());
}

void uGUITweenMeshColor::turned() {
  if (_playType != PlayType::_Default || _AnimCurvepos < 1) return;
  // The position now falls to 0, where the base update() sends it up again.
  _ReverceTrigger = false;
  if (auto way = component<uGUITweenPosition>()) way->setEnabled(false);
}

void uGUITweenPosition::apply(float blend) {
  Vec3 place = glm::mix(_From, _To, blend);
  if (auto* rect = node().rect())
    rect->setAnchoredPosition(place);
  else
    node().setLocalPosition(place);
}

void uGUITweenRotation::apply(float blend) {
  node().setRotation(platform::fromDegrees(glm::mix(_From, _To, blend)));
  if (_playType != PlayType::_Default || _AnimCurvepos < 1) return;
  // The base sets this flag before it calls apply(), so the change lasts. As enable() is empty
  // here, the next run goes down from 1.
  _ReverceTrigger = false;
  setEnabled(false);
}

void uGUITweenTransform::TweenLocalPosGet() {
  if (!_target) return;
  // World positions, taken at the call: a target that moves during the run is not followed.
  _selfPos = node().position();
  _targetPos = _target->position();
}

void uGUITweenTransform::TweenPlay() {
  TweenLocalPosGet();
  _AnimCurvepos = 0;
  _play = static_cast<bool>(_target);
}

void uGUITweenTransform::update() {
  if (!_play) return;
  _AnimCurvepos = _Duration > 0 ? std::min(_AnimCurvepos + Clock::delta() / _Duration, 1.f) : 1;
  node().setPosition(glm::mix(_selfPos, _targetPos, std::clamp(_AnimationCurve.at(_AnimCurvepos), 0.f, 1.f)));
  _play = _AnimCurvepos < 1;
}

void uGUITweenPath::awake() {
  if (!path.empty() && path.front()) moveTgt->setLocalPosition(path.front()->localPosition());
}

void uGUITweenPath::start() {
  std::vector<Vec3> points;
  // Empty entries are skipped. Local positions are passed on unconverted, so the points should
  // share moveTgt's parent.
  for (auto& point : path)
    if (point) points.push_back(point->localPosition());
  platform::Tween::path(moveTgt, points, {.seconds = time, .ease = easeType, .loop = loopType}, speed);
}
