/*
 * Reads a text table of cues into a CueSheet and answers lookups by id and by name. The text ends
 * where the mark of a wave bank begins; what follows is opened as a bank, and then the separate
 * bank file, if one is given. Each line goes through readLine, which starts a cue or adds to the
 * last one, and the waves it names come from Waves. Trouble on the way is thrown, and read turns
 * it into one log line and a null result.
 */
#include "platform/audio/cue_sheet.h"

#include <sstream>

#include "platform/audio/wave_bank.h"
#include "platform/core/enum_names.h"
#include "platform/core/log.h"
#include "platform/files/files.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

// Changes ASCII letters alone and leaves other bytes, such as those of UTF-8, as they are. Index
// and lookup both use it, so they agree.
std::string lower(std::string_view text) {
  std::string result(text);
  for (char& letter : result)
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  return result;
}

// Finds each wave of a sheet once.
class Waves {
 public:
  Waves(const fs::path& table, const fs::path& bankFile, const Bytes& rest, bool inMemory)
      : folder_(table.parent_path()), inMemory_(inMemory) {
    // Comes first in banks_, so its waves win over those of the same name in the bank file.
    if (rest.size() > 0) open(rest, table);
    if (bankFile.empty()) return;
    auto bytes = Bytes::ofFile(bankFile);
    if (!bytes) throw std::runtime_error("no wave bank " + bankFile.string());
    open(inMemory ? Bytes::ofMemory(bytes->readAll()) : *bytes, bankFile);
  }

  std::shared_ptr<Wave> find(const std::string& name) {
    // Cues and choices that name the same wave share one Wave object.
    auto& wave = found_[name];
    if (!wave) wave = std::make_shared<Wave>(name, bytesOf(name));
    return wave;
  }

 private:
  void open(const Bytes& bytes, const fs::path& file) {
    auto bank = WaveBank::open(bytes);
    if (!bank) throw std::runtime_error("damaged wave bank in " + file.string());
    banks_.push_back(std::move(*bank));
  }
  Bytes bytesOf(const std::string& name) const {
    for (auto& bank : banks_)
      if (auto* bytes = bank.find(name)) return *bytes;
    // Loose files come last. The name is text from the table, so it is checked before it becomes
    // part of a path.
    if (Files::isSafeName(name))
      for (const char* ending : {".ogg", ".flac", ".wav"})
        if (auto bytes = Bytes::ofFile(folder_ / (name + ending)))
          return inMemory_ ? Bytes::ofMemory(bytes->readAll()) : *bytes;
    throw std::runtime_error("no wave " + name);
  }

  fs::path folder_;
  bool inMemory_;
  std::vector<WaveBank> banks_;
  std::map<std::string, std::shared_ptr<Wave>> found_;
};

template <class T>
T take(std::istream& words) {
  T value{};
  if (!(words >> value)) throw std::runtime_error("a value is missing or wrong");
  return value;
}

Cue readCue(std::istream& words, Waves& waves) {
  Cue cue;
  cue.id = take<int>(words);
  cue.name = take<std::string>(words);
  cue.category = take<std::string>(words);
  cue.wave = waves.find(take<std::string>(words));
  for (std::string option; words >> option;) {
    // For "volume=0.8" equals is 6, the value "0.8" and the option "volume". Without an equals
    // sign the value is empty, and take throws.
    std::size_t equals = std::min(option.find('='), option.size());
    std::istringstream value(option.substr(std::min(equals + 1, option.size())));
    option.resize(equals);
    if (option == "volume") {
      cue.volume = take<float>(value);
    } else if (option == "loop") {
      LoopPoints loop;
      loop.begin = take<std::int64_t>(value);
      if (take<char>(value) != '-') throw std::runtime_error("a loop is written BEGIN-END");
      loop.end = take<std::int64_t>(value);
      // An end of 0 passes with any begin that isn't negative; other ends must lie behind the
      // begin.
      if (loop.begin < 0 || (loop.end != 0 && loop.end <= loop.begin))
        throw std::runtime_error("a loop without length");
      cue.loop = loop;
    } else {
      throw std::runtime_error("an option is unknown");
    }
  }
  return cue;
}

void readLine(const std::string& line, std::vector<Cue>& cues, Waves& waves) {
  std::istringstream words(line);
  std::string kind;
  if (!(words >> kind) || kind.starts_with('#')) return;
  if (kind == "cue") {
    cues.push_back(readCue(words, waves));
  } else if (cues.empty()) {
    // Keeps cues.back() below from being called on an empty list.
    throw std::runtime_error("a cue must come first");
  } else if (kind == "control") {
    Cue::Control control;
    control.name = take<std::string>(words);
    auto moves = enumValue<Cue::Control::Moves>(take<std::string>(words));
    if (!moves) throw std::runtime_error("a control moves volume or pitch");
    control.moves = *moves;
    control.from = take<float>(words);
    control.to = take<float>(words);
    cues.back().controls.push_back(std::move(control));
  } else if (kind == "choice") {
    auto selector = take<std::string>(words), label = take<std::string>(words);
    cues.back().choices.push_back({selector, label, waves.find(take<std::string>(words))});
  } else {
    throw std::runtime_error("it begins with no known word");
  }
}

}  // namespace

std::shared_ptr<const CueSheet> CueSheet::read(const std::string& table, const std::string& bank,
                                               bool inMemory) {
  // Stays 0 until the first line is read, so trouble with the files themselves is logged without a
  // line number.
  int number = 0;
  try {
    auto file = Bytes::ofFile(table);
    if (!file) throw std::runtime_error("no such file");
    std::string all = file->readAll();
    // Without the mark find gives npos, which min turns into the whole size: all of it is text and
    // the rest is empty.
    std::size_t textEnd = std::min(all.find(WaveBank::kMark), all.size());
    auto rest = static_cast<std::int64_t>(textEnd);
    Waves waves(table, bank,
                inMemory ? Bytes::ofMemory(all.substr(textEnd)) : file->part(rest, file->size() - rest),
                inMemory);

    auto sheet = std::make_shared<CueSheet>();
    std::istringstream lines(all.substr(0, textEnd));
    for (std::string line; std::getline(lines, line);) {
      ++number;
      readLine(line, sheet->cues_, waves);
    }
    if (sheet->cues_.empty()) throw std::runtime_error("it has no cues");
    for (std::size_t i = 0; i < sheet->cues_.size(); ++i) {
      // emplace keeps an earlier entry, so of two cues with the same id or name the first is
      // found.
      sheet->byId_.emplace(sheet->cues_[i].id, i);
      sheet->byName_.emplace(lower(sheet->cues_[i].name), i);
    }
    // A second pass, so that a cue's own name wins over the name of another cue's wave, wherever
    // they stand in the table.
    for (std::size_t i = 0; i < sheet->cues_.size(); ++i)
      sheet->byName_.emplace(lower(sheet->cues_[i].wave->name()), i);
    return sheet;
  } catch (const std::exception& error) {
    std::string place = number > 0 ? ", line " + std::to_string(number) : "";
    Log::error("The cue sheet " + table + place + " can't be read: " + error.what());
    return nullptr;
  }
}

const Cue* CueSheet::find(int id) const {
  auto cue = byId_.find(id);
  return cue == byId_.end() ? nullptr : &cues_[cue->second];
}

const Cue* CueSheet::find(std::string_view name) const {
  auto cue = byName_.find(lower(name));
  return cue == byName_.end() ? nullptr : &cues_[cue->second];
}

}  // namespace platform
