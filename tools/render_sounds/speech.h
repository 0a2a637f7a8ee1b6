#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/audio/score/sheet_writer.h"

namespace music {

// How somebody speaks.
struct Speaker {
  float pitch = 60;  // semitones
  float mouth = 1;   // its size: smaller mouths sound brighter
  float pace = 7;    // syllables a second
  float lively = 4;  // semitones that the voice moves
};

using Cast = std::map<std::string, Speaker>;

// From lines like: speaker a1 pitch 60 mouth 1 pace 6.5 lively 3
Cast readCast(std::string_view cast);

// Syllables, with "," for a breath and "?" after a question. Throws std::runtime_error for what nobody can
// say.
platform::Rendered speak(const Speaker& speaker, std::string_view syllables);

// What is said in a sheet, from lines like these; * stands for each idol of the cast, or for `idol` alone.
//   say 0 hello by a1: o ha yo o
//   say 1+4 hello_*: o ha yo o        ids 1, 5, 9 ...
//     a2: ya ho o                     but this one says it so
std::vector<platform::RenderedCue> speakAll(std::string_view text, const Cast& cast, const std::string& idol);

}  // namespace music
