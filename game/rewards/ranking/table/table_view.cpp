/*
 * Builds the ranking screen: the player's units and three tab pages about the selected one.
 * SetViewTab creates the pages and must come before SetupList, which fills them from viewData.
 * Tapping a unit goes through UnitList::SetUnit to OnChangeUnit, which fills the pages again. The
 * notice for a unit without an entry is refreshed after both, and when the player page's tab is
 * toggled.
 */
#include "game/rewards/ranking/table/table_view.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/idols/records.h"
#include "game/ui/buttons/button_view.h"
#include "platform/core/rect.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::Ranking::Table::UI::View)

namespace Vexa::Scenes::Ranking::Table::UI {

// ---------------------------------------------------------------- the player's units

void UnitList::Setup(const NodeRef& listItemBase, const TableData& viewData, platform::Callback<> change) {
  onChangeUnit = std::move(change);
  // The cells' nodes have to be removed from the screen, or a second Setup would add its cells to
  // the old ones.
  for (auto& old : viewList) old->node().remove();
  viewList.clear();
  selectUnit = nullptr;
  std::vector<UnitRef> own;
  for (auto& unit : viewData.silver.unitDataList)
    if (unit->isPlayer()) own.push_back(unit);
  // The table comes in rank order; sorting by id keeps a unit's place when ranks change and makes
  // the lowest id the first selected.
  std::ranges::sort(own, {}, [](auto& unit) { return unit->id(); });
  for (auto& unit : own) {
    auto cell = QRVFW::uGUI::Manager::Create<IdolRankingUnitItemView>(
        "Prefabs/Scenes/Ranking/Table/UI/cell_idol_ranking_unit_item", {.root = listItemBase});
    cell->Init({this, [this](const UnitRef& tapped) { SetUnit(tapped); }});
    cell->SetData(unit);
    viewList.push_back(cell);
  }
  if (!own.empty()) SetUnit(own.front());
}

void UnitList::SetUnit(const UnitRef& unit) {
  for (auto& cell : viewList) cell->select(cell->unitId() == unit->id());
  // Set before the callback, as the view reads the selection through GetSelectUnit.
  selectUnit = unit;
  onChangeUnit();
}

// ---------------------------------------------------------------- the screen

void View::awake() {
  using Common::UI::CommonButton::ButtonManager;
  auto made = ButtonManager::CreateButton(ButtonManager::Type::BlueM, "ユニット実績", achievementBtnBase,
                                          {this, [this] { OnAchievementBtn(); }});
  made->node().rect()->stretch();
  for (auto& object : {nonEntryObj, aggregatingObj, updateTimeObj, finishTimeObj, missingText})
    object->setActive(false);
}

void View::SetInitRankingTable(int minigameId) {
  minigame = Context::data().basedata()->GetMinigameBase(minigameId);
}

void View::SetViewTab() {
  CreateStageType();
  tabSRewardList.SetTabSelect();
}

void View::CreateStageType() {
  for (Tab::TabList* list :
       std::initializer_list<Tab::TabList*>{&tabSRewardList, &tabSTopList, &tabSPlayerList})
    list->Cleanup();
  tabSRewardList.Create(tabContent, sRewardListContent);
  tabSTopList.CreateList(tabContent, sTopListContent, sprMgr);
  tabSPlayerList.CreateList(tabContent, sPlayerListContent, sprMgr, {this, [this] { UpdateNonEntryView(); }});
}

void View::SetupList() {
  // UnitList::Setup selects the first unit and so calls OnChangeUnit. While this is false that
  // call returns at once, and the pages are filled just once, by SetupStageType below, which is
  // also needed when there is no unit to select.
  isSetupTabList = false;
  bannerUnitList.Setup(unitListItemContent.listItemBase, viewData, {this, [this] { OnChangeUnit(); }});
  SetupStageType();
  isSetupTabList = true;
  missingText->setActive(viewData.silver.unitDataList.empty());
  // Hiding the button without a unit keeps OnAchievementBtn from reading a null selection.
  achievementBtnBase->setActive(bannerUnitList.GetSelectUnit() != nullptr);
  UpdateNonEntryView();
}

void View::SetupStageType() {
  // All pages are cleared first, as the player page returns early for a unit without an entry and
  // would keep the former unit's rows.
  tabSRewardList.ClearList();
  tabSTopList.ClearList();
  tabSPlayerList.ClearList();
  auto& unit = bannerUnitList.GetSelectUnit();
  tabSRewardList.Setup(viewData, unit);
  tabSTopList.Setup(viewData, unit);
  tabSPlayerList.Setup(viewData, unit);
  aggregatingObj->setActive(false);
}

void View::OnChangeUnit() {
  if (!isSetupTabList) return;
  SetupStageType();
  UpdateNonEntryView();
}

// In place of the places around a unit that has none.
void View::UpdateNonEntryView() {
  auto& unit = bannerUnitList.GetSelectUnit();
  nonEntryObj->setActive(tabSPlayerList.isSelectTab() && unit && !unit->isEntry());
}

void View::OnAchievementBtn() {
  using namespace Achievement;
  constexpr int kUnits = 100, kFirstOnes = 3;  // achievements number the units from 101; three are in sight
  Util::Sound::Player::PlayOk();
  int unit = bannerUnitList.GetSelectUnit()->id();
  // Unit 2 is stored as 102 with scroll 1, unit 4 as 104 with scroll 0. Both are written before
  // the scene changes, so they are there when it opens.
  platform::Preferences::write(kSelectUnit, unit + kUnits);
  platform::Preferences::write(kUnitScroll, unit > kFirstOnes ? 0.f : 1.f);
  QRVFW::Scene::Manager::ChangeScene("Achievement", std::make_shared<Argument>(Argument{Argument::Unit}));
}

}  // namespace Vexa::Scenes::Ranking::Table::UI
