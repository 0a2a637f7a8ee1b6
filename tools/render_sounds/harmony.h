#pragma once

#include <string_view>
#include <vector>

namespace music {

// "f#4" is 66, "eb4" 63.
int pitchOf(std::string_view name);

// A chord symbol: "Am7", "D7sus4", "G/B".
class Chord {
 public:
  explicit Chord(std::string_view name);
  // What a step of a groove plays, laid from the lowest note upwards: x the whole chord, o softly, p its root
  // and fifth, 3 5 7 9 one note of it, 1 and 8 the bass.
  std::vector<int> notes(int low, char step = 'x') const;
  // The nearest note of the chord that leaves a third or more.
  int below(int pitch) const;

 private:
  int root_, bass_;
  std::vector<int> tones_;
};

}  // namespace music
