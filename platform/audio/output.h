#pragma once

#include <filesystem>

namespace platform {

class Voice;

// Where all sound goes: the speakers or, with a stepped clock and on machines without a sound device, a
// silent output on which time passes with the frames.
class Output {
 public:
  // Opens it for its first voice; false when even the silent one can't be had.
  static bool join(Voice& voice);
  static void leave(Voice& voice);
  // Lets the time of one frame pass. Takes the voices along to another output when the device has gone or the
  // clock has changed.
  static void step();
  // The loudest moment of the last frame, from 0 to 1. Known on the silent output only.
  static float heard();
  // From now on writes what it plays into a WAV file, until the program ends. The silent output only.
  static void record(const std::filesystem::path& file);
};

}  // namespace platform
