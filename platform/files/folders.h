#pragma once

#include <filesystem>

namespace platform {

// Where the game's files lie.
class Folders {
 public:
  // What the game brings with it, read only.
  static const std::filesystem::path& content() { return content_; }
  static void setContent(std::filesystem::path folder) { content_ = std::move(folder); }
  // What the device keeps.
  static const std::filesystem::path& data() { return data_; }
  static void setData(std::filesystem::path folder) { data_ = std::move(folder); }

 private:
  static inline std::filesystem::path content_ = "content", data_ = "build/data";
};

}  // namespace platform
