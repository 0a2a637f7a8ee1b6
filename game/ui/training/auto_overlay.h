#pragma once

#include "game/ui/parts/tap_mask.h"

namespace Vexa::Scenes::Training::Calendar {

// Which of the two signs the overlay shows.
class AutoPlayDispSelect final : public platform::Component {
 public:
  FIELDS(type01, type02)
  enum class DispType : std::int32_t { _type01, _type02 };  // the mini-games', and the calendar's
  void AutoPlayDispStyle(DispType type, bool isTopmost);

 private:
  platform::Ref<platform::Node> type01, type02;
};

// Tells that AUTO plays. A tap anywhere is the player's word to stop it.
class AutoPlayOverlay {
 public:
  using DispType = AutoPlayDispSelect::DispType;
  // One that is there gets the new action. The mini-games' sign lies in the title bar; `isTopmost` when no
  // header stands above that.
  static void CreateAutoPlayOverlayUI(platform::Callback<> tapped, DispType style, bool isTopmost = false);
  static void SetCalendarText(const std::string& text);  // what a tap is for
  // AUTO waits for the player's choice: taps go to the screen below, until the sign is created anew.
  static void LetChoose(const std::string& text);
  static void DestroyAutoPlayOverlayUI();

 private:
  static inline platform::Ref<platform::Node> autoPlayOverlayUI;
  static inline platform::Ref<UI::MaskView> overlayUIMask;
};

}  // namespace Vexa::Scenes::Training::Calendar
