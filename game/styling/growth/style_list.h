#pragma once

#include "game/styling/parts/styles.h"
#include "game/ui/parts/touch_parts.h"
#include "game/ui/screen/tab_list.h"

// The list of styles with its tab.
namespace Vexa::Scenes::Styling::Enhance {

using namespace Vexa::Scenes::Ranking::Table::UI;

// All styles to look at, or those that can rise.
struct ListTypes {
  enum class Type : std::int32_t { List, Enhance };
};

// A shelf with places for a few styles.
class ListLine final : public platform::Component {
 public:
  FIELDS(baseList)
  bool IsMax() const { return count >= baseList.size(); }
  // Puts something into the next place, whose button it returns; none when the shelf is full.
  platform::Ref<ButtonLongPress> Add(const platform::Ref<platform::Node>& object);

 private:
  std::vector<platform::Ref<platform::Node>> baseList;
  std::size_t count = 0;
};

class EquipTabListItem final : public Tab::TabListItem, public ListTypes {
 public:
  using ItemContent = Tab::TabListItem::Content;
  using TabListItem::TabListItem;
  void Setup(Type type, const MaterialData& data);

  MaterialData itemData;
};

class EquipTabList final : public Tab::TabList, public ListTypes {
 public:
  struct ListContent : Content {
    FIELDS_AFTER(Content, line)
    Tab::NodeRef line;  // a shelf is a copy of it
  };
  using ItemAction = platform::Callback<const EquipTabListItem&>;
  enum class TabType : std::int32_t { Equip = 1, Accessory };

  void Create(const Tab::TabVertical::Content& tabContent, const ListContent& content, ItemAction click,
              ItemAction longPress);
  void InitTabBadge() { tab->SetBadge(false); }
  void Setup(const EquipTabListItem::ItemContent& itemContent, Type type, TabType tabType,
             const UI::ViewData& data);
  void ClearList();
  void Cleanup() override;

 private:
  static std::vector<MaterialData> GetViewData(TabType tabType, const UI::ViewData& data);
  static bool IsEnabledBtn(Type type, const MaterialData& style) {
    return type == Type::List || !style.style->lv_max;
  }

  Tab::NodeRef line;
  std::vector<platform::Ref<ListLine>> lineList;
  std::vector<std::unique_ptr<EquipTabListItem>> itemList;
  ItemAction onButton, onLongPress;
};

}  // namespace Vexa::Scenes::Styling::Enhance
