#pragma once

#include <string>

// What the texts of the server and of the scripts are written with.
struct AdvTextUtil {
  // "\n" written as two characters, "<BR>", "<CR>", "<LF>" and their small forms become line ends.
  static std::string ReplaceLineBreak(std::string text);
};
