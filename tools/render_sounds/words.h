#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

// How the texts of songs are taken apart.
namespace music {

struct Line {
  std::string text;
  std::string place;  // for errors
};

// Ends the reading; whoever knows the place adds it.
[[noreturn]] void refuse(const std::string& why);

std::vector<std::string> wordsOf(const std::string& text);
double numberIn(const std::string& text);
// Takes what follows `mark` off the end of a word.
std::optional<double> takeAfter(std::string& word, char mark);
std::pair<std::string, std::string> cutAtColon(const std::string& text);

}  // namespace music
