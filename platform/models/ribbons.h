#pragma once

#include "platform/ui/graphic.h"

namespace platform {

// Paper ribbons between those who leave and those who stay: from a line along the object's x axis they hang
// over to another one, `reach` away, and move in the wind. As the object's opacity sinks from 1 to 0 they
// tear and fall, so a show has "flash ribbons: ====" and, for a bar, "x".
class Ribbons final : public Graphic {
 public:
  Ribbons();
  MEMBERS_AFTER(Graphic, ribbons, width, reach, slack, colors)

  void populate(Mesh& mesh) override;
  void lateUpdate() override { markVertices(); }

 private:
  void add(Mesh& mesh, int index, float torn, double seconds, Vec3 eye) const;

  int ribbons_ = 14;
  float width_ = 4;  // of the line where they begin; at the other end they are further apart
  Vec3 reach_{0, -0.5f, 4};
  float slack_ = 0.5f;         // how far the middle hangs down
  std::vector<Color> colors_;  // in turn
};

}  // namespace platform
