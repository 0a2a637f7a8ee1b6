#pragma once

#include <chrono>

// When frames begin that somebody looks at: at even distances, as many a second as the game wants. One that
// takes longer is followed by the next at once. When a reply has come the next few begin early, since what
// follows from it, often step by step, shouldn't wait.
class Pace {
 public:
  // Sleeps until the next frame begins, and gives the seconds since the last one.
  double next();

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point last_ = Clock::now();
  int early_ = 0;  // frames that still begin early
};
