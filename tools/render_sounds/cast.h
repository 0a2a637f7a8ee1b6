#pragma once

#include <map>
#include <string>
#include <string_view>

namespace music {

// How somebody sounds, speaking and singing.
struct Speaker {
  float pitch = 60;  // semitones; whoever is below 54 sings an octave lower
  float mouth = 1;   // its size: smaller mouths sound brighter
  float pace = 7;    // syllables a second
  float lively = 4;  // semitones that the voice moves
  float air = 1;     // how much breath is in the voice
};

using Speakers = std::map<std::string, Speaker>;

// Lines of content/sound/cast.score:
//   speaker a1 pitch 60 mouth 1 pace 6.5 lively 3
//   reading 燈吾 とうご 1
struct Cast {
  Speakers speakers;
  // How names are read, which no dictionary knows: kana, and the syllable after which the voice falls (0:
  // none).
  struct Reading {
    std::string kana;
    int fall = 0;
  };
  std::map<std::string, Reading> readings;

  static Cast read(std::string_view text);
};

}  // namespace music
