/*
 * Gathers what each idol says from a folder of XML files and writes it into sheets of speech.
 * `idolLines` builds the table, and `inOwnWords` uses it to turn each line without a speaker into
 * one line per idol.
 */
#include "idol_lines.h"

#include <pugixml.hpp>
#include <regex>
#include <sstream>

#include "words.h"

namespace music {

IdolLines idolLines(const std::filesystem::path& idols) {
  IdolLines all;
  for (auto& entry : std::filesystem::directory_iterator(idols)) {
    if (entry.path().extension() != ".xml") continue;
    pugi::xml_document document;
    if (auto result = document.load_file(entry.path().c_str()); !result)
      refuse(entry.path().string() + ": " + result.description());
    auto& own = all[entry.path().stem()];
    for (auto line : document.document_element().children("say")) {
      // A sheet has one entry to a line, so a line break within the words would cut them off.
      std::string& words = own[line.attribute("when").value()] = line.text().get();
      std::ranges::replace(words, '\n', ' ');
    }
  }
  return all;
}

std::string inOwnWords(const std::string& sheet, const IdolLines& idols) {
  static const std::regex kForAll(R"(say (\d+)(?:\+(\d+))? (\S+): (?:\{(\w+)\}|(.*)))");
  std::string all;
  std::istringstream lines(sheet);
  for (std::string line; std::getline(lines, line);) {
    std::smatch found;
    if (!std::regex_match(line, found, kForAll)) {
      // A line that names its speaker has a space before its colon and doesn't match; it stays as
      // it is. Whatever isn't speech is dropped.
      if (line.starts_with("say ")) all += '\n' + line;
      continue;
    }
    // The ids go up by the step in the order of the idols' names: "say 1+4" gives two idols 1 and
    // 5.
    int id = std::stoi(found[1]), step = found[2].matched ? std::stoi(found[2]) : 1;
    for (auto& [idol, own] : idols) {
      std::string cue = found[3], words = found[5];
      if (std::size_t star = cue.find('*'); star != cue.npos) cue.replace(star, 1, idol);
      if (found[4].matched) {
        auto said = own.find(found[4]);
        if (said == own.end()) refuse(idol + " has no words for " + found[4].str());
        words = said->second;
      }
      all += "\nsay " + std::to_string(id) + ' ' + cue + " by " + idol + ": " + words;
      id += step;
    }
  }
  return all;
}

}  // namespace music
