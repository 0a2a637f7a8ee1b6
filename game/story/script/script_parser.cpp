/*
 * Turns the text of a story script into blocks of lines and a list of tags that name blocks by
 * number. A text is cut into lines, each line into cells, and a line whose first cell is empty
 * closes the open block. Tabs and commas share these steps but differ in how they treat `end`, a
 * repeated tag and the last block. Cells stay text until someone asks a line for a number.
 */
#include "game/story/script/script_parser.h"

#include <charconv>

#include "platform/values/strings.h"

namespace Vexa::Scenes::Drama {

namespace {

// The whole cell has to be the number: "2x" gives none, as the reading stops before the x.
// from_chars knows no leading plus, so it is stepped over first.
template <class T>
std::optional<T> numberIn(const std::string& cell) {
  T value{};
  const char *from = cell.data(), *end = from + cell.size();
  if (from != end && *from == '+') ++from;
  auto [read, error] = std::from_chars(from, end, value);
  if (cell.empty() || error != std::errc() || read != end) return {};
  return value;
}

// The views point into the text, which must outlive them. A text that ends with a line end yields
// one more, empty line: "b\n" gives "b" and "".
std::vector<std::string_view> linesOf(std::string_view text) {
  std::string_view end = ScriptParser::GetLF_or_CRLF(text);
  std::vector<std::string_view> lines;
  for (std::size_t at; (at = text.find(end)) != text.npos; text.remove_prefix(at + end.size()))
    lines.push_back(text.substr(0, at));
  lines.push_back(text);
  return lines;
}

// Writers write "Voice_A1_01"; files and cue sheets have small letters. Folders that the game brings along
// keep theirs.
void makeVoiceFindable(std::string& sheet) {
  // Without a slash rfind() gives npos, and adding 1 wraps it to 0, so the whole name is made
  // small.
  auto name = sheet.rfind('/') + 1;
  sheet.replace(name, sheet.npos, platform::lowerCase(sheet.substr(name)));
}

ScriptLine lineOf(std::string_view text, char separator) {
  auto parts = platform::split(text, separator);
  std::vector<std::string> cells(parts.begin(), parts.end());
  // The extra cell gives even a bare "voice" a second cell to work on.
  cells.emplace_back();
  if (cells.size() > 1 &&
      (platform::equalIgnoringCase(cells[0], "voice") || platform::equalIgnoringCase(cells[0], "voiceload")))
    makeVoiceFindable(cells[1]);
  return cells;
}

}  // namespace

// ---------------------------------------------------------------- a line

const std::string& ScriptLine::operator[](std::size_t index) const {
  // Static, because a reference to it is handed out.
  static const std::string kNone;
  return index < cells_.size() ? cells_[index] : kNone;
}

bool ScriptLine::is(std::size_t index, std::string_view word) const {
  return platform::equalIgnoringCase((*this)[index], word);
}

std::optional<float> ScriptLine::number(std::size_t index) const {
  auto value = numberIn<float>((*this)[index]);
  // from_chars also takes "inf" and "nan", which are no use as a number here.
  return value && std::isfinite(*value) ? value : std::nullopt;
}
std::optional<int> ScriptLine::integer(std::size_t index) const { return numberIn<int>((*this)[index]); }

std::vector<std::string> ScriptLine::filledFrom(std::size_t index) const {
  std::vector<std::string> filled;
  for (; index < cells_.size(); ++index)
    if (!cells_[index].empty()) filled.push_back(cells_[index]);
  return filled;
}

// ---------------------------------------------------------------- a text

std::string_view ScriptParser::GetLF_or_CRLF(std::string_view text) {
  // A single CRLF anywhere decides for the whole text; a lone LF then stays inside its cell.
  return text.find("\r\n") == text.npos ? "\n" : "\r\n";
}

Script ScriptParser::Parse(const std::string& text, SCRIPTDATATYPE type) {
  return type == SCRIPTDATATYPE::_TSV ? ParseTSV(text) : ParseCSV(text);
}

// Each further blank line closes an empty block, and these count: in "a\n\n\nb" the b is in block
// 2.
Script ScriptParser::ParseTSV(const std::string& text) {
  Script script;
  ScriptBlock open;
  for (auto written : linesOf(text)) {
    ScriptLine line = lineOf(written, '\t');
    if (line[0].empty())
      script.sceneData.push_back(std::exchange(open, {}));
    else if (line.is("tag"))
      script.sceneTagList.try_emplace(line[1], script.scene_max());
    else if (line.is("end"))
      return script;  // the open block isn't played either
    else
      open.push_back(std::move(line));
  }
  if (!open.empty()) script.sceneData.push_back(std::move(open));
  return script;
}

// Commas know no `end`, and their last block counts even when it is empty.
Script ScriptParser::ParseCSV(const std::string& text) {
  Script script;
  ScriptBlock open;
  for (auto written : linesOf(text)) {
    ScriptLine line = lineOf(written, ',');
    if (line[0].empty()) {
      script.sceneData.push_back(std::exchange(open, {}));
    } else if (line.is("tag")) {
      // Unlike with tabs, a repeated tag throws.
      if (!script.sceneTagList.try_emplace(line[1], script.scene_max()).second)
        throw std::invalid_argument("a script has the tag \"" + line[1] + "\" twice");
    } else {
      open.push_back(std::move(line));
    }
  }
  script.sceneData.push_back(std::move(open));
  return script;
}

}  // namespace Vexa::Scenes::Drama
