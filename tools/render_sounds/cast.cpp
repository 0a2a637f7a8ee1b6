/*
 * Reads the cast from text, line by line: the first word says whether a line describes a speaker
 * or a reading, and a line that is neither is refused. Blank lines and those that begin with "#"
 * are skipped.
 */
#include "cast.h"

#include <sstream>

#include "words.h"

namespace music {

// Expects the keyword and the speaker's name in front, so the pairs of property and number start
// at word 2. "speaker a1 pace 6.5" sets `pace` and leaves the rest at their defaults.
static Speaker speakerOf(const std::vector<std::string>& words) {
  static const std::map<std::string, float Speaker::*> numbers = {{"pitch", &Speaker::pitch},
                                                                  {"mouth", &Speaker::mouth},
                                                                  {"pace", &Speaker::pace},
                                                                  {"lively", &Speaker::lively},
                                                                  {"air", &Speaker::air}};
  Speaker speaker;
  for (std::size_t i = 2; i < words.size(); i += 2) {
    auto number = numbers.find(words[i]);
    // `refuse` must not return: the lines below use `number` and the word after it unchecked.
    if (number == numbers.end() || i + 1 == words.size()) refuse(words[i] + " isn't understood");
    speaker.*number->second = static_cast<float>(numberIn(words[i + 1]));
  }
  return speaker;
}

Cast Cast::read(std::string_view text) {
  Cast cast;
  std::istringstream lines{std::string(text)};
  for (std::string line; std::getline(lines, line);) {
    auto words = wordsOf(line);
    if (words.empty() || line.starts_with('#')) continue;
    // A speaker named twice keeps only the last line, which starts from the defaults again.
    if (words[0] == "speaker" && words.size() > 1)
      cast.speakers[words[1]] = speakerOf(words);
    else if (words[0] == "reading" && words.size() > 2)
      cast.readings[words[1]] = {words[2], words.size() > 3 ? static_cast<int>(numberIn(words[3])) : 0};
    else
      refuse("the cast has no place for " + line);
  }
  return cast;
}

}  // namespace music
