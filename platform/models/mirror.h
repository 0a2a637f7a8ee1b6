#pragma once

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {

class Camera;
class Texture;

// Makes a level floor shine: whatever has a shader in content/shaders/mirror is drawn once more, upside down
// and smaller, for each camera that shows it on the screen. The material "floor" of the solid below its
// object shows it.
class Mirror final : public Component {
 public:
  MEMBERS(shrink, tint, still)

  // Whether the device has the time for it.
  static void setAllowed(bool allowed) { allowed_ = allowed; }

  void start() override;
  void enable() override;
  void disable() override;

 private:
  void draw(Camera& seen);
  Box partOf(const Camera& seen) const;

  static inline bool allowed_ = true;
  int shrink_ = 2;          // the picture's part of the screen's width
  Color tint_{1, 1, 1, 0};  // of the floor, as strongly as it is opaque
  float still_ = 0;         // 0: polished boards, 1: water without a wave
  Vec3 low_{0}, high_{0};   // of the floor
  std::shared_ptr<Texture> picture_;
  Ref<Camera> camera_;
  int listener_ = 0;
};

}  // namespace platform
