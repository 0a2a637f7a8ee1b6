#pragma once

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {

// A lamp that goes by: its light wanders over all bodies and shining floors, and its object with it. Where it
// is on its way is the opacity of its object, from 0 to 1, so a show moves it: "flash street: ////" are four
// lamps a bar. What stands below its object is seen only meanwhile.
class PassingLight final : public Component {
 public:
  MEMBERS(color, strength, from, to, width)

  void lateUpdate() override;
  void disable() override;

 private:
  Color color_;
  float strength_ = 1;
  float from_ = -4, to_ = 4, width_ = 0.7f;  // along the world's x axis
};

}  // namespace platform
