#pragma once

#include "framework/ui/reuse_scroll.h"
#include "game/rewards/ranking/table/table_cells.h"
#include "game/ui/screen/tab_list.h"

// What the table tells about the selected unit, on three pages: the rewards, the top, and who is around it.

namespace Vexa::Scenes::Ranking::Table::UI::Tab {

using UI::TableData;
using UI::UnitRef;

// A page with its list.
struct ScrollContent : TabList::Content {
  FIELDS_AFTER(TabList::Content, scroll)
  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
};

class SRewardTabList final : public TabList {
 public:
  using ListContent = ScrollContent;
  using Data = UI::RewardData;
  void Create(const TabVertical::Content& tabs, const ListContent& page);
  void Setup(const TableData& viewData, const UnitRef& unit);
  void ClearList();

  std::vector<Data> dataList;

 private:
  using TabList::Create;
  ListContent content;
};

// The pages whose rows are units.
class UnitTabList : public TabList {
 public:
  using ListContent = ScrollContent;
  void ClearList();

  std::vector<UnitRef> dataList;

 protected:
  void create(const TabVertical::Content& tabs, const ListContent& page,
              const platform::Ref<UI::SpriteManager>& sprites);
  // The rows of `dataList`; the selected unit's is marked, and in sight if it is to be.
  void show(const UnitRef& unit, bool isInSight);

  ListContent content;
  platform::Ref<UI::SpriteManager> sprMgr;
  UnitRef selectUnit;
};

class STopTabList final : public UnitTabList {
 public:
  static constexpr std::size_t TOP_LIST_COUNT_MAX = 100;
  void CreateList(const TabVertical::Content& tabs, const ListContent& page,
                  const platform::Ref<UI::SpriteManager>& sprites) {
    create(tabs, page, sprites);
  }
  void Setup(const TableData& viewData, const UnitRef& unit);
};

class SPlayerTabList final : public UnitTabList {
 public:
  static constexpr int PLAYER_LIST_RANGE = 10;
  // `action` runs whenever the tab is selected or left.
  void CreateList(const TabVertical::Content& tabs, const ListContent& page,
                  const platform::Ref<UI::SpriteManager>& sprites, platform::Callback<> action);
  void Setup(const TableData& viewData, const UnitRef& unit);
  bool isSelectTab() const { return tab && tab->isOn(); }

 private:
  void OnChangeToggle() override;
  platform::Callback<> onChgTab;
};

}  // namespace Vexa::Scenes::Ranking::Table::UI::Tab
