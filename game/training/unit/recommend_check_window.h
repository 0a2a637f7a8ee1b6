#pragma once

#include "game/training/unit/unit_edit.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::Training::DeckSelect::RecommendCheck {

// The player picks the parameters that recommended photos shall be good at. What was picked last is kept.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  using Toggles = MemberProduce::UnitEdit::Toggles;
  FIELDS_AFTER(ContentViewBase, toggles, info)
  static constexpr const char* DECK_RECOMMEND_IDENTIFIER = "DECK_RECOMMEND";

  static platform::Ref<View> Create(platform::Callback<> closed);
  // For `closed`: whether the player has agreed, and what is picked.
  static bool GetBtnResult() { return checkResult; }
  static const Toggles& GetToggle() { return toggleList; }

  void update() override;

 private:
  static constexpr int ALL = std::tuple_size_v<Toggles> - 1;
  void setUp();
  void changed(int toggle, bool on);
  void load();
  void save() const;

  std::array<platform::Ref<platform::Toggle>, std::tuple_size_v<Toggles>> toggles;
  platform::Ref<platform::Text> info;
  bool isPlaySE = false, playClick = false;  // it has come in; a click is due in this frame
  static inline bool checkResult = false;
  static inline Toggles toggleList{};
};

}  // namespace Vexa::Scenes::Training::DeckSelect::RecommendCheck
