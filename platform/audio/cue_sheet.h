#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/audio/wave.h"

namespace platform {

// One sound that can be asked for by its id or its name.
struct Cue {
  // What a control parameter from 0 to 1 moves, and how far.
  struct Control {
    enum class Moves { volume, pitch };
    std::string name;
    Moves moves = Moves::volume;
    float from = 0, to = 1;
  };
  // The wave to play in place of the usual one while the selector has this label.
  struct Choice {
    std::string selector, label;
    std::shared_ptr<Wave> wave;
  };

  int id = 0;
  std::string name, category;
  std::shared_ptr<Wave> wave;
  float volume = 1;
  std::optional<LoopPoints> loop;  // such a cue sounds until it is stopped
  std::vector<Control> controls;
  std::vector<Choice> choices;
};

// The cues of one cue table, SHEET.acb. It is text, a cue a line, and what belongs to the cue below it:
//
//   cue 45 se_00_0001 SE tap volume=0.8
//   cue 76 se_20_0076 SE wind loop=0-88200
//   control Speed pitch 0.5 2
//   choice Ground sand wind_over_sand
//
// The waves stand in the wave bank SHEET.awb, in one that follows the text, or loose beside the table.
class CueSheet {
 public:
  // None, with one log line, when a file is missing or damaged. With `inMemory` nothing is read later on.
  static std::shared_ptr<const CueSheet> read(const std::string& table, const std::string& bank,
                                              bool inMemory = false);

  // None when there is none.
  const Cue* find(int id) const;
  const Cue* find(std::string_view name) const;  // its own or that of its wave, compared without case
  const std::vector<Cue>& cues() const { return cues_; }

 private:
  std::vector<Cue> cues_;
  std::map<int, std::size_t> byId_;
  std::map<std::string, std::size_t, std::less<>> byName_;
};

// The cue sheets in use, by name. A sound that plays goes on when its sheet is removed.
class CueSheets {
 public:
  // None while it is still being read.
  static std::shared_ptr<const CueSheet> find(std::string_view name);
  // Reads a sheet, in place of an earlier one of that name. `bank` may be empty. Relative names stand for the
  // sounds that the game brings with it. False, with one log line, when it can't be read.
  static bool add(const std::string& name, const std::string& table, const std::string& bank = {});
  static void remove(std::string_view name);

  enum class Loading { Underway, Ready, Failed };
  // Reads it in the background, the bank into memory, so that it plays on while files are replaced. Ask for
  // the state once a frame. Ends as Failed when the name is removed or added anew before.
  static std::shared_ptr<const Loading> addLater(const std::string& name, const std::string& table,
                                                 const std::string& bank = {});
};

}  // namespace platform
