#pragma once

#include "platform/ui/graphic.h"

namespace platform {

// A row of lamps whose light is seen in the air: soft cones that begin at the object's x axis and shine along
// its y axis downwards, each with a pool where it meets the ground. The material "beam" paints them.
class Beams final : public Graphic {
 public:
  Beams();
  MEMBERS_AFTER(Graphic, lamps, width, length, opening, aim, after, white)

  // How they turn: degrees between the outer ones and the middle, degrees and seconds of a swing, degrees to
  // the viewer. `after` is the part of a swing by which the outer ones are behind.
  struct Aim {
    Vec4 aim{0};
    float after = 0, weight = 1;
  };
  void turn(std::vector<Aim> aims, double seconds);

  void populate(Mesh& mesh) override;
  void lateUpdate() override { markVertices(); }  // the cones face the viewer

 private:
  Vec3 way(float side) const;  // side: -1 to 1

  int lamps_ = 6;
  float width_ = 6, length_ = 6, opening_ = 5;  // between the outer ones; how far they are seen; degrees
  Vec4 aim_{16, 6, 6, 14};
  float after_ = 0.3f;
  bool white_ = false;  // whatever the show's colours are
  std::vector<Aim> aims_;
  double seconds_ = 0;
};

}  // namespace platform
