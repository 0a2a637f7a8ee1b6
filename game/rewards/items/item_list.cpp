#include "game/rewards/items/item_list.h"

#include <tuple>

namespace Vexa::Scenes::ItemBox::UI {

ItemListItem::ItemListItem(const ItemData::Ref& item, const platform::Ref<platform::Node>& itemBase)
    : itemData(item), itemView(Common::UI::ListCell::ItemInfoView::Create(itemBase)) {
  itemView->SetupItem(item);
}

void ItemList::Create(const Content& tabs, const Page& page, int itemTab, int sort) {
  TabList::Create(tabs, {page.listRootObj, page.textKey.tabBtn});
  for (auto& item : ItemData::getListByTab(itemTab))
    itemList.push_back(std::make_unique<ItemListItem>(item, page.itemIconBase));
  page.titleText->setText(page.textKey.listHeader);
  page.unownedText->setText(page.textKey.unowned);
  page.unownedObj->setActive(itemList.empty());
  SetSortList(sort);
}

void ItemList::SetSortList(int sort) {
  sortIndex = sort;
  if (tab->isOn()) OnSortList();
}

void ItemList::OnChangeToggle() {
  TabList::OnChangeToggle();
  if (lastSortIndex != sortIndex) OnSortList();
}

void ItemList::OnSortList() {
  lastSortIndex = sortIndex;
  // What expires first stands first, and what never does last.
  auto place = [this](auto& entry) {
    auto& item = *entry->itemData;
    bool counts = sortIndex == ByLimit && item.IsLimit();
    return std::tuple(!counts, counts ? item.limitUnixTime() : 0, item.base_data->id);
  };
  std::ranges::stable_sort(itemList, {}, place);
  for (std::size_t i = 0; i < itemList.size(); ++i)
    itemList[i]->itemView->node().setSiblingIndex(static_cast<int>(i));
}

}  // namespace Vexa::Scenes::ItemBox::UI
