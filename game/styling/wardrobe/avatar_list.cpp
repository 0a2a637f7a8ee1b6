/*
 * Fills a reusable scroll rail with the selected idol's costumes. Init ties the rail to the page's
 * data and must come first; Setup then reads the costume list anew for each idol, and the rail
 * calls update for a cell that is to show a costume. Selection and badges are read at that moment,
 * so a refresh is enough after either has changed.
 */
#include "game/styling/wardrobe/avatar_list.h"

#include <cmath>

#include "game/styling/parts/costume_cell.h"
#include "platform/core/rect.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::StylingAvatar::UI {

using platform::Node;
using platform::Ref;
using Styling::Equip::CellAvatarItem;

void AvatarList::Init(platform::Callback<int> select, const Ref<QRVFW::uGUI::ReuseScroll>& list,
                      const ViewData& badges, const SelectData& selection) {
  onSelectAvatar = std::move(select);
  scroll = list;
  // Only the addresses are kept, so both objects must outlive this list and stay where they are.
  viewData = &badges, selectData = &selection;
  scroll->onStartItem = {this, [this](int, const Ref<Node>& cell) {
                           cell->component<CellAvatarItem>()->SetOnButton(onSelectAvatar);
                         }};
  scroll->onUpdateItem = {this, [this](int index, const Ref<Node>& cell) { update(index, *cell); }};
  float width = scroll->component<platform::ScrollView>()->viewport()->rect()->width();
  // A width of 500 with cells of 120 gives ceil(4.17) + 2 = 7. Five cells cover the width, but a
  // rail that stands part way through a cell can show six.
  scroll->SetReuseItemNum(static_cast<int>(std::ceil(width / scroll->Size())) + 2);
  scroll->Clear();
  scroll->Setup(0);
}

// The rail begins where something new hangs, or what she wears.
void AvatarList::Setup() {
  costumeList.clear();
  if (selectData->chara && selectData->chara->data->style)
    costumeList = selectData->chara->data->style->costume_list;
  auto first = std::ranges::find_if(costumeList, [&](auto& one) { return isNew(one->id); });
  if (first == costumeList.end())
    first = std::ranges::find(costumeList, selectData->avatarId, [](auto& one) { return one->id; });
  // With costumes 4, 7 and 9, where 9 is new and 7 is worn, the rail starts at index 2; with
  // nothing new at 1, and with neither at 0.
  scroll->Resize(listCount(), first == costumeList.end() ? 0 : static_cast<int>(first - costumeList.begin()));
}

bool AvatarList::isNew(int costume) const {
  return viewData->IsViewCostumeBadge(selectData->charaId(), costume);
}

void AvatarList::update(int index, Node& node) const {
  int id = costumeList[index]->id;
  auto cell = node.component<CellAvatarItem>();
  cell->Setup(id);
  cell->SetSelect(id == selectData->avatarId);
  cell->SetBadge(isNew(id));
}

}  // namespace Vexa::Scenes::StylingAvatar::UI
