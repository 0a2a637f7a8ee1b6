#pragma once

// Nothing in the game leads here so far.

#include "game/ui/items/item_icon.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI::Item {

using Vexa::Common::UI::Item::ItemIconView;
using Vexa::Common::UI::Item::NumberTagColor;

// An item's icon that says which item was pressed. The number tag marks those that are taken along.
class ItemView : public ItemIconView {
 public:
  void OnSetActiveNumberTag(bool isActive, NumberTagColor color, int num);
  bool IsSelected() const { return isNumbered_; }
  void OnSetButtonAction(platform::Callback<int> act);

 private:
  bool isNumbered_ = false;
};

// A place for one, which may be empty.
class InavtiveItemView final : public ItemView {
 public:
  FIELDS_AFTER(ItemView, noSetIconObj)
  void OnSetNoSetIcon(bool isActive) { show(noSetIconObj, isActive); }

 private:
  platform::Ref<Node> noSetIconObj;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI::Item
