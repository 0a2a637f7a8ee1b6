/*
 * Fills the three pages of the ranking table for one selected unit: its rewards, the top rows and
 * the rows around it. Each Setup clears dataList, collects its rows from the shared table data and
 * passes them to setUp, which drives a scroll list with reused rows. The row callbacks read
 * dataList when a row is drawn, so list and scroll must stay in step; ClearList is to run before
 * Setup.
 */
#include "game/rewards/ranking/table/table_tabs.h"

#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Ranking::Table::UI::Tab {

using platform::Node;
using platform::Ref;

namespace {

// Rows of class T. `fill` shows entry `index` in one.
template <class T, class Init, class Fill>
void setUp(QRVFW::uGUI::ReuseScroll& scroll, int count, int focus, Init init, Fill fill) {
  // Reused rows can be given an index outside 0 to count - 1; such a row is hidden, not filled.
  // Count and fill are copied because the scroll calls this after setUp has returned.
  auto update = [count, fill](int index, const Ref<Node>& row) {
    bool isThere = index >= 0 && index < count;
    row->setActive(isThere);
    if (isThere) fill(*row->component<T>(), index);
  };
  scroll.onUpdateItem = {&scroll, update};
  scroll.onStartItem = {&scroll, [init, update](int index, const Ref<Node>& row) {
                          init(*row->component<T>());
                          update(index, row);
                        }};
  scroll.Setup(count, focus);
}

}  // namespace

// ---------------------------------------------------------------- the rewards

void SRewardTabList::Create(const TabVertical::Content& tabs, const ListContent& page) {
  content = page;
  TabList::Create(tabs, page);
}

void SRewardTabList::ClearList() {
  if (content.scroll) content.scroll->Clear();
}

void SRewardTabList::Setup(const TableData& viewData, const UnitRef& unit) {
  auto& table = viewData.silver.unitDataList;
  dataList.clear();
  int focus = 0;
  if (unit && viewData.silver.response)
    for (auto& reward : viewData.silver.response->reward_list) {
      if (!reward || reward->chara != unit->id()) continue;
      Data data{reward};
      int last = static_cast<int>(table.size()) - 1;
      // Points now held at the reward's last rank: max 30 reads index 29. A border beyond the
      // table takes the last unit's points. With a unit given, the table must have rows, or clamp
      // would get a range ending at -1.
      data.borderPt = table.at(std::clamp(reward->max - 1, 0, last))->pt();
      bool isMarked = std::ranges::any_of(dataList, &Data::isSelect);
      // Only the first border that reaches the unit's rank is marked: at rank 25 with borders 10,
      // 30 and 100 it is 30. This relies on the rewards coming in rising order of max.
      if (!isMarked && reward->max >= unit->rank) {
        data.isSelect = true;
        data.pRank = unit->rank;
        focus = static_cast<int>(dataList.size());
      }
      dataList.push_back(data);
    }
  using Row = UI::IdolRankingRewardItemView;
  setUp<Row>(
      *content.scroll, static_cast<int>(dataList.size()), focus, [](Row& row) { row.Init(); },
      [this](Row& row, int index) { row.SetData(dataList.at(index)); });
}

// ---------------------------------------------------------------- units

void UnitTabList::create(const TabVertical::Content& tabs, const ListContent& page,
                         const Ref<UI::SpriteManager>& sprites) {
  content = page;
  sprMgr = sprites;
  TabList::Create(tabs, page);
}

void UnitTabList::ClearList() {
  dataList.clear();
  if (content.scroll) content.scroll->Clear();
}

void UnitTabList::show(const UnitRef& unit, bool isInSight) {
  selectUnit = unit;
  auto isSelected = [this](const UnitRef& row) { return selectUnit && row->id() == selectUnit->id(); };
  auto own = std::ranges::find_if(dataList, isSelected);
  int focus = isInSight && own != dataList.end() ? static_cast<int>(own - dataList.begin()) : 0;
  using Row = UI::IdolRankingRankItemView;
  setUp<Row>(
      *content.scroll, static_cast<int>(dataList.size()), focus, [this](Row& row) { row.Init(sprMgr); },
      [this, isSelected](Row& row, int index) {
        row.SetData(*dataList.at(index), isSelected(dataList.at(index)));
      });
}

void STopTabList::Setup(const TableData& viewData, const UnitRef& unit) {
  dataList.clear();
  // The cap counts rows, not ranks, so units sharing a rank can be divided at the hundredth row.
  for (auto& row : viewData.silver.unitDataList)
    if (row->isEntry() && dataList.size() < TOP_LIST_COUNT_MAX) dataList.push_back(row);
  show(unit, false);
}

void SPlayerTabList::CreateList(const TabVertical::Content& tabs, const ListContent& page,
                                const Ref<UI::SpriteManager>& sprites, platform::Callback<> action) {
  onChgTab = std::move(action);
  create(tabs, page, sprites);
}

void SPlayerTabList::Setup(const TableData& viewData, const UnitRef& unit) {
  auto& table = viewData.silver.unitDataList;
  dataList.clear();
  bool isThere = unit && unit->isEntry() && !table.empty();
  content.scroll->component<platform::ScrollView>()->setScrolls(false, isThere);
  // The scroll is not set up again in this case, so the former unit's rows go only through an
  // earlier ClearList.
  if (!isThere) return;
  int place = std::max(unit->rank - 1, 0);
  // Up to ten rows on either side, cut at the ends of the table: rank 1 gives indexes 0 to 10, and
  // rank 121 among 123 units gives 110 to 122.
  int first = std::max(place - PLAYER_LIST_RANGE, 0);
  int last = std::min(place + PLAYER_LIST_RANGE, static_cast<int>(table.size()) - 1);
  for (int i = first; i <= last; ++i)
    if (table[i]->isEntry()) dataList.push_back(table[i]);
  show(unit, true);
}

void SPlayerTabList::OnChangeToggle() {
  TabList::OnChangeToggle();
  onChgTab();
}

}  // namespace Vexa::Scenes::Ranking::Table::UI::Tab
