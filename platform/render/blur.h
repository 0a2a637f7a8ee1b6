#pragma once

#include "platform/core/component.h"

namespace platform {

// Softens all that has been drawn once its camera has: what later cameras draw stays sharp.
class Blur final : public Component {
 public:
  MEMBERS(size)

  // The reach in UI units at a quarter of the picture's size.
  float size() const { return size_; }
  void setSize(float size) { size_ = size; }

 private:
  float size_ = 3;
};

}  // namespace platform
