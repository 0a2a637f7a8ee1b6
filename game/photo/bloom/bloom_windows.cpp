/*
 * Builds the windows that stand between the cost panel and the bloom: a question, or a notice that
 * coins or materials are short. Each Create method takes its window from make(), fills in its
 * content and buttons and opens it last. The buttons leave their answer in a static flag, which
 * the caller reads through GetBtnResult in its closing callback. Counting and drawing materials is
 * shared with the cost panel.
 */
#include "game/photo/bloom/bloom_windows.h"

#include "game/photo/growth/growth_view.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::Evolution::EvolutionDialog::UI::View)

namespace Vexa::Scenes::Evolution::EvolutionDialog::UI {

using PhotoGrowth::GrowthView;
using QRVFW::uGUI::Layer;

platform::Ref<View> View::make(const char* content, platform::Callback<> closed) {
  auto window =
      CreateBase<View>("確認", std::string("Prefabs/Scenes/Evolution/UI/") + content, {.layer = Layer::UI});
  window->SetCloseWindowDelegate(std::move(closed));
  return window;
}

void View::setAnswer(int button, const char* label, BUTTON_COLOR color, bool answer) {
  // Captures only the answer, and the flag is static, so the result outlives the window.
  SetButton(button, label, color, {this, [answer] { checkResult = answer; }}, true);
}

platform::Ref<View> View::CreateCheckWindow(const CardData::Ref& card, platform::Callback<> closed) {
  auto window = make("ui_evo_photo_window", std::move(closed));
  GrowthView::putPhoto(window->before, card, card->data->evo);
  // The same card twice, once with its present step and once with the next.
  GrowthView::putPhoto(window->after, card, card->data->evo + 1);
  window->setAnswer(0, "キャンセル", BUTTON_COLOR::Red, false);
  window->setAnswer(1, "OK", BUTTON_COLOR::Blue, true);
  window->OpenWindow();
  return window;
}

platform::Ref<View> View::CreateGoldWindow(int need, int have, platform::Callback<> closed) {
  auto window = make("ui_evo_gold_window", std::move(closed));
  window->cost->Show(need, have);
  // Expects need to be above have: 10,000 needed and 6,000 held leave 4,000 to go.
  window->comment->setText("コインが不足しています\n( あと " + amount(need - have) + " )");
  // Even OK counts as a no here, as there is nothing to agree to.
  window->setAnswer(0, "OK", BUTTON_COLOR::Blue, false);
  window->OpenWindow();
  return window;
}

platform::Ref<View> View::CreateRecipeWindow(const Recipe& recipe, platform::Callback<> closed) {
  auto window = make("ui_evo_item_window", std::move(closed));
  // Lists the whole recipe, including materials of which there are enough.
  for (auto& need : recipe.list) addMaterial(window->materials, *need, false);
  window->setAnswer(0, "OK", BUTTON_COLOR::Blue, false);
  window->OpenWindow();
  return window;
}

// ---------------------------------------------------------------- materials

int View::held(int item) {
  int count = 0;
  // An item can lie in several stacks with limits of their own: stacks of 3 and 4 make 7. Without
  // a stack the sum is 0.
  for (auto& stack : ItemData::getListByItemId(item)) count += stack->num();
  return count;
}

void View::addMaterial(const Node& place, const Material& need, bool marksShortage) {
  using Common::UI::Item::ItemIconView;
  auto icon = QRVFW::uGUI::Manager::Create<ItemIconView>(ItemIconView::ITEMICON_PATH,
                                                         {.root = place, .layer = Layer::UI});
  icon->SetItemData(need.k, false, 0);
  icon->OnSetActiveBottomHaveNum(true, held(need.k), need.v, marksShortage);
}

}  // namespace Vexa::Scenes::Evolution::EvolutionDialog::UI
