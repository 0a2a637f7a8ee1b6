#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/audio/bytes.h"

namespace platform {

// Encoded waves by name in one piece: a list of names and places, then the waves as they are (Ogg or FLAC).
// A file of its own (SHEET.awb), or the end of a cue table.
class WaveBank {
 public:
  static constexpr std::string_view kMark = "waves 1\n";

  // None when it is damaged.
  static std::optional<WaveBank> open(const Bytes& bytes);
  const Bytes* find(std::string_view name) const;

  // The bank that holds these waves.
  static std::string pack(const std::vector<std::pair<std::string, std::string>>& waves);

 private:
  std::map<std::string, Bytes, std::less<>> waves_;
};

}  // namespace platform
