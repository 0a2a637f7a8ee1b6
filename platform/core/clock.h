#pragma once

#include <atomic>
#include <cstdint>

namespace platform {

// The three clocks of the game. Scaled time drives play, unscaled time what must go on while play is
// slowed or sped up, and real time measures how long something truly took.
class Clock {
 public:
  static float delta() { return delta_; }  // scaled seconds of this frame
  static float unscaledDelta() { return unscaledDelta_; }
  static double time() { return time_; }  // scaled seconds since the start
  static double unscaledTime() { return unscaledTime_; }
  static std::int64_t frame() { return frame_; }
  static float scale() { return scale_; }
  static void setScale(float scale) { scale_ = scale; }
  // Frames a second that the window aims at.
  static int targetFrameRate() { return targetFrameRate_; }
  static void setTargetFrameRate(int rate) { targetFrameRate_ = rate; }

  // Seconds since the start that pass also between frames, and while the device sleeps.
  static double real();
  // From now on real time passes only with the frames, as in tests and headless runs.
  static void stepReal(bool stepped) { stepped_ = stepped; }
  static bool stepped() { return stepped_; }

  // The loop calls it once a frame.
  static void advance(float seconds);
  static void reset();

 private:
  static inline float delta_ = 0, unscaledDelta_ = 0, scale_ = 1;
  static inline double time_ = 0;
  static inline std::int64_t frame_ = 0;
  static inline int targetFrameRate_ = 30;
  // Workers and the local server ask for these, too.
  static inline std::atomic<double> unscaledTime_ = 0;
  static inline std::atomic<bool> stepped_ = false;
};

}  // namespace platform
