#pragma once

#include <array>

#include "platform/core/component.h"

namespace platform {

class Camera;
class Texture;

// On a camera of the 3D world that draws on the screen: lets shine what is bright in its picture, and darkens the
// corners. People shine less than lamps do, and stay sharp where the rest is out of focus. The camera then draws into a
// texture; all else works on a quarter of its size and less.
class Glow final : public Component {
 public:
  MEMBERS(strength, cutoff, corners, blur)

  void setBlur(float blur) { blur_ = blur; }  // of what is no solid body, 0 to 1

  // Whether the device has the time for it.
  static void setAllowed(bool allowed) { allowed_ = allowed; }

  void enable() override;
  void disable() override;
  void update() override;  // the window may have changed its size

 private:
  static constexpr int kLevels = 4;

  void takePicture();
  void shine();

  static inline bool allowed_ = true;
  float strength_ = 1, cutoff_ = 0.7f;  // of the light around it; how bright something must be
  float corners_ = 0.36f;               // 1: black
  float blur_ = 0;
  std::shared_ptr<Texture> picture_;  // all share one, since they take turns
  std::shared_ptr<Texture> soft_, softer_;
  std::array<std::shared_ptr<Texture>, kLevels> levels_, sums_;  // ever smaller
  Ref<Camera> shown_;
  int listener_ = 0;
};

}  // namespace platform
