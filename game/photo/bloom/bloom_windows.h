#pragma once

#include "game/data/card_data.h"
#include "game/ui/items/cost_line.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Evolution::EvolutionDialog::UI {

// The windows before a photo blooms: coins or materials are missing, or the player is asked. `closed` is
// called once a window has gone.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  using Recipe = ::HttpRequest::Util::SvRecipeBase;
  using Material = ::HttpRequest::Util::SvKV_IntInt;
  using Node = platform::Ref<platform::Node>;
  FIELDS_AFTER(ContentViewBase, before, after, materials, cost, comment)

  static platform::Ref<View> CreateCheckWindow(const CardData::Ref& card, platform::Callback<> closed);
  static platform::Ref<View> CreateGoldWindow(int need, int have, platform::Callback<> closed);
  static platform::Ref<View> CreateRecipeWindow(const Recipe& recipe, platform::Callback<> closed);
  // Whether the last of them was closed by agreeing.
  static bool GetBtnResult() { return checkResult; }

  // ---- materials, here and on the screen below

  static int held(int item);  // in all stacks
  static void addMaterial(const Node& place, const Material& need, bool marksShortage);

 private:
  static platform::Ref<View> make(const char* content, platform::Callback<> closed);
  void setAnswer(int button, const char* label, BUTTON_COLOR color, bool answer);

  static inline bool checkResult = false;
  // Each window has its own of these.
  Node before, after, materials;
  platform::Ref<PhotoGrowth::CostLine> cost;
  platform::Ref<platform::Text> comment;
};

}  // namespace Vexa::Scenes::Evolution::EvolutionDialog::UI
