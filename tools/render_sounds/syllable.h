#pragma once

#include <array>
#include <string>

namespace music {

// What makes a vowel: hertz and decibels of its resonances.
struct Resonance {
  float hertz, decibels;
};
using Mouth = std::array<Resonance, 4>;

// What makes a consonant: its noise, how much of the voice stays on before the vowel, and where tongue and
// lips stand (0: where the vowel has them).
struct Consonant {
  float hertz = 0, seconds = 0, strength = 0;
  float voiced = 0.35f;
  char mouth = 0;
};

struct Syllable {
  Consonant consonant;
  const Mouth *vowel, *place;  // `place` is that of the consonant, or none
  bool held;                   // goes on with the vowel before
  bool whispered;              // the vowel has no voice
};

// "ka", "sho", "n"; "su'" is whispered. Throws std::runtime_error for what nobody can sing.
Syllable syllableOf(std::string word);

}  // namespace music
