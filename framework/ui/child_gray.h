#pragma once

#include "platform/ui/graphic.h"

namespace QRVFW::uGUI {

// Darkens the graphic beside it: 0 leaves it as it is, 1 halves its colours.
class VexaChildGray final : public platform::MeshEffect {
 public:
  FIELDS(m_gray)

  float Gray() const { return m_gray; }
  void SetGray(float gray);
  void Refresh() { refresh(); }
  void modify(platform::Mesh& mesh) override;

 private:
  float m_gray = 0;
};

}  // namespace QRVFW::uGUI
