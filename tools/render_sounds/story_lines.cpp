/*
 * Walks the script folders and turns each voice row into a `say` line of the sheet it names. A
 * `Block` collects rows until an empty line or the file's end and only then writes, so a voice may
 * stand before or after its text. One map of sheets serves all files, so several scripts can add
 * to the same sheet.
 */
#include "story_lines.h"

#include <fstream>
#include <sstream>
#include <vector>

#include "words.h"

namespace music {
namespace {

using Row = std::vector<std::string>;

// Empty cells between tabs are kept, so columns stay in place; an empty one after the last tab is
// dropped.
Row cellsOf(const std::string& line) {
  Row cells;
  std::istringstream stream(line);
  for (std::string cell; std::getline(stream, cell, '\t');) cells.push_back(cell);
  return cells;
}

// At a line's end one breathes.
std::string spoken(std::string text) {
  for (std::size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "、");
  return text;
}

class Block {
 public:
  void add(const Row& row) {
    if (row.size() > 3 && row[0] == "voice") voices_.push_back(row);
    if (row.size() > 3 && row[0] == "text") text_ = spoken(row[3]);
  }
  void end(std::map<std::string, std::string>& sheets) {
    for (const Row& voice : voices_) {
      if (text_.empty()) refuse("a voice without words");
      std::string by;
      for (std::size_t i = 3; i < voice.size() && !voice[i].empty(); ++i)
        by += (i > 3 ? "+" : "") + lower(voice[i]);
      std::string& sheet = sheets[voice[1]];
      // The lines already there give the next id: 0 for the first, 1 for the second, whichever
      // block they came from.
      auto number = std::ranges::count(sheet, '\n');
      sheet += "say " + std::to_string(number) + ' ' + voice[2] + " by " + by + ": " + text_ + '\n';
    }
    *this = {};
  }

 private:
  static std::string lower(std::string text) {
    for (char& letter : text) letter = static_cast<char>(std::tolower(letter));
    return text;
  }
  std::vector<Row> voices_;
  std::string text_;
};

}  // namespace

std::map<std::string, std::string> storyLines(const std::filesystem::path& scripts) {
  std::map<std::string, std::string> sheets;
  for (auto& entry : std::filesystem::recursive_directory_iterator(scripts)) {
    if (entry.path().extension() != ".txt" || entry.path().parent_path() == scripts) continue;
    std::ifstream file(entry.path());
    Block block;
    // Counts the lines that are done. `end` throws at the empty line after a block or at the
    // file's end, so the error names the block's last row, counted from 1.
    int number = 0;
    try {
      for (std::string line; std::getline(file, line); ++number)
        line.empty() ? block.end(sheets) : block.add(cellsOf(line));
      block.end(sheets);
    } catch (const std::exception& error) {
      refuse(entry.path().string() + ", line " + std::to_string(number) + ": " + error.what());
    }
  }
  return sheets;
}

}  // namespace music
