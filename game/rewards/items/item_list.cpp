/*
 * Shows the items of one tab in a scroll that reuses its rows. Create takes the items and sets the
 * callbacks, but the scroll is set up only when the tab first opens. A new order for a closed tab
 * is merely noted; on opening, sortIndex is compared with lastSortIndex to tell whether sorting is
 * due.
 */
#include "game/rewards/items/item_list.h"

#include <tuple>

#include "game/ui/items/item_info.h"

namespace Vexa::Scenes::ItemBox::UI {

using Common::UI::ListCell::ItemInfoView;
using platform::Node;
using platform::Ref;

void ItemList::Create(const Content& tabs, const Page& page, int itemTab, int sort) {
  TabList::Create(tabs, {page.listRootObj, page.textKey.tabBtn});
  itemList = ItemData::getListByTab(itemTab);
  scroll = page.scroll;
  slider = page.slider;
  scroll->onStartItem = {this, [](int, const Ref<Node>& row) { row->component<ItemInfoView>()->Init(); }};
  scroll->onUpdateItem = {this, [this](int index, const Ref<Node>& row) {
                            row->component<ItemInfoView>()->SetupItem(itemList.at(index));
                          }};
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
  if (!tab->isOn()) return;
  bool isNew = !std::exchange(hasRows, true);
  if (isNew) {
    int count = static_cast<int>(itemList.size());
    scroll->Setup(count);
    slider->setUp(count);
  }
  // Sorting refreshes the rows by itself, so new rows need a refresh of their own only when no
  // sorting is due.
  if (lastSortIndex != sortIndex)
    OnSortList();
  else if (isNew)
    scroll->Refresh();
}

void ItemList::OnSortList() {
  lastSortIndex = sortIndex;
  // What expires first stands first, and what never does last.
  auto place = [this](const ItemData::Ref& item) {
    // By limit, an item that expires at 100 gets (false, 100, id) and one that never does (true,
    // 0, id), which comes later because false sorts before true. By id, all get (true, 0, id), so
    // the id alone decides.
    bool counts = sortIndex == ByLimit && item->IsLimit();
    return std::tuple(!counts, counts ? item->limitUnixTime() : 0, item->base_data->id);
  };
  std::ranges::stable_sort(itemList, {}, place);
  scroll->Refresh();
}

}  // namespace Vexa::Scenes::ItemBox::UI
