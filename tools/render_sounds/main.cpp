// Renders the text scores of a folder to the cue sheets that the game plays:
//   render_sounds content/sound OUTPUT_FOLDER
// Leaves alone what hasn't changed, and removes the sheets of scores that have gone.

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "platform/audio/score/sheet_writer.h"

namespace fs = std::filesystem;

int main(int count, char** words) {
  if (count != 3) {
    std::fprintf(stderr, "usage: render_sounds SCORES OUTPUT_FOLDER\n");
    return 2;
  }
  const fs::path scores = words[1], output = words[2];
  int failed = 0;
  try {
    fs::create_directories(output);
    for (auto& entry : fs::directory_iterator(scores)) {
      if (entry.path().extension() != ".score") continue;
      std::ostringstream text;
      text << std::ifstream(entry.path()).rdbuf();
      std::string name = entry.path().stem();
      try {
        if (!platform::isUpToDate(text.str(), name, output)) platform::writeSheet(text.str(), name, output);
      } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", entry.path().c_str(), error.what());
        ++failed;
      }
    }
    std::vector<fs::path> left;
    for (auto& entry : fs::directory_iterator(output)) {
      std::string ending = entry.path().extension();
      if ((ending == ".acb" || ending == ".awb") &&
          !fs::exists(scores / entry.path().stem().concat(".score")))
        left.push_back(entry.path());
    }
    for (auto& file : left) fs::remove(file);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
  return failed > 0;
}
