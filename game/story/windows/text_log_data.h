#pragma once

#include <string>

#include "platform/values/ordered_map.h"

namespace Vexa::Scenes::Drama {

// Who speaks in the text window.
enum class TEXTTYPE : std::int32_t {
  _OTHER,
  _MINE,    // the player, by name
  _MONO,    // the player's thoughts
  _SYSTEM,  // the game itself
  _SELECT,  // nobody: answers to choose from
};

// What the log keeps of a block: a line that was said, or a choice.
struct TextLogData {
  TEXTTYPE type = TEXTTYPE::_OTHER;
  std::string charaId, name, text;
  platform::OrderedMap<std::string, bool> selectTexts;    // by answer, whether it was chosen
  platform::OrderedMap<std::string, std::string> voices;  // by cue sheet, the cue
  // Whether there is anything to keep.
  bool isDirty() const { return !name.empty() || !text.empty() || !voices.empty() || !selectTexts.empty(); }
};

}  // namespace Vexa::Scenes::Drama
