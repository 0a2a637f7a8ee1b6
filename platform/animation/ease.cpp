/*
 * Shapes movement in three ways: eased() bends a share of the way between 0 and 1, smoothed()
 * follows an aim that may move, and Curve::at() reads keys with slopes. Only smoothed() carries
 * something on between calls, in the `speed` that its caller keeps.
 */
#include "platform/animation/ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

float bounce(float t) {
  constexpr float n = 7.5625f, d = 2.75f;
  // Four arches that meet at 1: the first gets there at t = 1 / d, and the next dips to 0.75
  // before it is back at 1.
  if (t < 1 / d) return n * t * t;
  if (t < 2 / d) return t -= 1.5f / d, n * t * t + 0.75f;
  if (t < 2.5f / d) return t -= 2.25f / d, n * t * t + 0.9375f;
  return t -= 2.625f / d, n * t * t + 0.984375f;
}

float in(Ease family, float t) {
  switch (family) {
    case Ease::InSine: return 1 - std::cos(t * kPi / 2);
    case Ease::InQuad: return t * t;
    case Ease::InCubic: return t * t * t;
    case Ease::InQuart: return t * t * t * t;
    case Ease::InQuint: return t * t * t * t * t;
    // The formula alone would begin at 2^-10 instead of 0.
    case Ease::InExpo: return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
    case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
    case Ease::InElastic:
      return t <= 0 || t >= 1 ? t : -std::pow(2.f, 10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * kPi / 3);
    case Ease::InBounce: return 1 - bounce(1 - t);
    case Ease::InBack: return t * t * (2.70158f * t - 1.70158f);
    default: return t;
  }
}

}  // namespace

float eased(Ease ease, float t) {
  t = std::clamp(t, 0.f, 1.f);
  switch (ease) {
    case Ease::Linear: return t;
    case Ease::Spring:
      return t >= 1 ? 1
                    : (std::sin(t * kPi * (0.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f) + t) *
                          (1 + 1.2f * (1 - t));
    case Ease::Punch: return t <= 0 || t >= 1 ? 0 : std::pow(2.f, -10 * t) * std::sin(t * 2 * kPi / 0.3f);
    default: break;
  }
  // The others come in threes: in, out, in and out.
  int index = static_cast<int>(ease) - 1;
  // OutQuad is 5, so index is 4: the family is 4, InQuad, and the remainder 1 means out. This
  // needs the families to stay in threes, ahead of Spring.
  Ease family = static_cast<Ease>(index / 3 * 3 + 1);
  switch (index % 3) {
    case 0: return in(family, t);
    case 1: return 1 - in(family, 1 - t);
    default: return t < 0.5f ? in(family, 2 * t) / 2 : 1 - in(family, 2 - 2 * t) / 2;
  }
}

bool fromText(Ease& ease, std::string_view text) {
  std::string name(text);
  if (text.starts_with("ease")) name.erase(0, 4);
  if (!name.empty()) name[0] = static_cast<char>(std::toupper(name[0]));
  auto found = enumValue<Ease>(name);
  // An unknown name leaves `ease` as it was.
  if (found) ease = *found;
  return found.has_value();
}

float smoothed(float value, float aim, float& speed, float time, float seconds) {
  float omega = 2 / std::max(time, 1e-4f), x = omega * seconds;
  // Close to e^-x. From 0 at rest towards 1, with time 1 and seconds 0.5, x is 1, fading 0.368 and
  // the result 0.263.
  float fading = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float way = value - aim, step = (speed + omega * way) * seconds;
  speed = (speed - omega * step) * fading;
  float next = aim + (way + step) * fading;
  // A step that would pass the aim ends on it, so a long frame doesn't make it swing.
  if ((aim > value) == (next > aim)) speed = 0, next = aim;
  return next;
}

float Curve::at(float time) const {
  if (keys.empty()) return 0;
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  const Key &a = next[-1], &b = *next;
  // `next` is later than `time` and `a` is not, so span is above 0 even where keys share a time.
  // Slopes are per unit of time, hence the factor span below.
  float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * span * b.in;
}

}  // namespace platform
