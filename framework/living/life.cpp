/*
 * Keeps a character alive between the things she is told to do. Each `step` starts again from the
 * current expression and adds bearing, blinking, gaze, a motion or idle movement, breath and
 * speech to it, so nothing piles up in `shown_`. What has to last from one step to the next is
 * kept in timers, in the springs of the head and in the values from which an expression or a look
 * is fading.
 */
#include "framework/living/life.h"

#include <cmath>

namespace QRVFW::Living {
namespace {

// A new expression is there after a quarter of a second: the eyes begin, then brows and mouth, the head comes
// last.
struct Timing {
  float start, length;
};
constexpr Timing kEyes{0, 0.1f}, kFace{0.03f, 0.15f}, kHead{0.06f, 0.19f};

Timing timingOf(std::size_t value) {
  // Worked out once, by name. It relies on `eachField` visiting the values in the order in which
  // `expressed` indexes them.
  static const auto timings = [] {
    std::array<Timing, Values::kCount> timings{};
    Values values;
    std::size_t i = 0;
    Values::eachField(values, [&](std::string_view name, float&) {
      bool eyes = name.starts_with("open_") || name.starts_with("look_") || name == "iris" ||
                  name == "squint" || name == "smile_eyes" || name == "slant";
      bool face =
          name.starts_with("brow_") || name.starts_with("mouth_") || name == "blush" || name == "tears";
      timings[i++] = eyes ? kEyes : face ? kFace : kHead;
    });
    return timings;
  }();
  return timings[value];
}

constexpr float kEyeReach = 26;  // degrees that eyes turn at most, look_x 1
constexpr float kMostTurn = 21, kMostNod = 11;

// A spring that doesn't overshoot.
void follow(float& place, float& speed, float target, float quickness, float seconds) {
  // The exact solution for the time passed, not an estimate, so long and short steps arrive at the
  // same place.
  float away = place - target, pull = speed + quickness * away, fade = std::exp(-quickness * seconds);
  place = target + (away + pull * seconds) * fade;
  speed = (speed - quickness * pull * seconds) * fade;
}

}  // namespace

// Needs at least one expression to start from. Random times keep characters with different seeds
// from breathing and blinking together.
Life::Life(unsigned seed, const Values& bearing)
    : random_(seed), bearing_(bearing), target_(Acting::get().expressions[0].values) {
  before_ = shown_ = target_;
  shown_.extra = 1;
  time_ = between(0, 20), untilBlink_ = between(0.5f, 3), untilIdle_ = between(3, 7);
}

void Life::express(const Expression& expression) {
  // Has to come before target and time change: an expression interrupted halfway goes on from
  // where it is, without a jump.
  before_ = expressed();
  target_ = expression.values;
  since_ = 0;
  // Great changes hide behind a blink.
  if (std::abs(before_.open_left - target_.open_left) < 0.3f && blinked_ > 0.6f) blinked_ = 0;
}

void Life::look(const Motion* look) {
  // The same look may be given again and again without starting its fade anew.
  if (look == look_) return;
  Values now = look_ && !look_->moments.empty() ? look_->moments.back().values : Values();
  // Keeps the blend reached so far as the new start, for a look that changes before its 0.3
  // seconds are over.
  lookBefore_ = lookBefore_.towards(now, ease(looked_ / 0.3f));
  look_ = look, looked_ = 0;
}

Values Life::expressed() const {
  Values values = before_;
  for (int i = 0; i < Values::kCount; ++i) {
    Timing timing = timingOf(i);
    // After 0.1 seconds the eyes' share is 1, that of brows and mouth about 0.47 and that of the
    // head about 0.21.
    values.begin()[i] +=
        (target_.begin()[i] - before_.begin()[i]) * ease((since_ - timing.start) / timing.length);
  }
  return values;
}

const Acting::Answer* Life::answer() {
  auto& answers = Acting::get().answers;
  if (answers.empty()) return nullptr;
  std::size_t last = lastAnswer_ ? lastAnswer_ - answers.data() : answers.size() - 1;
  // From 1 to one less than the number of answers, so the last one isn't repeated unless it is the
  // only one. Of five, after the last, a step of 3 leads to index 2.
  std::size_t step = answers.size() > 2 ? 1 + random_() % (answers.size() - 1) : 1;
  return lastAnswer_ = &answers[(last + step) % answers.size()];
}

void Life::step(float seconds) {
  constexpr float kExtraFades = 6;  // times a second
  // Saved because the expression overwrites it below, though it fades on its own.
  float extra = shown_.extra;
  time_ += seconds, since_ += seconds, looked_ += seconds;
  shown_ = expressed();
  shown_.add(bearing_);
  blink(seconds);
  glance(seconds);

  if (motion_) {
    moved_ += seconds;
    if (moved_ >= motion_->length())
      motion_ = nullptr;
    else
      shown_.add(motion_->at(moved_));
  }
  idle(seconds);
  Values look = look_ && !look_->moments.empty() ? look_->moments.back().values : Values();
  shown_.add(lookBefore_.towards(look, ease(looked_ / 0.3f)));

  // Breath, and a body that is never quite still.
  shown_.breath += std::sin(time_ * 1.9f);
  shown_.sway += 0.25f * std::sin(time_ * 0.7f);
  shown_.tilt += 0.9f * std::sin(time_ * 0.83f);
  shown_.turn += 1.3f * std::sin(time_ * 0.53f);
  shown_.extra = extra + std::clamp((extra_ ? 1 : 0) - extra, -kExtraFades * seconds, kExtraFades * seconds);
  // After everything that turns the head, so that the body takes half of all of it.
  shown_.body_turn += 0.5f * shown_.turn;
  // Between two syllables the mouth doesn't go back to its expression.
  talks_ = voice_ > 0.02f ? 1 : std::max(talks_ - seconds * 2.5f, 0.f);
  shown_.mouth_open += (voice_ - shown_.mouth_open) * ease(talks_);
}

void Life::blink(float seconds) {
  constexpr float kClose = 0.06f, kShut = 0.03f, kOpen = 0.13f;
  blinked_ += seconds;
  if ((untilBlink_ -= seconds) <= 0) {
    blinked_ = 0;
    // 0.28 is longer than the 0.22 seconds of a blink, so the first one ends before the second
    // begins.
    untilBlink_ = between(0, 1) < 0.15f ? 0.28f : between(2, 5.5f);  // now and then twice
  }
  // Above 1 from 0.06 to 0.09 seconds, while the lids rest shut, and below 0 once the blink is
  // over.
  float shut = blinked_ < kClose ? blinked_ / kClose : 1 - (blinked_ - kClose - kShut) / kOpen;
  shut = ease(shut);
  shown_.open_left *= 1 - shut, shown_.open_right *= 1 - shut;
  // Half shut the lids keep their arch; straight ones scowl.
  shown_.smile_eyes += (1 - shown_.smile_eyes) * std::min(4 * shut * (1 - shut), 1.f);
  shown_.brow_up -= 0.12f * shut;
}

// Eyes jump, then rest. The head follows them when it is worth it.
void Life::glance(float seconds) {
  if ((untilGlance_ -= seconds) <= 0) {
    untilGlance_ = between(0.7f, 2.8f);
    glanceX_ = between(-0.1f, 0.1f), glanceY_ = between(-0.07f, 0.07f);
  }
  bool attends = attends_ && !look_;
  float right = attends ? right_ : 0, down = attends ? down_ : 0;
  // A share that depends on the time passed, so that the eyes are equally quick at any frame rate:
  // about 0.37 of the way in a sixtieth of a second.
  float quick = 1 - std::exp(-seconds * 28);
  eyesRight_ += (right - eyesRight_) * quick, eyesDown_ += (down - eyesDown_) * quick;
  // For something 40 degrees to the right the head would turn 28.8, but stops at 21. The eyes take
  // over the other 19, which is 0.73 of their reach.
  follow(headRight_, headSpeedRight_, std::clamp(right * 0.72f, -kMostTurn, kMostTurn), 9, seconds);
  follow(headDown_, headSpeedDown_, std::clamp(down * 0.6f, -kMostNod, kMostNod), 9, seconds);
  shown_.turn += headRight_, shown_.nod += headDown_;
  shown_.tilt += headRight_ * 0.08f;
  shown_.look_x += std::clamp((eyesRight_ - headRight_) / kEyeReach, -0.8f, 0.8f) + glanceX_;
  shown_.look_y += std::clamp((eyesDown_ - headDown_) / kEyeReach, -0.6f, 0.6f) + glanceY_;
}

void Life::idle(float seconds) {
  auto& idles = Acting::get().idles;
  if (idle_) {
    idled_ += seconds;
    if (idled_ >= idle_->length())
      idle_ = nullptr;
    else
      shown_.add(idle_->at(idled_));
  } else if (!motion_ && (untilIdle_ -= seconds) <= 0 && idles.size() > 1) {
    // Draws until it differs from the last one, which would never end with a single idle; hence
    // the condition above asks for more than one.
    do idle_ = &idles[random_() % idles.size()];
    while (idle_ == lastIdle_);
    lastIdle_ = idle_, idled_ = 0, untilIdle_ = between(2.5f, 7);
  }
}

}  // namespace QRVFW::Living
