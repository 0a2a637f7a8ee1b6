/*
 * Reads shows that are written as plain lines of text and turns them into timelines. `describe`
 * knows such a page by its first word, reads the file shared by its sort and then the page into
 * the same `Show`, and returns what `timeline` makes of it. So the page can use what the shared
 * file defines, and replace its forms, aims and sections. Faults are thrown as exceptions, get
 * their line number in `read` and end up in the log.
 */
#include "platform/timeline/show.h"

#include <cstdlib>

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/templates/templates.h"
#include "platform/values/strings.h"

namespace platform {
namespace {

// How a page begins, and the file with what all of its sort share.
constexpr std::pair<std::string_view, const char*> kSorts[] = {{"show ", "common.txt"},
                                                               {"film ", "films.txt"}};

std::vector<std::string> wordsOf(std::string_view text) {
  std::vector<std::string> words;
  // Several blanks in a row give empty parts, which are dropped.
  for (std::string_view word : split(text, ' '))
    if (!trim(word).empty()) words.emplace_back(trim(word));
  return words;
}

double number(std::string_view text) {
  // `strtod` needs a zero at the end, which a view doesn't promise.
  std::string copy(text);
  char* end = nullptr;
  double value = std::strtod(copy.c_str(), &end);
  // The whole word has to be a number, so "12x" is refused. `strtod` also accepts "inf" and "nan",
  // which the last check keeps out.
  if (copy.empty() || *end || !std::isfinite(value))
    throw std::runtime_error("\"" + copy + "\" is no number");
  return value;
}

double positive(std::string_view text) {
  double value = number(text);
  if (value <= 0) throw std::runtime_error("\"" + std::string(text) + "\" has to be more than 0");
  return value;
}

// "row say Subtitle <SubtitleClip text="{word}"/>"
void readOwnKind(std::string_view line, std::map<std::string, Show::OwnKind>& own) {
  std::size_t clip = line.find('<');
  std::vector<std::string> words = wordsOf(line.substr(0, clip));
  if (clip == std::string_view::npos || words.size() != 3 || !line.ends_with("/>"))
    throw std::runtime_error("a kind of row needs a name, a track and a clip");
  // A later line with the same name replaces the earlier one. `readRow` looks here while reading,
  // so a kind has to be defined above the rows that use it.
  own[words[1]] = {words[2], std::string(line.substr(clip))};
}

// "wide", "wide*2", "twist/2"
Show::Word readWord(const std::string& text) {
  std::size_t sign = text.find_last_of("*/");
  if (sign == std::string::npos || sign + 1 == text.size()) return {text};  // a flash may end with "/"
  // "wide*2" gives 2 and "twist/2" gives 0.5. As `positive` refuses 0, the division is always
  // possible.
  auto count = static_cast<float>(positive(text.substr(sign + 1)));
  return {text.substr(0, sign), text[sign] == '*' ? count : 1 / count};
}

// A kind of the page's own has one word, whatever it holds.
Show::Row readRow(std::string_view line, std::size_t colon, const std::map<std::string, Show::OwnKind>& own) {
  Show::Row row;
  row.whom = wordsOf(line.substr(0, colon));
  if (row.whom.empty()) throw std::runtime_error("a row needs a name");
  // The first word is the kind and the others are names, so it is taken out of the list once it
  // has been read.
  row.kind = row.whom.front() == "act" ? "dance" : row.whom.front();
  row.whom.erase(row.whom.begin());
  if (own.contains(row.kind)) {
    row.words.push_back({std::string(trim(line.substr(colon + 1)))});
    return row;
  }
  // A "|" on its own only divides the row for the reader's eye. A row with nothing else counts as
  // empty.
  for (auto& word : wordsOf(line.substr(colon + 1)))
    if (word != "|") row.words.push_back(readWord(word));
  if (row.words.empty()) throw std::runtime_error("the row is empty");
  return row;
}

// Nothing means that the text is no show and an empty string that it is one with a fault, which
// has been logged.
std::optional<std::string> describe(const std::string& name, std::string_view bytes) {
  auto* sort = std::ranges::find_if(kSorts, [&](auto& each) { return bytes.starts_with(each.first); });
  if (sort == std::end(kSorts)) return {};
  try {
    Show show;
    // Comes first, so that the page has the last word. Without a shared file the page is read
    // alone.
    if (auto common = Files::read(Folders::content() / "shows" / sort->second)) show.read(*common);
    show.read(bytes);
    return show.timeline();
  } catch (const std::exception& fault) {
    Log::error("The show " + name + " can't be read: " + fault.what());
    return "";
  }
}
const bool kAnswers = (Templates::describers().push_back(describe), true);

}  // namespace

void Show::read(std::string_view text) {
  // Rows above the first section go to `always`. Each text starts that way, whatever section the
  // one before ended with.
  Section* section = nullptr;
  int number = 0;
  for (std::string_view line : split(text, '\n')) {
    // Blank lines and remarks count too, so the number matches what an editor shows.
    ++number;
    line = trim(line);
    if (line.empty() || line.starts_with("#")) continue;
    try {
      if (line.starts_with("<")) {
        xml.emplace_back(line);
        continue;
      }
      // Has to be asked before the colon is looked for, since the clip's text may contain one. The
      // same goes for titles.
      if (line.starts_with("row ")) {
        readOwnKind(line, own);
        continue;
      }
      bool isTitle = std::ranges::any_of(kSorts, [&](auto& each) { return line.starts_with(each.first); });
      if (isTitle) continue;
      // The first colon divides the row, so its text may hold more of them.
      if (std::size_t colon = line.find(':'); colon != std::string_view::npos) {
        Row row = readRow(line, colon, own);
        row.line = number;
        (section ? section->rows : always).push_back(std::move(row));
        continue;
      }
      std::vector<std::string> words = wordsOf(line);
      // Turns a missing word into a fault with a line number instead of reading past the end.
      auto word = [&](std::size_t index) -> const std::string& {
        if (index >= words.size()) throw std::runtime_error("something is missing");
        return words[index];
      };
      if (words[0] == "tempo") {
        std::size_t sign = word(1).find('/');
        double tempo = positive(word(1).substr(0, sign));
        if (sign != std::string::npos) tempo /= positive(word(1).substr(sign + 1));
        if (words.size() > 2) beats = static_cast<int>(positive(word(2)));
        // Seconds in a bar: "tempo 120 4" gives 60 / 120 * 4 = 2. With "120/2" the tempo is 60.
        // Without a second number the beats stay as they were.
        bar = 60 / tempo * beats;
      } else if (words[0] == "stills") {
        stills = true;
      } else if (words[0] == "tracks") {
        dancers = word(1), mainCamera = word(2);
      } else if (words[0] == "form") {
        std::vector<Vec2>& places = forms[word(1)];
        // A form that is given again starts empty. Its numbers come in pairs, and an odd one at
        // the end is a fault.
        places.clear();
        for (std::size_t i = 2; i < words.size(); i += 2)
          places.emplace_back(static_cast<float>(platform::number(word(i))),
                              static_cast<float>(platform::number(word(i + 1))));
      } else if (words[0] == "aim") {
        std::vector<float>& aim = aims[word(1)];
        aim.clear();
        // Exactly five numbers are read; fewer are a fault.
        for (std::size_t i = 2; i < 7; ++i) aim.push_back(static_cast<float>(platform::number(word(i))));
      } else if (words[0] == "section") {
        // The rows that follow belong to this section until the next one. Giving it again drops
        // the rows it had, also those from the shared file.
        section = &sections[word(1)];
        *section = {static_cast<float>(positive(word(2))),
                    words.size() > 3 ? static_cast<int>(positive(word(3))) : 0,
                    {}};
      } else if (words[0] == "song") {
        song.assign(words.begin() + 1, words.end());
      } else {
        throw std::runtime_error("\"" + words[0] + "\" isn't known");
      }
    } catch (const std::runtime_error& fault) {
      throw std::runtime_error("line " + std::to_string(number) + ": " + fault.what());
    }
  }
}

}  // namespace platform
