#pragma once

#include "platform/core/component.h"

namespace platform {

class Texture;

// Softens all that has been drawn once its camera has: what later cameras draw stays sharp.
class Blur final : public Component {
 public:
  MEMBERS(size)

  // The reach in UI units at a quarter of the picture's size.
  float size() const { return size_; }
  void setSize(float size) { size_ = size; }

  // While its camera draws.
  void soften();

 private:
  float size_ = 3;
  std::shared_ptr<Texture> copy_, other_;
};

}  // namespace platform
