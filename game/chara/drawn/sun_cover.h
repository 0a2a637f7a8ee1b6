#pragma once

#include <vector>

#include "platform/core/node.h"

// Hides an object, the sun of an effect, for as long as it stands behind the drawn character of the same
// model, or behind anybody else who has the same sun.
class VexaCubismHitTest final : public platform::Component {
 public:
  platform::Ref<platform::Node> m_obj;
  // Whether somebody who looks at this place sees the character instead.
  bool isCovered(platform::Vec3 place) const;

  void enable() override;
  void disable() override;
  void update() override;

 private:
  static inline std::vector<VexaCubismHitTest*> people_;  // who is there
};
