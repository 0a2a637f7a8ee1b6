#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "platform/core/math.h"

// The pictures that content names, each as a PNG file of its own.
class Pictures {
 public:
  // `art` holds the drawn pictures with their list, sprites.xml. Throws std::runtime_error, as do the others.
  explicit Pictures(std::filesystem::path art);
  std::string png(const std::string& name) const;
  const auto& all() const { return pictures_; }

 private:
  struct Picture {
    std::string file;
    platform::Box rect;  // counted from the lower left corner
  };
  std::filesystem::path art_;
  std::map<std::string, Picture> pictures_;
};
