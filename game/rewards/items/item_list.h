#pragma once

#include "game/data/item_data.h"
#include "game/ui/items/item_info.h"
#include "game/ui/screen/tab_list.h"

// The pages of the item box, each with its tab.

namespace Vexa::Scenes::ItemBox::UI {

// One item that the player has, as a row.
class ItemListItem final : public platform::Tracked {
 public:
  ItemListItem(const ItemData::Ref& item, const platform::Ref<platform::Node>& itemBase);

  ItemData::Ref itemData;
  platform::Ref<Common::UI::ListCell::ItemInfoView> itemView;
};

class ItemList final : public Ranking::Table::UI::Tab::TabList {
 public:
  using Content = Ranking::Table::UI::Tab::TabVertical::Content;
  struct TextKey {
    FIELDS(listHeader, tabBtn, unowned)
    std::string listHeader, tabBtn, unowned;
  };
  struct Page {
    FIELDS(listRootObj, titleText, unownedObj, unownedText, itemIconBase, textKey)
    platform::Ref<platform::Node> listRootObj, unownedObj, itemIconBase;
    platform::Ref<platform::Text> titleText, unownedText;
    TextKey textKey;
  };
  enum Sort { ById, ByLimit };

  // `itemTab` is the tab that the master data gives an item.
  void Create(const Content& tabs, const Page& page, int itemTab, int sort);
  // At once when the page is open, else when it next opens.
  void SetSortList(int sort);

 private:
  void OnChangeToggle() override;
  void OnSortList();

  std::vector<std::unique_ptr<ItemListItem>> itemList;
  int sortIndex = ById, lastSortIndex = ById;
};

}  // namespace Vexa::Scenes::ItemBox::UI
