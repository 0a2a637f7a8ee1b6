#pragma once

#include "platform/core/node.h"

class FlatPicture;

// What never rests on a stage: flags in the wind, boats, light on water, gulls, the beam of the lighthouse.
// It goes to and fro around the place where it stands.
class StageLife final : public platform::Component {
 public:
  FIELDS(way, turn, shine, seconds, phase, flight, sweeps)
  platform::Vec2 way{0};       // how far it goes
  float turn = 0;              // and turns, in degrees
  platform::Vec2 shine{1, 1};  // its opacity between the darkest and the brightest
  float seconds = 4;           // there and back
  float phase = 0;             // 0 to 1, so that neighbours differ
  float flight = 0;            // units a second to the right; it comes back on the other side
  bool sweeps = false;         // turns around its upright axis, seen from the side

  void start() override;
  void update() override;

 private:
  platform::Ref<FlatPicture> picture_;
  platform::Vec3 place_{0};
  float time_ = 0;
};
