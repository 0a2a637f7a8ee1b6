/*
 * Puts a VexaChildGray on the pictures and texts that lack one, then hands m_gray to all of them,
 * in BuildObject and again when the value changes.
 */
#include "game/chara/vexa_gray.h"

#include "platform/ui/image.h"
#include "platform/ui/text.h"

KNOWN(VexaGray)

using platform::Graphic;
using QRVFW::uGUI::VexaChildGray;

void VexaGray::BuildObject() {
  for (auto& graphic : node().componentsBelow<Graphic>()) {
    platform::Node& object = graphic->node();
    bool hasColors = object.component<platform::Image>() || object.component<platform::RawImage>() ||
                     object.component<platform::Text>();
    if (hasColors && !object.component<VexaChildGray>()) object.add<VexaChildGray>();
  }
  m_elements = node().componentsBelow<VexaChildGray>(true);
  for (auto& element : m_elements) element->SetGray(m_gray);
  m_bkup = m_gray;
}

void VexaGray::update() {
  // The exchange stores the new value while the old one is compared, so an unchanged m_gray costs
  // no pass over the elements.
  if (m_elements.empty() || std::exchange(m_bkup, m_gray) == m_gray) return;
  for (auto& element : m_elements)
    if (element) element->SetGray(m_gray);
}
