#pragma once

#include <random>

#include "framework/living/acting.h"

namespace QRVFW::Living {

// What a character does from moment to moment: an expression, a motion, a look, and what never stops: breath,
// a slow sway, blinks, glances.
class Life {
 public:
  explicit Life(unsigned seed = 1, const Values& bearing = {});

  void express(const Expression& expression);
  void move(const Motion& motion) { motion_ = &motion, moved_ = 0; }
  // Null ends it.
  void look(const Motion* look);
  // Where somebody is who has the attention: to the right and downwards, in degrees.
  void attend(float right, float down) { attends_ = true, right_ = right, down_ = down; }
  void stopAttending() { attends_ = false; }
  void setMouthOpen(float open) { voice_ = open; }
  void showExtra(bool shown) { extra_ = shown; }

  // Another expression and motion than the last time.
  const Acting::Answer* answer();

  void step(float seconds);
  const Values& values() const { return shown_; }
  bool isMoving() const { return motion_ != nullptr; }

 private:
  void blink(float seconds);
  void glance(float seconds);
  void idle(float seconds);
  Values expressed() const;
  float between(float least, float most) { return std::uniform_real_distribution(least, most)(random_); }

  std::minstd_rand random_;
  Values bearing_;
  Values before_, target_;  // the expression that went, the one that is there
  float since_ = 10;        // seconds since it changed
  const Motion *motion_ = nullptr, *idle_ = nullptr, *lastIdle_ = nullptr, *look_ = nullptr;
  float moved_ = 0, idled_ = 0;
  Values lookBefore_;
  float looked_ = 10;
  const Acting::Answer* lastAnswer_ = nullptr;

  bool attends_ = false;
  float right_ = 0, down_ = 0;          // where the attention is
  float eyesRight_ = 0, eyesDown_ = 0;  // where the eyes are, in degrees; they lead
  float headRight_ = 0, headDown_ = 0;  // and the head follows
  float headSpeedRight_ = 0, headSpeedDown_ = 0;
  float glanceX_ = 0, glanceY_ = 0, untilGlance_ = 1;
  float untilBlink_ = 2, blinked_ = 1;  // seconds until the next one, and since the last began
  float untilIdle_ = 4, time_ = 0;
  float voice_ = 0, talks_ = 0;
  bool extra_ = true;
  Values shown_;
};

}  // namespace QRVFW::Living
