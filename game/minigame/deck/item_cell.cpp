/*
 * Wraps the item icon so that its number tag doubles as the mark of selection.
 */
#include "game/minigame/deck/item_cell.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::Item::ItemView)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::Item::InavtiveItemView)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI::Item {

void ItemView::OnSetActiveNumberTag(bool isActive, NumberTagColor color, int num) {
  ItemIconView::OnSetActiveNumberTag(isActive, color, num);
  isNumbered_ = isActive;
}

void ItemView::OnSetButtonAction(platform::Callback<int> act) {
  // ItemId is read at the press, so the icon may change its item later.
  ItemIconView::OnSetButtonAction({this, [this, act = std::move(act)] { act(ItemId); }});
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI::Item
