#pragma once

#include <array>
#include <memory>

#include "platform/core/component.h"

namespace platform {

class Texture;

// On a camera of the 3D world that draws on the screen: lets shine what is bright in its picture, and darkens
// the corners. People shine less than lamps do, and stay sharp where the rest is out of focus. All this works
// on a quarter of the picture's size and less.
class Glow final : public Component {
 public:
  MEMBERS(strength, cutoff, corners, blur)

  void setBlur(float blur) { blur_ = blur; }  // of what is no solid body, 0 to 1

  // Whether the device has the time for it.
  static void setAllowed(bool allowed) { allowed_ = allowed; }

  void enable() override { update(); }
  void disable() override;
  void update() override;  // the player may have changed his mind

 private:
  static constexpr int kLevels = 4;
  using Pictures = std::array<std::shared_ptr<Texture>, kLevels>;

  void shine(const Texture& picture);

  static inline bool allowed_ = true;
  float strength_ = 1, cutoff_ = 0.7f;  // of the light around it; how bright something must be
  float corners_ = 0.36f;               // 1: black
  float blur_ = 0;
  bool shines_ = false;
  Pictures levels_, sums_;  // ever smaller
  std::shared_ptr<Texture> soft_, softer_;
};

}  // namespace platform
