#pragma once

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {

class Camera;

// Shines along its object's z axis on all bodies of its object's layer. Where no light does, it comes over
// the viewer's left shoulder.
class Light final : public Component {
 public:
  MEMBERS(color, strength, back)

  Color color() const { return color_; }
  void setColor(Color color) { color_ = color; }
  float strength() const { return strength_; }
  void setStrength(float strength) { strength_ = strength; }
  // What comes from behind: the edges of bodies show it.
  Color back() const { return back_; }
  void setBack(Color color) { back_ = color; }

  // What the renderer draws from here on stands in the light of that layer. The last light of a layer counts.
  // True when it also comes from behind.
  static bool shineOn(int layer, const Camera& camera);

  void enable() override;
  void disable() override;

 private:
  Color color_, back_{0, 0, 0, 0};
  float strength_ = 1;
};

}  // namespace platform
