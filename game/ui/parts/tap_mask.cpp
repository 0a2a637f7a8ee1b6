/*
 * Creates a mask from its template and runs the action set on it when the mask is tapped.
 */
#include "game/ui/parts/tap_mask.h"

KNOWN(Vexa::Scenes::Training::Calendar::UI::MaskView)

namespace Vexa::Scenes::Training::Calendar::UI {

platform::Ref<MaskView> MaskView::Create(const platform::Ref<platform::Node>& parent,
                                         const std::string& group, QRVFW::uGUI::Layer layer, bool isOnce) {
  auto mask = QRVFW::uGUI::Manager::Create<MaskView>("Prefabs/Scenes/Training/Calendar/UI/ui_common_mask",
                                                     {.root = parent, .group = group, .layer = layer});
  if (mask) mask->isOnce = isOnce;
  return mask;
}

void MaskView::OnTapEvent() {
  if (!tapEvent) return;
  // Runs from a copy, since the action may replace tapEvent or remove the mask; self is checked
  // afterwards for the same reason.
  auto act = tapEvent;
  platform::Ref<MaskView> self = this;
  act();
  if (self && isOnce) tapEvent = nullptr;  // also one that the action has set
}

}  // namespace Vexa::Scenes::Training::Calendar::UI
