#pragma once

#include "platform/ui/graphic.h"

namespace QRVFW::uGUI {

// Cuts a picture to a strip that leans to the right; what it shows stays upright. The upper edge is shifted
// by half of `lean` units to the right, the lower one to the left, so the picture needs that much more at its
// sides.
class SlantedEdges final : public platform::MeshEffect {
 public:
  MEMBERS(lean)
  void modify(platform::Mesh& mesh) override;

 private:
  float lean_ = 0;
};

}  // namespace QRVFW::uGUI
