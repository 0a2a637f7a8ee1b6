// Renders the text scores of a folder to the cue sheets that the game plays:
//   render_sounds content/sound OUTPUT_FOLDER
// Leaves alone what hasn't changed, and removes the sheets of scores that have gone.

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "platform/audio/score/sheet_writer.h"

namespace fs = std::filesystem;

namespace {

struct Sheet {
  std::string name, text;
};

// A score makes the sheet of its own name, or one for each line "sheet NAME": what stands above the first of
// them belongs to all. Lines of other sheets are left empty, so that errors tell the right line.
std::vector<Sheet> sheetsOf(const fs::path& score) {
  std::vector<Sheet> sheets;
  std::vector<std::pair<std::string, std::size_t>> lines;  // with the number of their sheet, 0 for all
  std::ifstream file(score);
  for (std::string line; std::getline(file, line);) {
    if (line.starts_with("sheet ")) {
      sheets.push_back({line.substr(6), {}});
      line.clear();
    }
    lines.emplace_back(line, sheets.size());
  }
  if (sheets.empty()) sheets.push_back({score.stem(), {}});
  for (std::size_t i = 0; i < sheets.size(); ++i)
    for (auto& [line, sheet] : lines) sheets[i].text += (sheet == 0 || sheet == i + 1 ? line : "") + '\n';
  return sheets;
}

}  // namespace

int main(int count, char** words) {
  if (count != 3) {
    std::fprintf(stderr, "usage: render_sounds SCORES OUTPUT_FOLDER\n");
    return 2;
  }
  const fs::path scores = words[1], output = words[2];
  int failed = 0;
  try {
    fs::create_directories(output);
    std::set<fs::path> made;
    for (auto& entry : fs::recursive_directory_iterator(scores)) {
      if (entry.path().extension() != ".score") continue;
      fs::path folder = (output / entry.path().lexically_relative(scores)).parent_path();
      for (auto& [name, text] : sheetsOf(entry.path())) {
        made.insert(folder / name);
        try {
          if (!platform::isUpToDate(text, name, folder)) platform::writeSheet(text, name, folder);
        } catch (const std::exception& error) {
          std::fprintf(stderr, "%s: %s\n", entry.path().c_str(), error.what());
          ++failed;
        }
      }
    }
    std::vector<fs::path> left;
    for (auto& entry : fs::recursive_directory_iterator(output)) {
      fs::path sheet = entry.path(), ending = sheet.extension();
      if ((ending == ".acb" || ending == ".awb") && !made.contains(sheet.replace_extension()))
        left.push_back(entry.path());
    }
    for (auto& file : left) fs::remove(file);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
  return failed > 0;
}
