#pragma once

#include <deque>
#include <string>

#include "platform/values/ordered_map.h"

namespace Vexa::Scenes::Drama {

// Which models of a very large cast are held in memory. Each has the number of the block until which it is
// needed; the least needed one goes when there are too many.
class ModelBudget {
 public:
  static constexpr std::size_t L2DMODEL_ONMEMORY_MAX = 1004, L2DMODEL_ONMEMORY_PRELOAD_NUM = 999;

  // Smaller casts are held as a whole, and nothing here is asked.
  bool isOn() const { return on_; }
  void begin() { *this = {}, on_ = true; }

  // False when the model has to wait for a place.
  bool take(const std::string& model, int block);
  bool holds(const std::string& model) const { return held_.contains(model); }
  const platform::OrderedMap<std::string, int>& held() const { return held_; }

  void hidden(const std::string& model, int block) { held_[model] = block; }
  // Takes the next one that waits. Returns the model that has to go, or an empty name.
  std::string shown(const std::string& model, int block);

  std::string loading;  // one at a time

 private:
  static constexpr int kInUse = 99999999;
  bool on_ = false;
  platform::OrderedMap<std::string, int> held_;
  std::deque<std::pair<std::string, int>> waiting_;
};

}  // namespace Vexa::Scenes::Drama
