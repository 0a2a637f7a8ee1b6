#pragma once

#include <filesystem>

namespace platform {

// Where the game's files lie.
class Folders {
 public:
  // What the game brings with it, read only: "content" beside the program, else in the working directory.
  static const std::filesystem::path& content();
  static void setContent(std::filesystem::path folder);
  static std::filesystem::path sound() { return content() / "sound"; }

  // What the device keeps. All of it lies below this folder: "talvinn" in the user's data home unless a run
  // chooses another one.
  static const std::filesystem::path& data();
  static void setData(std::filesystem::path folder);
  // The data folder serves one run of the game at a time. False when another one has it; else it is ours
  // until the process ends.
  static bool claimData();
  // Files that stay.
  static std::filesystem::path persistent() { return data() / "files"; }
  // Files that can be fetched again.
  static std::filesystem::path cache() { return data() / "cache"; }
};

}  // namespace platform
