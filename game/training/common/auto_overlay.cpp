/*
 * Puts up the auto-play display with a mask whose tap runs the given callback, and takes both down
 * again. Creating twice reuses what is there and replaces just the callback and the style.
 */
#include "game/training/common/auto_overlay.h"

KNOWN(Vexa::Scenes::Training::Calendar::AutoPlayDispSelect)

namespace Vexa::Scenes::Training::Calendar {

void AutoPlayDispSelect::AutoPlayDispStyle(DispType type) {
  // One of the two is active at a time; any style but _type01 shows the second.
  type01->setActive(type == DispType::_type01);
  type02->setActive(type != DispType::_type01);
}

void AutoPlayOverlay::CreateAutoPlayOverlayUI(platform::Callback<> tapped, DispType style) {
  if (!autoPlayOverlayUI)
    autoPlayOverlayUI = QRVFW::uGUI::Manager::Create("Prefabs/UI/Calendar/ui_auto_play_display");
  if (!overlayUIMask) overlayUIMask = UI::MaskView::Create();
  if (overlayUIMask) overlayUIMask->tapEvent = std::move(tapped);
  if (autoPlayOverlayUI) autoPlayOverlayUI->component<AutoPlayDispSelect>()->AutoPlayDispStyle(style);
}

void AutoPlayOverlay::DestroyAutoPlayOverlayUI() {
  if (autoPlayOverlayUI) autoPlayOverlayUI->remove();
  if (overlayUIMask) overlayUIMask->Destroy();
  // With both references empty, the next call to create builds new ones.
  autoPlayOverlayUI = {};
  overlayUIMask = {};
}

}  // namespace Vexa::Scenes::Training::Calendar
