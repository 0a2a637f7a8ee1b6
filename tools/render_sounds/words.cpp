/*
 * Small helpers that cut text into words, numbers and halves, and refuse by throwing.
 */
#include "words.h"

#include <iterator>
#include <sstream>

namespace music {

void refuse(const std::string& why) { throw std::runtime_error(why); }

std::vector<std::string> wordsOf(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

// The whole text must be the number: `12x` is refused because only two of its three characters are
// used. What `stod` throws, also for a number out of range, leaves `used` at 0 and ends in the
// same refusal.
double numberIn(const std::string& text) {
  std::size_t used = 0;
  double value = 0;
  try {
    value = std::stod(text, &used);
  } catch (const std::logic_error&) {
  }
  if (used == 0 || used < text.size()) refuse("no number: " + text);
  return value;
}

// The number is read before the word is cut, so a refusal leaves the word whole.
std::optional<double> takeAfter(std::string& word, char mark) {
  std::size_t at = word.find(mark);
  if (at == std::string::npos) return {};
  double value = numberIn(word.substr(at + 1));
  word.resize(at);
  return value;
}

// A colon counts only before a space or at the very end, so `a:b` stays whole. The second part
// keeps its leading space.
std::pair<std::string, std::string> cutAtColon(const std::string& text) {
  std::size_t colon = text.find(": ");
  if (colon == std::string::npos && text.ends_with(':')) colon = text.size() - 1;
  if (colon == std::string::npos) return {text, {}};
  return {text.substr(0, colon), text.substr(colon + 1)};
}

}  // namespace music
