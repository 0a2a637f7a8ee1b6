#pragma once

#include "framework/ui/child_gray.h"

// Greys all that stands on and below its object, after BuildObject.
class VexaGray final : public platform::Component {
 public:
  FIELDS(m_gray)
  float m_gray = 0;  // 0: not at all, 1: as much as possible

  // Finds what can be grey. Call it again when something has been added.
  void BuildObject();
  void update() override;

 private:
  std::vector<platform::Ref<QRVFW::uGUI::VexaChildGray>> m_elements;
  float m_bkup = 0;
};
