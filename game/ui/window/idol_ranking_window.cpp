/*
 * Fills the ranking frame with buttons. SetButtonType picks the row and builds btnList; the other
 * setters then relabel or replace entries by index, so the type has to be set first. A replaced
 * button keeps its place, because btnType decides where makeButton looks one up.
 */
#include "game/ui/window/idol_ranking_window.h"

KNOWN(Vexa::Common::UI::BaseWindow::IdolRankingView)

namespace Vexa::Common::UI::BaseWindow {

using CommonButton::ButtonManager;
using CommonButton::ButtonView;
using platform::Ref;

Ref<IdolRankingView> IdolRankingView::Create(const std::string& title, QRVFW::uGUI::Layer layer, bool blur) {
  return make<IdolRankingView>("Prefabs/UI/Common/ui_base_window_idol_ranking", title, layer, blur);
}

void IdolRankingView::SetButtonType(BUTTON_TYPE type) {
  btnType = type;
  // The others are the buttons beside the closing one. For Type3 there are two: the loop fills 0
  // and 1, and the closing button gets index 2.
  int others = showRow(type);
  ClearBtn();
  for (int i = 0; i < others; ++i) btnList.push_back(makeButton(i, BUTTON_COLOR::Blue, ""));
  btnList.push_back(makeButton(others, BUTTON_COLOR::White, "閉じる"));
}

Ref<ButtonView> IdolRankingView::makeButton(int index, BUTTON_COLOR color, const std::string& label) const {
  // A type other than Type2 and Type3 falls to the list for one button. The lookup further down
  // uses at(), which throws when the template has fewer places than the row needs.
  const Places& places = btnType == BUTTON_TYPE::Type2   ? button_base_list_2
                         : btnType == BUTTON_TYPE::Type3 ? button_base_list_3
                                                         : button_base_list_1;
  auto kind = color == BUTTON_COLOR::Red     ? ButtonManager::Type::MainRed
              : color == BUTTON_COLOR::White ? ButtonManager::Type::MainWhite
                                             : ButtonManager::Type::MainBlue;
  return ButtonManager::CreateButton(kind, label, places.at(index));
}

void IdolRankingView::SetButtonText(int index, const std::string& label) {
  if (hasButton(index)) btnList[index]->SetOneLineLabel(label);
}

void IdolRankingView::SetButtonImage(int index, BUTTON_COLOR color) {
  if (!hasButton(index)) return;
  btnList[index]->node().remove();
  btnList[index] = makeButton(index, color, "");
}

void IdolRankingView::ClearBtn() {
  for (auto& button : btnList) button->node().remove();
  btnList.clear();
}

}  // namespace Vexa::Common::UI::BaseWindow
