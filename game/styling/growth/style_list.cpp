/*
 * Fills a tab with style items that stand on shelves of limited size. Create keeps the actions and
 * the shelf to copy, and has to come before Setup, which clears the old list, filters the styles
 * and puts each item on the last shelf, adding a shelf when that one is full. The handlers on the
 * shelf buttons refer to items in itemList, so ClearList drops items and shelves together.
 */
#include "game/styling/growth/style_list.h"

#include "framework/ui/manager.h"
#include "game/styling/parts/style_icon.h"

KNOWN(Vexa::Scenes::Styling::Enhance::ListLine)

namespace Vexa::Scenes::Styling::Enhance {

platform::Ref<ButtonLongPress> ListLine::Add(const platform::Ref<platform::Node>& object) {
  if (IsMax()) return {};
  // count doesn't go down again: a shelf is filled once and later removed whole. The button
  // returned belongs to the place, not to the object put there.
  auto& place = baseList[count++];
  object->setParent(place, false);
  return place->component<ButtonLongPress>();
}

void EquipTabListItem::Setup(Type type, const MaterialData& data) {
  itemData = data;
  bool grows = type == Type::Enhance;
  // The badge and the mark for the highest level appear just in the Enhance list; the plain list
  // hides both.
  if (data.baseStyle) instance->component<StyleIcon>()->SetData(*data.baseStyle, grows && data.isBadge);
  instance->find("max")->setActive(grows && data.style->lv_max);
}

void EquipTabList::Create(const Tab::TabVertical::Content& tabContent, const ListContent& content,
                          ItemAction click, ItemAction longPress) {
  line = content.line;
  TabList::Create(tabContent, content);
  onButton = std::move(click);
  onLongPress = std::move(longPress);
}

// There are no accessories yet.
std::vector<MaterialData> EquipTabList::GetViewData(TabType tabType, const UI::ViewData& data) {
  constexpr int kCostume = 1, kTreasure = 2;
  std::vector<MaterialData> shown;
  if (tabType == TabType::Accessory) return shown;
  for (auto& style : data.styleList)
    if (style && (style->type == kCostume || style->type == kTreasure))
      shown.emplace_back(style, data.badgeList);
  return shown;
}

void EquipTabList::Setup(const EquipTabListItem::ItemContent& itemContent, Type type, TabType tabType,
                         const UI::ViewData& data) {
  ClearList();
  bool isBadge = false;
  for (auto& style : GetViewData(tabType, data)) {
    // The item lives on the heap, so the reference that the handlers below capture stays valid
    // while itemList grows.
    auto& item = *itemList.emplace_back(std::make_unique<EquipTabListItem>(itemContent));
    item.Setup(type, style);
    isBadge |= type == Type::Enhance && style.isBadge;

    // With four places to a shelf, the fifth item opens the second one.
    if (lineList.empty() || lineList.back()->IsMax())
      lineList.push_back(QRVFW::uGUI::Manager::Create<ListLine>(line, {.root = itemContent.listItemBase}));
    auto button = lineList.back()->Add(item.instance);
    // In the Enhance list a style at its highest level gets no click action, but a long press
    // still works.
    if (IsEnabledBtn(type, style)) button->onClick.add({this, [this, &item] { onButton(item); }});
    button->onLongPress.add({this, [this, &item] { onLongPress(item); }});
  }
  // One item with a badge is enough to mark the tab; an empty list takes the mark away.
  tab->SetBadge(isBadge);
}

void EquipTabList::ClearList() {
  for (auto& item : itemList) item->Cleanup();
  itemList.clear();
  for (auto& shelf : lineList)
    if (shelf) shelf->node().remove();
  lineList.clear();
}

void EquipTabList::Cleanup() {
  ClearList();
  TabList::Cleanup();
}

}  // namespace Vexa::Scenes::Styling::Enhance
