#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace QRVFW::CRI::Sound {

// Finds the files of a cue sheet, the table NAME.acb and the wave bank NAME.awb, and loads it under its name.
// A sheet that is loaded already stays as it is.
class Sheets {
 public:
  // Where a downloaded file lies; empty when it isn't on the device. One of which nothing is known yet is
  // looked for when `check` is set. Asks the asset manager unless replaced.
  static std::function<std::filesystem::path(const std::string& name, bool check)> downloaded;

  // False when it can't be loaded.
  static bool load(const std::string& name, bool bank = true);  // from the downloaded files
  static bool loadBuiltIn(const std::string& name, bool bank = true);
  // A relative folder is one of the game's own sounds.
  static bool loadFrom(const std::filesystem::path& folder, const std::string& name, bool bank = true);
  static bool loaded(const std::string& name);
};

}  // namespace QRVFW::CRI::Sound
