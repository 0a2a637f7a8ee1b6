#pragma once

#include "platform/core/node.h"

// Something that stands in a film's picture. One without a template and a name has been made for another
// entry.
struct BackgroundParam {
  FIELDS(m_name, m_prefab, m_AB)
  std::string m_name;  // of its track. "Table/lamp" is the part "lamp" of what belongs to "Table"
  platform::Ref<platform::Node> m_prefab, m_go;
  std::string m_AB;  // the name of a template to be loaded

  // For what will be packed: the template is named in place of being held.
  void ToAssetBundle() {
    if (!m_prefab) return;
    m_AB = m_prefab->name();
    m_prefab = nullptr;
  }
  bool isStage() const { return m_name.find("Stage") != std::string::npos; }
};
