#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "platform/core/math.h"

// The pictures that content names, each as a file of its own: WebP without loss, two thirds of a PNG.
class Pictures {
 public:
  // `art` holds the drawn pictures with their list, sprites.xml. What has been written once lies in `kept`,
  // since it takes long. Throws std::runtime_error, as do the others.
  Pictures(std::filesystem::path art, std::filesystem::path kept);
  std::string file(const std::string& name) const;
  const auto& all() const { return pictures_; }

 private:
  struct Picture {
    std::string file;
    platform::Box rect;  // counted from the lower left corner
  };
  std::string png(const std::string& name) const;
  std::filesystem::path art_, kept_;
  std::map<std::string, Picture> pictures_;
};
