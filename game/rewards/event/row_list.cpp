/*
 * Serves long tab lists of differing records: the tab is wired once on construction, and Show
 * later takes a count and a callback that fills the rows. The callback is handed to the scroll
 * before it is laid out, as the layout draws on it.
 */
#include "game/rewards/event/row_list.h"

namespace Vexa::Scenes::EventRanking::UI {

using platform::Node;
using platform::Ref;

RowList::RowList(const Tabs& tabs, const Setting& setting, platform::Callback<> changed)
    : scroll(setting.scroll), aggreViewObj(setting.aggreViewObj), changed(std::move(changed)) {
  Create(tabs, {setting.listBaseObj, setting.tabTextKey});
  if (aggreViewObj) aggreViewObj->setActive(false);
}

void RowList::OnChangeToggle() {
  TabList::OnChangeToggle();
  changed();
}

void RowList::Show(std::size_t count, Fill fill, int first) {
  auto show = [count, fill = std::move(fill)](int index, const Ref<Node>& row) {
    bool isThere = index >= 0 && index < static_cast<int>(count);
    row->setActive(isThere);
    if (isThere) fill(index, *row);
  };
  scroll->onStartItem = scroll->onUpdateItem = {scroll.get(), show};
  // The rows that fit the height, plus two to spare: a height of 480 with rows of 120 gives 4 + 2
  // = 6.
  scroll->SetReuseItemNum(static_cast<int>(std::ceil(scroll->getHeight() / scroll->Size())) + 2);
  scroll->Setup(static_cast<int>(count), first);
}

}  // namespace Vexa::Scenes::EventRanking::UI
