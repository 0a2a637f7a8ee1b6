#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "cast.h"

namespace music {

// An instrument of the sound font, or singers.
struct Instrument {
  std::string font, doubled;  // bank and program; played once more, on the other side, by `doubled`
  int voices = 0;
  float spread = 7;  // cents between the singers
  int key = 0;       // of a drum, which has one tone only
  int low = 55;      // chords are laid from here upwards
  float strum = 0;   // seconds between the strings
  float level = 0;   // decibels beside the singers
  float pan = 0, room = 0.15f, squeeze = 0, drive = 0, duck = 0;
  std::vector<float> eq;
};

struct Note {
  double start, length;  // seconds
  float pitch;           // semitones, 69 is a4
  float loudness;
  std::string syllable;
  bool breath = false;  // begins a phrase, before which singers may breathe
};

std::uint64_t digestOf(std::string_view bytes);

// A piece of music, ready to be played. The language is explained in content/sound/README.md.
struct Song {
  struct Part {
    std::string name;
    double start;  // seconds
    float level, levelAtEnd;
  };

  // The band's instruments and grooves stand in a text of their own. Throws std::runtime_error with the line
  // that isn't understood.
  static Song read(std::string_view text, std::string_view band, const Cast& cast = {});
  // The same for songs that sound the same.
  std::uint64_t digest() const;

  float loudness = -16, room = 1.6f;
  std::vector<Speaker> singers{{}};  // the first of them sings alone
  std::map<std::string, Instrument> instruments;
  std::map<std::string, std::vector<Note>> notes;  // by instrument
  std::vector<Part> parts;
  double end = 0;
  double loopStart = -1;  // from here to the end it repeats
};

}  // namespace music
