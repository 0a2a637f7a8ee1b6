#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

// Named files in one, held in memory: a list of names and sizes as text, then the files as they are.
class BundleFile {
 public:
  struct Item {
    std::string name;  // may be a path
    std::string_view bytes;
  };

  // None when it is damaged.
  static std::shared_ptr<const BundleFile> read(std::string bytes);
  static std::string pack(const std::vector<std::pair<std::string, std::string>>& files);

  const std::vector<Item>& items() const { return items_; }
  // Without case: by the whole name, by the last part of its path, or by that without its extension. Only one
  // with this extension, ".png", when it is given. Null when there is none.
  const Item* find(std::string_view name, std::string_view extension = {}) const;

 private:
  std::string bytes_;
  std::vector<Item> items_;
};

}  // namespace platform
