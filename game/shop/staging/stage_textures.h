#pragma once

#include <array>

#include "platform/core/component.h"

// What the town on the wheel wears in each month, as the names of nine pictures. An empty name is that of all
// months.
struct GachaStageScriptableObject final : platform::Component {
  using Names = std::array<std::string, 9>;
  struct StageTexture {
    FIELDS(m_name, m_bg)
    std::string m_name;
    Names m_bg;
  };
  FIELDS(m_bg, list)
  Names m_bg;
  std::vector<StageTexture> list;  // from January on
};
