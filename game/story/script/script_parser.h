#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Vexa::Scenes::Drama {

enum class SCRIPTDATATYPE : std::int32_t { _CSV, _TSV };

// One line of a story script: a command word and its cells. A cell that the line doesn't have reads as empty.
class ScriptLine {
 public:
  ScriptLine() = default;
  ScriptLine(std::vector<std::string> cells) : cells_(std::move(cells)) {}

  const std::string& operator[](std::size_t index) const;
  std::size_t size() const { return cells_.size(); }  // one more than were written: the last is always empty
  // Words are compared ignoring case.
  bool is(std::size_t index, std::string_view word) const;
  bool is(std::string_view word) const { return is(0, word); }
  // None when the cell holds anything but a number.
  std::optional<float> number(std::size_t index) const;
  std::optional<int> integer(std::size_t index) const;
  // Those from a cell on that aren't empty.
  std::vector<std::string> filledFrom(std::size_t index) const;
  friend bool operator==(const ScriptLine&, const ScriptLine&) = default;

 private:
  std::vector<std::string> cells_;
};

// What one tap of the reader moves on.
using ScriptBlock = std::vector<ScriptLine>;

struct Script {
  std::vector<ScriptBlock> sceneData;
  std::map<std::string, int, std::less<>> sceneTagList;  // where a `jump` leads: a block's number
  int scene_max() const { return static_cast<int>(sceneData.size()); }
};

// Reads story scripts; content/scripts/README.md tells how they are written. It never fails: what is wrong
// with a line shows when the line runs.
class ScriptParser {
 public:
  static Script Parse(const std::string& text, SCRIPTDATATYPE type);
  static Script ParseTSV(const std::string& text);
  static Script ParseCSV(const std::string& text);
  // What parts the lines of a text.
  static std::string_view GetLF_or_CRLF(std::string_view text);
};

}  // namespace Vexa::Scenes::Drama
