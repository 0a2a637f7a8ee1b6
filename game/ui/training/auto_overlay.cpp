/*
 * Puts up one sign and one tap mask, held in two static references, so a second call reuses what
 * is there. While AUTO plays, the mask takes the taps and runs the caller's action. LetChoose
 * drops the mask alone, and that absence tells the next CreateAutoPlayOverlayUI to build the sign
 * afresh. DestroyAutoPlayOverlayUI clears both, and may be called when there is nothing.
 */
#include "game/ui/training/auto_overlay.h"

#include "platform/ui/image.h"
#include "platform/ui/text.h"

KNOWN(Vexa::Scenes::Training::Calendar::AutoPlayDispSelect)

namespace Vexa::Scenes::Training::Calendar {

void AutoPlayDispSelect::AutoPlayDispStyle(DispType type, bool isTopmost) {
  constexpr float kTopmostBar = -50, kBarBelowHeader = -130;  // their middles
  type01->setActive(type == DispType::_type01);
  auto& sign = *type01->rect();
  // Only the height depends on the header; x stays as the prefab has it.
  sign.setAnchoredPosition({sign.anchoredPosition().x, isTopmost ? kTopmostBar : kBarBelowHeader});
  type02->setActive(type != DispType::_type01);
}

void AutoPlayOverlay::CreateAutoPlayOverlayUI(platform::Callback<> tapped, DispType style, bool isTopmost) {
  // A sign without a mask comes from LetChoose and still has its text and touchable image. With
  // neither there, this does nothing.
  if (!overlayUIMask) DestroyAutoPlayOverlayUI();  // what it said at a choice no longer holds
  if (!autoPlayOverlayUI)
    autoPlayOverlayUI = QRVFW::uGUI::Manager::Create("Prefabs/UI/Calendar/ui_auto_play_display");
  if (!overlayUIMask) overlayUIMask = UI::MaskView::Create();
  if (overlayUIMask) overlayUIMask->tapEvent = std::move(tapped);
  if (autoPlayOverlayUI)
    autoPlayOverlayUI->component<AutoPlayDispSelect>()->AutoPlayDispStyle(style, isTopmost);
}

void AutoPlayOverlay::SetCalendarText(const std::string& text) {
  if (autoPlayOverlayUI) autoPlayOverlayUI->find("large/txt")->component<platform::Text>()->setText(text);
}

void AutoPlayOverlay::LetChoose(const std::string& text) {
  if (overlayUIMask) overlayUIMask->Destroy();
  overlayUIMask = {};
  SetCalendarText(text);
  // The sign covers a button that would choose in the player's place.
  if (autoPlayOverlayUI) autoPlayOverlayUI->find("large")->component<platform::Image>()->setTouchable(true);
}

void AutoPlayOverlay::DestroyAutoPlayOverlayUI() {
  if (autoPlayOverlayUI) autoPlayOverlayUI->remove();
  if (overlayUIMask) overlayUIMask->Destroy();
  autoPlayOverlayUI = {};
  overlayUIMask = {};
}

}  // namespace Vexa::Scenes::Training::Calendar
