#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "harmony.h"
#include "song.h"
#include "words.h"

namespace music {

// A note as it stands in a section.
struct Tone {
  double beat, length;
  int pitch;
  float loudness;
  std::string syllable;
  bool breath = false;
};
using Tune = std::vector<Tone>;

struct Section {
  int beats;                                      // in a bar
  std::vector<std::vector<std::string>> grooves;  // for each bar
  std::vector<std::vector<Chord>> chords;
  std::map<std::string, Tune> tunes;

  double length() const { return beats * static_cast<double>(chords.size()); }
  const Chord& chordAt(double beat) const;
};

// The grooves and sections of a song, as lines. A section is read when it is played first.
class Sections {
 public:
  // `at` is told which line is being read.
  Sections(const std::map<std::string, Instrument>& instruments, std::string& at)
      : instruments_(instruments), at_(at) {}
  std::map<std::string, std::vector<Line>> grooves, written;

  const Section& get(const std::string& name);

 private:
  void readPlan(Section& section, const Line& line);
  void readTune(const Section& section, Tune& tune, const std::vector<std::string>& how,
                const std::vector<std::string>& notes);
  Tune tuneOf(const Section& here, const std::string& name);
  static void readNotes(const Section& section, Tune& tune, const std::vector<std::string>& words,
                        double beat, int up, float gain);

  const std::map<std::string, Instrument>& instruments_;
  std::string& at_;
  std::map<std::string, Section> read_;
  std::set<std::string> reading_;
};

}  // namespace music
