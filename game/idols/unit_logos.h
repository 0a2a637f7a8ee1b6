#pragma once

#include "platform/core/tracked.h"
#include "platform/render/texture.h"

namespace Vexa::Scenes::IdolInfo {

// The logos of all units, in the order of getGroupList. One that can't be had is missing.
class UnitLogos final : public platform::Tracked {
 public:
  using List = std::vector<std::shared_ptr<platform::Texture>>;

  void load(const std::string& group);
  bool isLoading() const { return underWay_ > 0; }
  const List& list() const { return list_; }

 private:
  List list_;
  int underWay_ = 0;
};

}  // namespace Vexa::Scenes::IdolInfo
