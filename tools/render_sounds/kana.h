#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace music {

// One beat of Japanese speech.
struct Mora {
  // As singers know them; "-" goes on with the vowel before, none is a stopped breath (っ).
  std::string syllable;
  float height = 0;        // of the voice, from 0 to 1
  bool whispered = false;  // the vowel has no voice: です
};

// Throws std::runtime_error for what isn't kana. "’" stands behind a vowel without a voice.
std::vector<Mora> morasOf(std::string_view kana);

bool breathes(const std::string& syllable);  // there is no voice in its consonant

}  // namespace music
